// All that game code knows of sound. Events, states, switches, parameters and banks go by the names that the sound's
// authors gave them.
//
//     AudioWrapper::Instance()->PostEvent("ui_popup_open");
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "Base/Enum.h"
#include "Platform/scene/Routine.h"
#include "Utils/Engine.h"

namespace Brellow::Utils {

// What a post can ask to hear of; the bits of the sound engine.
KORRIN_ENUM(AudioCallBackTypes, EndOfEvent = 1, EndOfDynamicSequenceItem = 2, Marker = 4, Duration = 8,
            SpeakerVolumeMatrix = 16, Starvation = 32, MusicPlaylistSelect = 64, MusicPlayStarted = 128,
            MusicSyncBeat = 256, MusicSyncBar = 512, MusicSyncEntry = 1024, MusicSyncExit = 2048, MusicSyncGrid = 4096,
            MusicSyncUserCue = 8192, MusicSyncPoint = 16384, MusicSyncAll = 32512, MIDIEvent = 65536,
            CallbackBits = 1048575, EnableGetSourcePlayPosition = 1048576, EnableGetMusicPlayPosition = 2097152,
            EnableGetSourceStreamBuffering = 4194304, Monitoring = 536870912, AudioInterruption = 570425344,
            AudioSourceChange = 587202560, Bank = 1073741824)
constexpr AudioCallBackTypes operator|(AudioCallBackTypes a, AudioCallBackTypes b) {
    return static_cast<AudioCallBackTypes>(static_cast<int>(a) | static_cast<int>(b));
}

// What an event is posted with, for the scripts that handle it: see AudioScript.h.
struct EventArgs {
    virtual ~EventArgs() = default;
};
struct AudioEventArgs : EventArgs {
    explicit AudioEventArgs(Object* source) : SourceObject(source) {}
    Ref<Object> SourceObject;     // on which it is meant to sound
    std::string MappedEventName;  // filled when it is posted
};

class IAudioWrapper {
public:
    using Callback = std::function<void(AudioCallBackTypes type, const std::string& text)>;

    // Without an object, or with none, events sound on the audio manager itself. Delays are in seconds, fades in
    // milliseconds.
    virtual void PostEvent(std::string_view event) = 0;
    virtual void PostEvent(std::string_view event, float delay) = 0;
    virtual void PostEvent(std::string_view event, Object* on) = 0;
    virtual void PostEvent(std::string_view event, Object* on, float delay) = 0;
    virtual void PostEvent(std::string_view event, float delay, AudioCallBackTypes types, Callback callback) = 0;
    virtual void PostEvent(std::string_view event, Object* on, float delay, AudioCallBackTypes types,
                           Callback callback) = 0;
    // For an event that a script handles, in a later frame.
    virtual void PostEventArgs(std::string_view event, std::shared_ptr<EventArgs> args, float delay) = 0;

    // One ambience plays at a time.
    virtual void PlayAmbience(std::string_view event) = 0;
    virtual void StopAmbience() = 0;
    // Posts the event again and again at random intervals, until the ambience stops. Start the routine on a component
    // of yours. The second form sets a parameter to a random value each time.
    virtual Korrin::Platform::Routine PlayAmbienceOneShot(std::string event, float minTime, float maxTime,
                                                          bool shouldPlay) = 0;
    virtual Korrin::Platform::Routine PlayAmbienceOneShot(std::string event, float minTime, float maxTime,
                                                          bool shouldPlay, std::string parameter, float minValue,
                                                          float maxValue) = 0;

    virtual void PauseEvent(std::string_view event, int fadeTime) = 0;
    virtual void StopEvent(std::string_view event, Object* on, int fadeTime) = 0;
    virtual void ResumeEvent(std::string_view event, int fadeTime) = 0;

    virtual void LoadBank(std::string_view bank) = 0;
    virtual void UnLoadBank(std::string_view bank) = 0;
    virtual void ClearBanks() = 0;

    virtual void SwitchState(std::string_view group, std::string_view state, Object* on) = 0;
    virtual void SetState(std::string_view group, std::string_view state) = 0;
    virtual void SetParameter(std::string_view parameter, float value) = 0;

    virtual void RefreshAudioListener() = 0;  // after the main camera has changed

    // ---- of a middleware with timed presets of the mixer ----
    virtual void AddAltPreset(std::string_view preset, float duration) = 0;
    virtual void RemoveAltPreset(std::string_view preset) = 0;
    virtual void PlayAltMusic(std::string_view event) = 0;
    virtual void StopAltMusic() = 0;
    virtual void PauseAltMusic() = 0;
    virtual void ResumeAltMusic() = 0;
    virtual void SetAltMusicSwitch(std::string_view name) = 0;
    virtual void SetAltParameter(std::string_view event, std::string_view parameter, float value) = 0;
    virtual void PlayAltAmbience(std::string_view event) = 0;
    virtual void StopAltAmbience() = 0;

    // ---- of a middleware for adaptive music ----
    virtual void RunAdaptiveActionPreset(std::string_view preset, bool ignoreThemeMismatch) = 0;
    virtual void SetAdaptiveLevel(int level, std::string_view transitionPreset, std::string_view theme) = 0;
    virtual void PlayAdaptiveStinger(std::string_view stinger, int level) = 0;

protected:
    ~IAudioWrapper() = default;
};

}  // namespace Brellow::Utils

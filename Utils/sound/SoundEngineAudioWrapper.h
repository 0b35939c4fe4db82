// The audio manager: hands the calls of game code to the sound engine, and keeps the listener at the main camera.
#pragma once
#include <string>
#include <vector>

#include "Platform/scene/world/Camera.h"
#include "Platform/sound/Listeners.h"
#include "Platform/sound/SoundEngine.h"
#include "Utils/sound/AudioScriptHandler.h"
#include "Utils/sound/IAudioWrapper.h"

namespace Brellow::Utils {

class SoundEngineAudioWrapper : public Component, public IAudioWrapper {
public:
    using Routine = Korrin::Platform::Routine;

    static void Describe(Description<SoundEngineAudioWrapper>& is);

    void OnWake() override;
    void OnFrame() override;
    void OnFixedStep() override;
    void OnDestroy() override;

    void PostEvent(std::string_view event) override { PostEvent(event, nullptr, 0); }
    void PostEvent(std::string_view event, float delay) override { PostEvent(event, nullptr, delay); }
    void PostEvent(std::string_view event, Object* on) override { PostEvent(event, on, 0); }
    void PostEvent(std::string_view event, Object* on, float delay) override;
    void PostEvent(std::string_view event, float delay, AudioCallBackTypes types, Callback callback) override {
        PostEvent(event, nullptr, delay, types, std::move(callback));
    }
    void PostEvent(std::string_view event, Object* on, float delay, AudioCallBackTypes types,
                   Callback callback) override;  // at once, whatever the delay
    void PostEventArgs(std::string_view event, std::shared_ptr<EventArgs> args, float delay = 0) override;

    void PlayAmbience(std::string_view event) override;
    void StopAmbience() override;
    Routine PlayAmbienceOneShot(std::string event, float minTime, float maxTime, bool shouldPlay) override;
    Routine PlayAmbienceOneShot(std::string event, float minTime, float maxTime, bool shouldPlay, std::string parameter,
                                float minValue, float maxValue) override;

    // With a fade: on the manager's own object. Without: everywhere.
    void PauseEvent(std::string_view event, int fadeTime) override;
    void StopEvent(std::string_view event, Object* on, int fadeTime) override;
    void ResumeEvent(std::string_view event, int fadeTime) override;
    void PauseEvent(std::string_view event);
    void StopEvent(std::string_view event);
    void ResumeEvent(std::string_view event);
    void BreakEvent(std::string_view event);
    void ReleaseEnvelope(std::string_view event);
    void StopAllEvents();  // on the manager's own object

    void LoadBank(std::string_view bank) override;
    void UnLoadBank(std::string_view bank) override;
    void ClearBanks() override;

    void SwitchState(std::string_view group, std::string_view state, Object* on) override;
    void SetState(std::string_view group, std::string_view state) override;
    void SetParameter(std::string_view parameter, float value) override;

    void RefreshAudioListener() override;

    // This sound engine has none of the following: each call is reported, and does nothing.
    void AddAltPreset(std::string_view, float) override { RejectAlt(); }
    void RemoveAltPreset(std::string_view) override { RejectAlt(); }
    void PlayAltMusic(std::string_view) override { RejectAlt(); }
    void StopAltMusic() override { RejectAlt(); }
    void PauseAltMusic() override { RejectAlt(); }
    void ResumeAltMusic() override { RejectAlt(); }
    void SetAltMusicSwitch(std::string_view) override { RejectAlt(); }
    void SetAltParameter(std::string_view, std::string_view, float) override { RejectAlt(); }
    void PlayAltAmbience(std::string_view) override { RejectAlt(); }
    void StopAltAmbience() override { RejectAlt(); }
    void RunAdaptiveActionPreset(std::string_view, bool) override { RejectAdaptive(); }
    void SetAdaptiveLevel(int, std::string_view, std::string_view) override { RejectAdaptive(); }
    void PlayAdaptiveStinger(std::string_view, int) override { RejectAdaptive(); }

private:
    struct DelayedPostEvent {
        AudioEventArgs Args;
        float Delay;  // in seconds, still to wait
    };

    static Korrin::Platform::SoundEngine& Engine();
    void InitListener();
    void PostNow(const std::string& event, const Object& on);
    void Fade(Korrin::Platform::SoundAction action, std::string_view event, int fadeTime);
    static Routine RunScript(Ref<SoundEngineAudioWrapper> self, std::string event, std::shared_ptr<EventArgs> args,
                             float delay);
    static Routine RepeatOneShot(Ref<SoundEngineAudioWrapper> self, std::string event, Vector2 time, bool shouldPlay,
                                 std::string parameter, Vector2 value);
    void Debug(std::string_view text, bool isError = false) const;  // to whoever watches the sound engine
    void RejectAlt();
    void RejectAdaptive();

    bool m_audioWrapperDebugging = false;
    bool m_listener2D = false;
    float m_smoothPan = 25;  // how far the listener is from the camera

    // Whether a wrapper is awake; banks and scripts wait for it.
    static inline bool m_initiated = false;
    Ref<AudioScriptHandler> m_audioScriptHandler;
    Ref<Korrin::Platform::Camera> m_mainCamera;
    Ref<Korrin::Platform::SoundEngineListener> m_listener;
    bool m_positionListener = false;   // whether it follows the camera
    bool m_shouldPlayOneShot = false;  // one for all of these routines
    std::vector<DelayedPostEvent> m_delayedEvents;
    std::string m_currentAmbienceEventName;  // empty: none
};

}  // namespace Brellow::Utils

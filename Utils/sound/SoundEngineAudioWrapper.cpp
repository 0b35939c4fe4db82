#include "Utils/sound/SoundEngineAudioWrapper.h"

#include <algorithm>

#include "Base/Text.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/values/Random.h"
#include "Utils/scenes/SceneSearch.h"
#include "Utils/sound/AudioWrapper.h"

namespace Brellow::Utils {

using Korrin::Platform::AudioListener;
using Korrin::Platform::Camera;
using Korrin::Platform::Seconds;
using Korrin::Platform::SoundAction;
using Korrin::Platform::SoundEngine;
using Korrin::Platform::SoundEngineListener;
using Korrin::Platform::Stage;
namespace Random = Korrin::Platform::Random;

void SoundEngineAudioWrapper::Describe(Description<SoundEngineAudioWrapper>& is) {
    is.Field("audioWrapperDebugging", &SoundEngineAudioWrapper::m_audioWrapperDebugging);
    is.Field("Listener2D", &SoundEngineAudioWrapper::m_listener2D);
    is.Field("m_smoothPan", &SoundEngineAudioWrapper::m_smoothPan);
}

SoundEngine& SoundEngineAudioWrapper::Engine() { return Stage::Current().Sound(); }

void SoundEngineAudioWrapper::Debug(std::string_view text, bool isError) const {
    if (m_audioWrapperDebugging) Engine().Monitor(text, isError);
}

// ---- life ----

void SoundEngineAudioWrapper::OnWake() {
    m_audioScriptHandler = Owner().Find<AudioScriptHandler>();
    AudioWrapper::SetInstance(this);
    InitListener();
    m_audioScriptHandler->Init();
    m_initiated = true;
}

void SoundEngineAudioWrapper::OnDestroy() {
    Engine().UnregisterAll();
    m_initiated = false;
}

// ---- the listener ----

void SoundEngineAudioWrapper::InitListener() {
    if (auto* builtIn = FindInScenes<AudioListener>()) builtIn->Destroy();
    m_mainCamera = Camera::Main();
    Object& ears = *Object::Create("AudioListener", &Owner());
    m_listener = ears.Add<SoundEngineListener>();
    m_listener->SetEnvironmentAware(false);
    Engine().Register(ears);
    m_positionListener = true;
}

void SoundEngineAudioWrapper::OnFrame() {
    if (!m_listener) return;
    Object& ears = m_listener->Owner();
    if (!m_mainCamera || !m_positionListener) return ears.SetPosition({});
    const Object& eye = m_mainCamera->Owner();
    const Vector3 at = eye.Position();
    if (m_listener2D) return ears.SetPosition({at.x, at.y, -m_smoothPan});
    ears.SetPosition({at.x + m_smoothPan, at.y - 5, at.z});
    ears.SetWorldRotation(eye.WorldRotation());
}

void SoundEngineAudioWrapper::RefreshAudioListener() {
    m_mainCamera = Camera::Main();
    for (Camera* camera : Stage::Current().Running<Camera>()) {
        if (!m_mainCamera) m_mainCamera = camera;
        if (auto* builtIn = camera->Owner().Find<AudioListener>()) builtIn->Destroy();
    }
}

// ---- posting ----

void SoundEngineAudioWrapper::PostNow(const std::string& event, const Object& on) {
    Engine().Register(on);
    if (Engine().Post(event, on) != 0)
        Debug(event + " event posted.");
    else
        Debug(event + " could not be posted: the playing id is invalid.", true);
}

void SoundEngineAudioWrapper::PostEvent(std::string_view event, Object* on, float delay) {
    if (!on) on = &Owner();
    if (delay == 0) return PostNow(std::string(event), *on);
    m_delayedEvents.push_back({AudioEventArgs(on), delay});
    m_delayedEvents.back().Args.MappedEventName = event;
}

void SoundEngineAudioWrapper::OnFixedStep() {
    const float passed = Stage::Current().Time().FixedDelta();
    for (std::size_t i = m_delayedEvents.size(); i-- > 0;) {
        m_delayedEvents[i].Delay -= passed;
        if (m_delayedEvents[i].Delay > 0) continue;
        const AudioEventArgs args = std::move(m_delayedEvents[i].Args);
        m_delayedEvents.erase(m_delayedEvents.begin() + static_cast<std::ptrdiff_t>(i));
        if (args.SourceObject) PostNow(args.MappedEventName, *args.SourceObject);
    }
}

void SoundEngineAudioWrapper::PostEvent(std::string_view event, Object* on, float, AudioCallBackTypes types,
                                        Callback callback) {
    static std::uint64_t cookies = 0;
    const Object& source = on ? *on : Owner();
    Engine().Register(source);
    Engine().Post(
        event, source, static_cast<std::uint32_t>(types),
        [callback = std::move(callback)](const Korrin::Platform::SoundNotification& notification) {
            if (callback)
                callback(static_cast<AudioCallBackTypes>(notification.type), Korrin::NumberToText(notification.cookie));
        },
        ++cookies);
}

void SoundEngineAudioWrapper::PostEventArgs(std::string_view event, std::shared_ptr<EventArgs> args, float delay) {
    if (!m_initiated) return;
    if (auto* const known = dynamic_cast<AudioEventArgs*>(args.get()))
        known->MappedEventName = event;
    else
        Debug(
            "Event arguments sent through the AudioWrapper should inherit AudioEventArgs or they may not contain all "
            "relevant data.",
            true);
    if (!args) args = std::make_shared<EventArgs>();
    StartRoutine(RunScript(this, std::string(event), std::move(args), delay));
}

Korrin::Platform::Routine SoundEngineAudioWrapper::RunScript(Ref<SoundEngineAudioWrapper> self, std::string event,
                                                             std::shared_ptr<EventArgs> args, float delay) {
    co_await Seconds(delay);
    const auto& actions = self->m_audioScriptHandler->MappedActions();
    if (const auto found = actions.find(event); found != actions.end())
        found->second(*args);
    else
        self->Debug("No mapped method found for custom audio event" + event, true);
}

// ---- ambience ----

void SoundEngineAudioWrapper::PlayAmbience(std::string_view event) {
    if (event == m_currentAmbienceEventName) return;
    StopAmbience();
    PostEvent(event);
    m_currentAmbienceEventName = event;
}

void SoundEngineAudioWrapper::StopAmbience() {
    if (m_currentAmbienceEventName.empty()) return;
    m_shouldPlayOneShot = false;
    StopEvent(std::exchange(m_currentAmbienceEventName, {}));
}

Korrin::Platform::Routine SoundEngineAudioWrapper::PlayAmbienceOneShot(std::string event, float minTime, float maxTime,
                                                                       bool shouldPlay) {
    return RepeatOneShot(this, std::move(event), {minTime, maxTime}, shouldPlay, "", {});
}

Korrin::Platform::Routine SoundEngineAudioWrapper::PlayAmbienceOneShot(std::string event, float minTime, float maxTime,
                                                                       bool shouldPlay, std::string parameter,
                                                                       float minValue, float maxValue) {
    return RepeatOneShot(this, std::move(event), {minTime, maxTime}, shouldPlay, std::move(parameter),
                         {minValue, maxValue});
}

// It runs on another component, which may outlive the wrapper.
Korrin::Platform::Routine SoundEngineAudioWrapper::RepeatOneShot(Ref<SoundEngineAudioWrapper> self, std::string event,
                                                                 Vector2 time, bool shouldPlay, std::string parameter,
                                                                 Vector2 value) {
    if (self) self->m_shouldPlayOneShot = shouldPlay;
    while (self && self->m_shouldPlayOneShot) {
        if (!parameter.empty()) self->SetParameter(parameter, Random::Between(value.x, value.y));
        self->PostEvent(event);
        co_await Seconds(Random::Between(time.x, time.y));
    }
}

// ---- what plays ----

void SoundEngineAudioWrapper::Fade(SoundAction action, std::string_view event, int fadeTime) {
    Engine().Execute(action, Engine().IdOf(event), Owner(), fadeTime);
}
void SoundEngineAudioWrapper::PauseEvent(std::string_view event, int fadeTime) {
    Fade(SoundAction::Pause, event, fadeTime);
}
void SoundEngineAudioWrapper::StopEvent(std::string_view event, Object*, int fadeTime) {
    Fade(SoundAction::Stop, event, fadeTime);
}
void SoundEngineAudioWrapper::ResumeEvent(std::string_view event, int fadeTime) {
    Fade(SoundAction::Resume, event, fadeTime);
}
void SoundEngineAudioWrapper::PauseEvent(std::string_view event) { Engine().Execute(SoundAction::Pause, event); }
void SoundEngineAudioWrapper::StopEvent(std::string_view event) { Engine().Execute(SoundAction::Stop, event); }
void SoundEngineAudioWrapper::ResumeEvent(std::string_view event) { Engine().Execute(SoundAction::Resume, event); }
void SoundEngineAudioWrapper::BreakEvent(std::string_view event) { Engine().Execute(SoundAction::Break, event); }
void SoundEngineAudioWrapper::ReleaseEnvelope(std::string_view event) {
    Engine().Execute(SoundAction::ReleaseEnvelope, event);
}
void SoundEngineAudioWrapper::StopAllEvents() { Engine().StopAll(Owner()); }

// ---- banks ----

void SoundEngineAudioWrapper::LoadBank(std::string_view bank) {
    if (!m_initiated) return;
    const std::string name(bank);
    if (Engine().LoadBank(name + ".bnk")) return Debug("Bank [" + name + "] is loaded");
    Debug("Failed to load [" + name + "]", true);
    Debug("Did you specify the correct bank name?", true);
}

void SoundEngineAudioWrapper::UnLoadBank(std::string_view bank) {
    if (m_initiated && Engine().UnloadBank(bank)) Debug("Bank [" + std::string(bank) + "] was succesfully unloaded.");
}

void SoundEngineAudioWrapper::ClearBanks() {
    if (Engine().UnloadAllBanks()) Debug("All banks are now unloaded from memory...");
}

// ---- settings ----

void SoundEngineAudioWrapper::SwitchState(std::string_view group, std::string_view state, Object* on) {
    Engine().SetSwitch(group, state, on ? *on : Owner());
}
void SoundEngineAudioWrapper::SetState(std::string_view group, std::string_view state) {
    Engine().SetState(group, state);
}
void SoundEngineAudioWrapper::SetParameter(std::string_view parameter, float value) {
    Engine().SetParameter(parameter, value);
}

// ---- what other middlewares can do ----

void SoundEngineAudioWrapper::RejectAlt() {
    Engine().Monitor(
        "You are trying to access a method of the middleware with mixer presets. This won't work with the current "
        "middleware implementation.",
        true);
}

void SoundEngineAudioWrapper::RejectAdaptive() {
    Engine().Monitor(
        "You are trying to access a method of the middleware for adaptive music. This won't work with the current "
        "middleware implementation.",
        true);
}

}  // namespace Brellow::Utils

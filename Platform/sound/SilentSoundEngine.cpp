#include "Platform/sound/SilentSoundEngine.h"

#include <algorithm>

#include "Base/Errors.h"
#include "Base/Log.h"
#include "Base/Text.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Object.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/templates/Resources.h"

namespace Korrin::Platform {

namespace {
constexpr std::size_t CallsKept = 1000;
constexpr std::string_view BankEnding = ".bnk";
constexpr float Endless = std::numeric_limits<float>::infinity();
}  // namespace

void SilentSoundEngine::Record(std::string call) {
    if (m_calls.size() >= CallsKept) m_calls.erase(m_calls.begin(), m_calls.begin() + CallsKept / 2);
    m_calls.push_back(std::move(call));
}

std::string SilentSoundEngine::State(std::string_view group) const {
    const auto found = m_states.find(group);
    return found == m_states.end() ? std::string() : found->second;
}

float SilentSoundEngine::Parameter(std::string_view name) const {
    const auto found = m_parameters.find(name);
    return found == m_parameters.end() ? 0 : found->second;
}

bool SilentSoundEngine::IsPlaying(std::string_view event) const {
    return std::ranges::any_of(m_playing,
                               [&](const Playing& playing) { return playing.event == event && playing.left > 0; });
}

void SilentSoundEngine::Register(const Object& object) { m_registered.insert(object.Id()); }

void SilentSoundEngine::UnregisterAll() {
    m_registered.clear();
    for (Playing& playing : m_playing) Execute(SoundAction::Stop, playing, 0);
}

bool SilentSoundEngine::LoadBank(std::string_view fileName) {
    Record("load " + std::string(fileName));
    const std::string path = "Audio/" + std::string(fileName);
    const auto content = Resources::LoadFile(path);
    if (!content || !fileName.ends_with(BankEnding)) return false;
    return Guarded(path, [&] {
        m_banks[std::string(fileName.substr(0, fileName.size() - BankEnding.size()))] = ReadSoundBank(*content);
    });
}

bool SilentSoundEngine::UnloadBank(std::string_view name) {
    Record("unload " + std::string(name));
    const auto found = m_banks.find(name);
    if (found == m_banks.end()) return false;
    m_banks.erase(found);
    return true;
}

bool SilentSoundEngine::UnloadAllBanks() {
    Record("unload all");
    m_banks.clear();
    return true;
}

SoundEngine::PlayingId SilentSoundEngine::Post(std::string_view event, const Object& on) {
    return Post(event, on, 0, {}, 0);
}

SoundEngine::PlayingId SilentSoundEngine::Post(std::string_view event, const Object& on, std::uint32_t notifications,
                                               Callback callback, std::uint64_t cookie) {
    Record(FormatText("post {0} {1}", event, on.Path()));
    std::shared_ptr<const Sound> sound;
    for (const auto& [name, bank] : m_banks)
        if (const auto found = bank.find(event); found != bank.end()) sound = found->second;
    if (!sound || !m_registered.contains(on.Id())) return 0;

    const PlayingId id = ++m_lastId;
    const auto same = std::ranges::find_if(
        m_playing, [&](const Playing& playing) { return playing.event == event && playing.left == Endless; });
    if (same != m_playing.end()) {
        same->on = on.Id();  // it goes on
        return id;
    }
    const auto last = m_lastStarts.find(event);
    const bool isTooSoon = !sound->loops && last != m_lastStarts.end() && m_now - last->second < sound->notWithin;
    Playing& playing =
        m_playing.emplace_back(Playing{id, std::string(event), on.Id(), isTooSoon ? 0 : sound->Length()});
    if (notifications & EndOfSoundEvent) {
        playing.callback = std::move(callback);
        playing.cookie = cookie;
    }
    if (!isTooSoon) {
        m_lastStarts.insert_or_assign(playing.event, m_now);
        Begin(id, std::move(sound));
    }
    return id;
}

SoundEngine::EventId SilentSoundEngine::IdOf(std::string_view event) const {  // FNV-1a of 32 bits
    EventId hash = 2166136261u;
    for (const char c : event) hash = (hash ^ static_cast<unsigned char>(c)) * 16777619u;
    return hash;
}

void SilentSoundEngine::Execute(SoundAction action, Playing& playing, float fade) {
    playing.isPaused = action == SoundAction::Pause;
    if (action != SoundAction::Pause && action != SoundAction::Resume) playing.left = 0;
    Change(playing.id, action, fade);
}

void SilentSoundEngine::Execute(SoundAction action, std::string_view event) {
    Record(FormatText("{0} {1}", ToText(action), event));
    for (Playing& playing : m_playing)
        if (playing.event == event) Execute(action, playing, 0);
}

void SilentSoundEngine::Execute(SoundAction action, EventId event, const Object& on, int fadeMilliseconds) {
    Record(FormatText("{0} #{1} {2} {3} ms", ToText(action), event, on.Path(), fadeMilliseconds));
    for (Playing& playing : m_playing)
        if (playing.on == on.Id() && IdOf(playing.event) == event)
            Execute(action, playing, static_cast<float>(fadeMilliseconds) / 1000);
}

void SilentSoundEngine::StopAll(const Object& on) {
    Record("stop all " + on.Path());
    for (Playing& playing : m_playing)
        if (playing.on == on.Id()) Execute(SoundAction::Stop, playing, 0);
}

void SilentSoundEngine::SetSwitch(std::string_view group, std::string_view state, const Object& on) {
    Record(FormatText("switch {0} {1} {2}", group, state, on.Path()));
}

void SilentSoundEngine::SetState(std::string_view group, std::string_view state) {
    Record(FormatText("state {0} {1}", group, state));
    m_states[std::string(group)] = state;
}

void SilentSoundEngine::SetParameter(std::string_view name, float value) { m_parameters[std::string(name)] = value; }

void SilentSoundEngine::SetPaused(bool isPaused) { Record(isPaused ? "pause" : "resume"); }

void SilentSoundEngine::Monitor(std::string_view text, bool isError) {
    Record(FormatText(isError ? "error {0}" : "message {0}", text));
    Log(isError ? LogLevel::Warning : LogLevel::Information, "Sound: {text}", text);
}

void SilentSoundEngine::Update() {
    const float passed = Stage::Current().Time().UnscaledDelta();
    m_now += passed;
    for (Playing& playing : m_playing) {
        if (playing.left == Endless && !Living::IsAlive(playing.on)) Execute(SoundAction::Stop, playing, 1);
        if (!playing.isPaused) playing.left -= passed;
    }
    const auto over = std::ranges::stable_partition(m_playing, [](const Playing& playing) { return playing.left > 0; });
    const std::vector<Playing> ended(std::move_iterator(over.begin()), std::move_iterator(over.end()));
    m_playing.erase(over.begin(), over.end());
    for (const Playing& playing : ended)
        if (playing.callback)
            Guarded("Sound notification", [&] { playing.callback({EndOfSoundEvent, playing.cookie}); });
}

}  // namespace Korrin::Platform

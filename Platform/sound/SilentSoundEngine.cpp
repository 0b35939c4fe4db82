#include "Platform/sound/SilentSoundEngine.h"

#include <algorithm>

#include "Base/Errors.h"
#include "Base/Log.h"
#include "Base/Text.h"
#include "Platform/scene/Object.h"
#include "Platform/scene/templates/Resources.h"

namespace Korrin::Platform {

namespace {
constexpr std::size_t CallsKept = 1000;
constexpr std::string_view BankEnding = ".bnk";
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
    return std::ranges::find(m_playing, event, &Playing::event) != m_playing.end();
}

void SilentSoundEngine::Register(const Object& object) { m_registered.insert(object.Id()); }

void SilentSoundEngine::UnregisterAll() {
    m_registered.clear();
    m_playing.clear();
}

bool SilentSoundEngine::LoadBank(std::string_view fileName) {
    Record("load " + std::string(fileName));
    const auto content = Resources::LoadFile("Audio/" + std::string(fileName));
    if (!content || !fileName.ends_with(BankEnding)) return false;
    auto& events = m_banks[std::string(fileName.substr(0, fileName.size() - BankEnding.size()))];
    for (const std::string& line : Split(*content, '\n'))
        if (const auto name = Trim(line); !name.empty()) events.emplace(name);
    return true;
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
    Record(FormatText("post {0} {1}", event, on.Path()));
    const bool known = std::ranges::any_of(m_banks, [&](const auto& bank) { return bank.second.contains(event); });
    if (!known || !m_registered.contains(on.Id())) return 0;
    const Playing playing{std::string(event), on.Id()};
    if (std::ranges::find(m_playing, playing) == m_playing.end()) m_playing.push_back(playing);
    return ++m_lastId;
}

SoundEngine::PlayingId SilentSoundEngine::Post(std::string_view event, const Object& on, std::uint32_t notifications,
                                               Callback callback, std::uint64_t cookie) {
    const PlayingId id = Post(event, on);
    if (id != 0 && (notifications & EndOfSoundEvent)) m_toNotify.push_back({std::move(callback), cookie});
    return id;
}

SoundEngine::EventId SilentSoundEngine::IdOf(std::string_view event) const {  // FNV-1a of 32 bits
    EventId hash = 2166136261u;
    for (const char c : event) hash = (hash ^ static_cast<unsigned char>(c)) * 16777619u;
    return hash;
}

void SilentSoundEngine::Execute(SoundAction action, std::string_view event) {
    Record(FormatText("{0} {1}", ToText(action), event));
    if (action == SoundAction::Stop)
        std::erase_if(m_playing, [&](const Playing& playing) { return playing.event == event; });
}

void SilentSoundEngine::Execute(SoundAction action, EventId event, const Object& on, int fadeMilliseconds) {
    Record(FormatText("{0} #{1} {2} {3} ms", ToText(action), event, on.Path(), fadeMilliseconds));
    if (action != SoundAction::Stop) return;
    std::erase_if(m_playing,
                  [&](const Playing& playing) { return playing.on == on.Id() && IdOf(playing.event) == event; });
}

void SilentSoundEngine::StopAll(const Object& on) {
    Record("stop all " + on.Path());
    std::erase_if(m_playing, [&](const Playing& playing) { return playing.on == on.Id(); });
}

void SilentSoundEngine::SetSwitch(std::string_view group, std::string_view state, const Object& on) {
    Record(FormatText("switch {0} {1} {2}", group, state, on.Path()));
}

void SilentSoundEngine::SetState(std::string_view group, std::string_view state) {
    Record(FormatText("state {0} {1}", group, state));
    m_states[std::string(group)] = state;
}

void SilentSoundEngine::SetParameter(std::string_view name, float value) { m_parameters[std::string(name)] = value; }

void SilentSoundEngine::Monitor(std::string_view text, bool isError) {
    Record(FormatText(isError ? "error {0}" : "message {0}", text));
    Log(isError ? LogLevel::Warning : LogLevel::Information, "Sound: {text}", text);
}

void SilentSoundEngine::Update() {
    std::erase_if(m_playing, [](const Playing& playing) { return !Living::IsAlive(playing.on); });
    for (const Notification& notification : std::exchange(m_toNotify, {}))
        Guarded("Sound notification", [&] { notification.callback({EndOfSoundEvent, notification.cookie}); });
}

}  // namespace Korrin::Platform

// Keeps account of all sound without making any: what plays, what is set, and what was called, for tests and logs.
//
// The engine that is heard keeps the same account, and is told below what to play.
#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "Platform/sound/SoundBank.h"
#include "Platform/sound/SoundEngine.h"

namespace Korrin::Platform {

class SilentSoundEngine : public SoundEngine {
public:
    // The last calls, oldest first: "post mus_world /AudioManager", "state music_state_group menu".
    const std::vector<std::string>& Calls() const { return m_calls; }
    void ForgetCalls() { m_calls.clear(); }
    std::string State(std::string_view group) const;
    float Parameter(std::string_view name) const;  // 0 when it was never set
    bool IsPlaying(std::string_view event) const;

    void Register(const Object& object) override;
    void UnregisterAll() override;
    bool LoadBank(std::string_view fileName) override;
    bool UnloadBank(std::string_view name) override;
    bool UnloadAllBanks() override;
    PlayingId Post(std::string_view event, const Object& on) override;
    PlayingId Post(std::string_view event, const Object& on, std::uint32_t notifications, Callback callback,
                   std::uint64_t cookie) override;
    EventId IdOf(std::string_view event) const override;
    void Execute(SoundAction action, std::string_view event) override;
    void Execute(SoundAction action, EventId event, const Object& on, int fadeMilliseconds) override;
    void StopAll(const Object& on) override;
    void SetSwitch(std::string_view group, std::string_view state, const Object& on) override;
    void SetState(std::string_view group, std::string_view state) override;
    void SetParameter(std::string_view name, float value) override;
    void SetPaused(bool isPaused) override;
    void Monitor(std::string_view text, bool isError) override;
    void Update() override;

protected:
    virtual void Begin(PlayingId, std::shared_ptr<const Sound>) {}
    virtual void Change(PlayingId, SoundAction, float /*fade*/) {}  // in seconds

private:
    struct Playing {
        PlayingId id;
        std::string event;
        LifeId on;
        float left;  // seconds until it is over
        Callback callback{};
        std::uint64_t cookie = 0;
        bool isPaused = false;
    };
    void Record(std::string call);
    void Execute(SoundAction action, Playing& playing, float fade);

    std::vector<std::string> m_calls;
    std::set<LifeId> m_registered;
    std::map<std::string, SoundBank, std::less<>> m_banks;
    std::map<std::string, std::string, std::less<>> m_states;
    std::map<std::string, float, std::less<>> m_parameters;
    std::vector<Playing> m_playing;
    PlayingId m_lastId = 0;
    double m_now = 0;                                         // in seconds
    std::map<std::string, double, std::less<>> m_lastStarts;  // of each event
};

}  // namespace Korrin::Platform

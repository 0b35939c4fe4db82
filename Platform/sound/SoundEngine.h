// What the audio layer asks of whatever makes sound. Nothing here fails loudly: results are answers, and the game plays
// on.
#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "Base/Enum.h"
#include "Platform/scene/Ref.h"

namespace Korrin::Platform {

class Object;

KORRIN_ENUM(SoundAction, Stop, Pause, Resume, Break, ReleaseEnvelope)

// The bits of the notifications that a post may ask for are the caller's; these are the ones that the engine knows.
inline constexpr std::uint32_t EndOfSoundEvent = 1;

struct SoundNotification {
    std::uint32_t type;
    std::uint64_t cookie;
};

class SoundEngine {
public:
    using PlayingId = std::uint32_t;  // 0 = the event could not be posted
    using EventId = std::uint32_t;
    using Callback = std::function<void(const SoundNotification&)>;

    virtual ~SoundEngine() = default;

    // An object has to be registered before events are posted on it; again does no harm.
    virtual void Register(const Object& object) = 0;
    virtual void UnregisterAll() = 0;

    virtual bool LoadBank(std::string_view fileName) = 0;
    virtual bool UnloadBank(std::string_view name) = 0;
    virtual bool UnloadAllBanks() = 0;

    virtual PlayingId Post(std::string_view event, const Object& on) = 0;
    // Notifications of the given types come to the callback in a later frame, with the cookie.
    virtual PlayingId Post(std::string_view event, const Object& on, std::uint32_t notifications, Callback callback,
                           std::uint64_t cookie) = 0;
    virtual EventId IdOf(std::string_view event) const = 0;
    virtual void Execute(SoundAction action, std::string_view event) = 0;  // on every object
    virtual void Execute(SoundAction action, EventId event, const Object& on, int fadeMilliseconds) = 0;
    virtual void StopAll(const Object& on) = 0;

    virtual void SetSwitch(std::string_view group, std::string_view state, const Object& on) = 0;
    virtual void SetState(std::string_view group, std::string_view state) = 0;
    virtual void SetParameter(std::string_view name, float value) = 0;

    virtual void SetPaused(bool isPaused) = 0;  // all of it: the program is in the background

    // A text for whoever watches the engine at work.
    virtual void Monitor(std::string_view text, bool isError) = 0;

    // Once a frame.
    virtual void Update() = 0;
};

}  // namespace Korrin::Platform

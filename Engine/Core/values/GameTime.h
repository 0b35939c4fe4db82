// The clock of a running game. The client derives its own from it, set by the server's.
#pragma once
#include <cstdint>

#include "Engine/Core/values/TimeExt.h"

namespace Korrin::Engine::Core {

class GameTime {
public:
    static constexpr DateTime Epoch = TimeExt::UnixEpoch;

    virtual ~GameTime() = default;

    // Whole seconds since Epoch: the "now" that the rules take.
    virtual std::int64_t Now() const = 0;
    virtual std::int64_t TimeAfterSeconds(std::int64_t seconds) const { return Now() + seconds; }
};

}  // namespace Korrin::Engine::Core

// Chance, as whoever asks a rule gives it.
#pragma once
#include <cstdint>
#include <functional>

namespace Korrin::Engine::Core {

// Answers a number from 0 to below `end`, or 0 when `end` is 0. Where chance decides, the same draws give the same
// result; a rule that is given none surprises each time.
using Draw = std::function<std::int32_t(std::int32_t end)>;

}  // namespace Korrin::Engine::Core

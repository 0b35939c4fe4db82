// The game plays by itself, as a new player, and shows what there is: for machines without a display.
#pragma once
#include <cstdint>

namespace Korrin::Client {

// A line for each step, and its picture in build/tour/. Raises Failure when a step can't be done.
void GiveTour(std::uint32_t seed);

}  // namespace Korrin::Client

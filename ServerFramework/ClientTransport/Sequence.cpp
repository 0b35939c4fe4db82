/*
 * Works out which epoch a 20-bit number belongs to, by its distance from the state's own low bits.
 */
#include "ServerFramework/ClientTransport/Sequence.h"

namespace Marlis::ClientTransport {

std::optional<std::uint32_t> GetEpoch(const State& state, std::uint32_t number) {
    constexpr std::uint32_t lastStretch = Sequence::SEQ_MASK + 1 - MAX_SEQUENCE_JUMP;
    const std::uint32_t low = state.LowSequence;
    if ((number > low ? number - low : low - number) < MAX_SEQUENCE_JUMP) return state.Epoch;
    // With low at 5, number 1048570 lies 11 behind, in the epoch before.
    if (number >= lastStretch && low < MAX_SEQUENCE_JUMP) return state.Epoch - 1;  // sent before the wrap
    if (number < MAX_SEQUENCE_JUMP && low >= lastStretch) return state.Epoch + 1;  // sent after it
    return std::nullopt;
}

}  // namespace Marlis::ClientTransport

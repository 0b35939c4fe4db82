// The bytes of a packet. PROTOCOL.md shows the whole layout on one page.
#pragma once
#include <cstddef>
#include <cstdint>
#include <span>

#include "Base/Crypto.h"
#include "ServerFramework/ClientTransport/Sequence.h"

namespace Marlis::ClientTransport {

inline constexpr std::size_t MESSAGE_BUFFER_SIZE = 1500;  // the largest packet
inline constexpr std::size_t CHECKSUM_BYTES = 4;

// Where the fields of a channel's packets stand in one direction. Only the client's packets begin with a session id.
struct PacketLayout {
    ProtocolMode sender;
    bool isReliable;

    constexpr std::size_t Sequence() const { return sender == ProtocolMode::Client ? 4 : 0; }
    constexpr std::size_t Opcode() const { return Sequence() + 4; }
    constexpr std::size_t QueryId() const { return Opcode() + 2; }
    constexpr std::size_t Acknowledgement(bool hasQueryId) const { return QueryId() + (hasQueryId ? 4 : 0); }
    constexpr std::size_t Payload(bool hasQueryId) const { return Acknowledgement(hasQueryId) + (isReliable ? 8 : 0); }
    constexpr std::size_t EmptyPacket(bool hasQueryId) const { return Payload(hasQueryId) + CHECKSUM_BYTES; }
    constexpr std::size_t MaxPayload(bool hasQueryId) const { return MESSAGE_BUFFER_SIZE - EmptyPacket(hasQueryId); }
};

// Writes the checksum into the last 4 bytes and encrypts all but the first `plainBytes`.
void Seal(std::span<std::uint8_t> packet, std::size_t plainBytes, const Korrin::ChaCha8& cipher, std::uint64_t nonce);
// Undoes that in place. False when the checksum fails: the packet is not from whom it should be, or damaged.
bool Unseal(std::span<std::uint8_t> packet, std::size_t plainBytes, const Korrin::ChaCha8& cipher, std::uint64_t nonce);

}  // namespace Marlis::ClientTransport

// Puts a message together that came in chunks, because it is too large for a packet.
#pragma once
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>

#include "ServerFramework/ClientTransport/ControlMessages.h"
#include "ServerFramework/ClientTransport/Sequence.h"

namespace Marlis::ClientTransport {

inline constexpr std::size_t LARGE_PACKET_CHUNK_SIZE = 1000;
inline constexpr std::size_t LARGE_PACKET_MAX_SIZE = 524288;

struct LargeMessage {
    std::uint16_t Opcode = 0;
    ClientTransport::QueryId QueryId{};  // that of the first chunk
    std::string Data{};
    bool IsTooLong = false;  // then there is no data
};

// Each channel has one: the chunks of a message follow each other there. It takes memory only for what has arrived.
class LargeMessageReader {
public:
    // The whole message with its last chunk, else none. What does not fit together is logged and dropped; one that is
    // longer than allowed comes out without its data, once.
    std::optional<LargeMessage> Add(const LargePacketMessage& chunk, QueryId queryId);

private:
    std::optional<LargeMessage> m_message;  // the one under way
    std::size_t m_remaining = 0;            // of its bytes
};

}  // namespace Marlis::ClientTransport

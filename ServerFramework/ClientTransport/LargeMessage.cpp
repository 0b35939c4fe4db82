#include "ServerFramework/ClientTransport/LargeMessage.h"

#include <utility>

#include "ServerFramework/ClientTransport/TransportLog.h"

namespace Marlis::ClientTransport {

std::optional<LargeMessage> LargeMessageReader::Add(const LargePacketMessage& chunk, QueryId queryId) {
    const std::size_t length = chunk.nested_data.size();
    if (chunk.nested_opcode) {
        if (m_message) {
            Log::Error("Got large packet header while processing previous large packet");
            return std::nullopt;
        }
        m_message = LargeMessage{*chunk.nested_opcode, queryId};
        m_remaining = length + chunk.remaining;
    } else if (!m_message) {
        Log::Error("Got large packet segment without header");
        return std::nullopt;
    }

    if (length > m_remaining || m_message->Data.size() + length > LARGE_PACKET_MAX_SIZE) {
        Log::Error("Got large packet segment that is too long");
        const QueryId lost = std::exchange(m_message, std::nullopt)->QueryId;
        return LargeMessage{.QueryId = lost, .IsTooLong = true};
    }
    m_message->Data += chunk.nested_data.Text();
    m_remaining -= length;
    if (m_remaining != chunk.remaining) Log::Error("Got large packet segment with inconsistent remaining bytes");
    return m_remaining == 0 ? std::exchange(m_message, std::nullopt) : std::nullopt;
}

}  // namespace Marlis::ClientTransport

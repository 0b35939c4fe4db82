#include "LocalServer/peer/MessagePacker.h"

#include <algorithm>
#include <array>
#include <optional>
#include <span>

#include "Base/Errors.h"
#include "ServerFramework/ClientTransport/ControlMessages.h"
#include "ServerFramework/ClientTransport/LargeMessage.h"
#include "ServerFramework/ClientTransport/Packet.h"

namespace Korrin::LocalServer {

using namespace Marlis::ClientTransport;

static constexpr std::size_t PACKET_BUNDLE_SIZE = 1000;
static constexpr std::size_t LargestPayload = PacketLayout{ProtocolMode::Server, true}.MaxPayload(true);

void MessagePacker::Add(std::uint16_t opcode, QueryId queryId, ByteView payload) {
    const std::size_t size = payload.size() + (queryId ? 8 : 4);
    if (m_waitingSize + size > PACKET_BUNDLE_SIZE) Flush();
    if (payload.size() > LargestPayload) return SendChunks(opcode, queryId, payload);
    m_waiting.push_back({opcode, queryId, std::string(payload.Text())});
    m_waitingSize += size;
}

void MessagePacker::Flush() {
    if (m_waiting.size() == 1) {
        m_sink(m_waiting[0].opcode, m_waiting[0].queryId, m_waiting[0].payload);
    } else if (!m_waiting.empty()) {
        MessageBundleMessage bundle;
        for (const Message& message : m_waiting)
            bundle.messages.push_back({message.opcode, message.queryId, message.payload});
        std::array<std::uint8_t, PACKET_BUNDLE_SIZE> bytes;
        MessageBundleMessage::Coder::Encode(bundle, bytes);
        m_sink(MessageBundleMessage::Opcode, {}, std::span(bytes).first(m_waitingSize));
    }
    m_waiting.clear();
    m_waitingSize = 0;
}

void MessagePacker::SendChunks(std::uint16_t opcode, QueryId queryId, ByteView payload) {
    if (payload.size() > LARGE_PACKET_MAX_SIZE) throw ArgumentError("A message has at most 512 KB", "payload");
    std::array<std::uint8_t, LARGE_PACKET_CHUNK_SIZE + 6> bytes;
    for (std::size_t at = 0; at < payload.size(); at += LARGE_PACKET_CHUNK_SIZE) {
        const ByteView data = payload.subspan(at, std::min(LARGE_PACKET_CHUNK_SIZE, payload.size() - at));
        const bool isFirst = at == 0;
        const LargePacketMessage chunk{
            .remaining = static_cast<std::uint32_t>(payload.size() - at - data.size()),
            .nested_opcode = isFirst ? std::optional(opcode) : std::nullopt,
            .nested_data = data,
        };
        const std::int64_t length = LargePacketMessage::Coder::Encode(chunk, bytes);
        m_sink(LargePacketMessage::Opcode, isFirst ? queryId : QueryId(),
               std::span(bytes).first(static_cast<std::size_t>(length)));
    }
}

}  // namespace Korrin::LocalServer

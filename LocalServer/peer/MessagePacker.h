// Makes messages of any size fit into packets: small ones travel together, large ones in chunks.
#pragma once
#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "Base/Bytes.h"
#include "ServerFramework/ClientTransport/Sequence.h"

namespace Korrin::LocalServer {

class MessagePacker {
public:
    using QueryId = Marlis::ClientTransport::QueryId;
    // Takes what fits into a packet. All of it has to arrive in this order.
    using Sink = std::function<void(std::uint16_t opcode, QueryId queryId, ByteView payload)>;

    explicit MessagePacker(Sink sink) : m_sink(std::move(sink)) {}

    // Raises ArgumentError for more than 512 KB.
    void Add(std::uint16_t opcode, QueryId queryId, ByteView payload);
    // Passes on what waits for company.
    void Flush();

private:
    struct Message {
        std::uint16_t opcode;
        QueryId queryId;
        std::string payload;
    };
    void SendChunks(std::uint16_t opcode, QueryId queryId, ByteView payload);

    Sink m_sink;
    std::vector<Message> m_waiting;
    std::size_t m_waitingSize = 0;  // as entries of a bundle
};

}  // namespace Korrin::LocalServer

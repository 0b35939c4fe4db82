// Encoded messages on their way out.
#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "Base/Bytes.h"
#include "ServerFramework/ClientTransport/Packet.h"
#include "ServerFramework/ClientTransport/Sequence.h"

namespace Marlis::ClientTransport {

// A message until it is acknowledged. The header around its payload is written anew for each transmission.
struct MessageBuffer {
    std::uint16_t Opcode = 0;
    ClientTransport::QueryId QueryId{};
    std::size_t Length = 0;  // of the payload

    std::uint32_t FullSequence = 0;  // its number, once it has one
    std::uint32_t AckCounter = 0;    // that of its latest transmission
    int Backoff = 0;                 // how many retransmissions make it wait longer for the next one
    std::int64_t FirstSentAt = 0;    // on the transport clock
    std::int64_t SentAt = 0;

    std::array<std::uint8_t, MESSAGE_BUFFER_SIZE> Data;  // holds what was there before

    Korrin::ByteView Payload() const { return std::span(Data).first(Length); }
};

// Buffers that are used again and again. Each goes back to its pool, which has to outlive it.
class MessageBufferPool {
public:
    struct Release {
        MessageBufferPool* pool = nullptr;
        void operator()(MessageBuffer* buffer) const { pool->m_free.emplace_back(buffer); }
    };
    using Buffer = std::unique_ptr<MessageBuffer, Release>;

    Buffer Alloc(std::uint16_t opcode, QueryId queryId);
    std::size_t Allocated() const { return m_allocated; }  // how many were ever made

private:
    std::vector<std::unique_ptr<MessageBuffer>> m_free;
    std::size_t m_allocated = 0;
};

}  // namespace Marlis::ClientTransport

#include "ServerFramework/ClientTransport/MessageBuffer.h"

namespace Marlis::ClientTransport {

MessageBufferPool::Buffer MessageBufferPool::Alloc(std::uint16_t opcode, QueryId queryId) {
    if (m_free.empty()) {
        m_free.emplace_back(new MessageBuffer);  // make_unique would clear the data
        ++m_allocated;
    }
    Buffer buffer(m_free.back().release(), Release{this});
    m_free.pop_back();
    buffer->Opcode = opcode;
    buffer->QueryId = queryId;
    buffer->Length = 0;
    buffer->AckCounter = 0;
    buffer->Backoff = 0;
    return buffer;
}

}  // namespace Marlis::ClientTransport

// Messages that travel without an answer. The typed functions stand in Protocol.h.
#pragma once
#include <cstdint>

#include "ServerFramework/Base/Connection.h"
#include "ServerFramework/Base/Operation.h"

namespace ServerFramework {

class BaseProtocol : public IDispatch {
public:
    // The connection has to outlive all sending.
    BaseProtocol(IConnection& connection, Operations messages) : m_connection(connection), m_messages(messages) {}

    // Takes every message of its table, also one that nobody listens to and one that can't be read: these are logged,
    // and so is what a listener raises.
    DispatchResult Dispatch(const QueryContext& context, std::uint16_t opcode, Korrin::ByteView payload) final;
    Method GetMethodForRequest(std::uint16_t opcode) const final { return m_messages.GetMethodForRequest(opcode); }
    Method GetMethodForResponse(std::uint16_t) const final { return {}; }

protected:
    // Sends within the query of a context. Raises Failure when the message is too large for a send buffer.
    void Transmit(const AnyMessage& message, std::uint16_t opcode, IQueryContext& context);
    // Sends by itself.
    void Transmit(const AnyMessage& message, std::uint16_t opcode);

    // `row` counts the messages of the table.
    virtual bool HasListener(std::size_t row) const = 0;
    virtual void Deliver(std::size_t row, const QueryContext& context, const AnyMessage& message) = 0;

private:
    IConnection& m_connection;
    const Operations m_messages;
};

}  // namespace ServerFramework

#include "ServerFramework/Base/BaseProtocol.h"

#include "Base/Errors.h"
#include "Base/Log.h"
#include "ServerFramework/Base/Exceptions.h"
#include "ServerFramework/Base/Pack.h"

namespace ServerFramework {

using Korrin::Log;
using Korrin::LogLevel;

void BaseProtocol::Transmit(const AnyMessage& message, std::uint16_t opcode, IQueryContext& context) {
    BufferHandle handle = m_connection.LockSendBuffer();
    const std::int64_t length = message.type->codec->Encode(message, handle.buffer);
    if (length < 0) throw Korrin::Failure("failed to serialize " + message.type->FullName());
    const auto payload = Slice(handle.buffer, 0, static_cast<std::size_t>(length));
    m_connection.TransmitAndUnlock(context, opcode, payload, handle);
}

void BaseProtocol::Transmit(const AnyMessage& message, std::uint16_t opcode) {
    const QueryContext context = m_connection.CreateContext(false);
    Transmit(message, opcode, *context);
}

DispatchResult BaseProtocol::Dispatch(const QueryContext& context, std::uint16_t opcode, Korrin::ByteView payload) {
    const Operation* known = m_messages.WithRequest(opcode);
    if (!known) return DispatchResult::Unrecognized;

    const auto row = static_cast<std::size_t>(known - m_messages.data());
    const std::string_view name = known->method.name;
    const auto logUnread = [&](LogLevel level) {
        const QueryID64 id = context->TryGetQueryId().value_or(QueryID64());
        Log(level, "[query {queryId}] failed to parse '{message}'", id, name);
    };
    if (!HasListener(row)) {
        logUnread(LogLevel::Debug);
        return DispatchResult::Dispatched;
    }
    try {
        AnyMessage message;
        if (known->method.request->codec->Decode(message, payload) < 0)
            logUnread(LogLevel::Error);
        else
            Deliver(row, context, message);
    } catch (...) {
        const std::exception_ptr error = std::current_exception();
        Log(LogLevel::Error,
            "[query {queryId}] the request handler for '{message}' threw an exception: {exnType}: {exnMsg}",
            context->TryGetQueryId().value_or(QueryID64()), name, ShortTypeName(error), Korrin::DescribeError(error));
    }
    return DispatchResult::Dispatched;
}

}  // namespace ServerFramework

// How queries meet a connection. A query is a message under a query id; it ends with a reply, with a success that says
// nothing more, with an abort, or because the side that asked cancels it.
//
// The connection gives each message that it receives to its dispatchers, in the order in which they were added, until
// one takes it. Clients and services (BaseClient.h, BaseService.h) are dispatchers, and know the connection by these
// faces only. All of it belongs to one thread.
#pragma once
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <string_view>

#include "Base/Bytes.h"
#include "ServerFramework/Base/MessageType.h"
#include "ServerFramework/Base/QueryId.h"
#include "ServerFramework/Base/SendBuffer.h"

namespace ServerFramework {

enum class DispatchResult { Dispatched = 0, Unrecognized = 1 };

// A message received or about to be sent, and the way to answer it. It lasts until the query has ended, whatever
// becomes of the connection meanwhile.
class IQueryContext : public IBufferProvider {
public:
    virtual ~IQueryContext() = default;

    virtual std::uint64_t ConnectionId() const = 0;
    virtual std::optional<QueryID64> TryGetQueryId() const = 0;

    // ---- answers to a received query ----
    virtual void Reply(std::uint16_t responseOpcode, Korrin::ByteView payload) = 0;
    // For a payload that stands in the lent buffer: takes the buffer over.
    virtual void ReplyAndUnlockSendBuffer(std::uint16_t responseOpcode, Korrin::ByteView payload,
                                          BufferHandle& handle) = 0;
    virtual void ReplySuccess() = 0;
    virtual void ReplyAbort(const std::exception_ptr& error = nullptr) = 0;  // none: says no reason
    virtual void ReplyNoService(std::uint16_t requestOpcode) = 0;
    virtual void ReplyMissingQueryId(std::uint16_t requestOpcode) = 0;
    virtual void ReplyDuplicateQueryId() = 0;

    // ---- the connection's own messages ----
    virtual bool IsCancelOpcode(std::uint16_t opcode) const = 0;
    virtual bool IsAbortOpcode(std::uint16_t opcode) const = 0;
    // Tells the peer that nobody waits for its answer any more.
    virtual void SendCancel() = 0;
};
using QueryContext = std::shared_ptr<IQueryContext>;

// Makes what a handler is told about a message, such as the player who sent it. Asked once for each message.
template <class Context>
using ContextConverter = std::function<Context(const QueryContext& context)>;

// What an opcode means to a dispatcher: all absent when it means nothing.
struct Method {
    std::string_view name{};
    const MessageType* request = nullptr;
    const MessageType* response = nullptr;  // &NoResponse where the peer answers without a message

    bool operator==(const Method&) const = default;
};
inline constexpr MessageType NoResponse{"", "void", {}, nullptr};

class IDispatch {
public:
    virtual ~IDispatch() = default;

    virtual DispatchResult Dispatch(const QueryContext& context, std::uint16_t opcode, Korrin::ByteView payload) = 0;
    // The peer called ReplySuccess() for the query of this context.
    virtual DispatchResult DispatchSuccess(const IQueryContext&) { return DispatchResult::Unrecognized; }
    // Work that waits for the owner's thread. Call it once a frame.
    virtual void Update() {}

    virtual Method GetMethodForRequest(std::uint16_t opcode) const = 0;
    virtual Method GetMethodForResponse(std::uint16_t opcode) const = 0;
};

class IConnection : public IBufferProvider {
public:
    virtual ~IConnection() = default;

    virtual void AddDispatcher(std::shared_ptr<IDispatch> dispatch) = 0;
    virtual void RemoveDispatcher(const IDispatch& dispatch) = 0;

    // For sending. With a query id it is a new one.
    virtual QueryContext CreateContext(bool requireQueryId = true) = 0;
    virtual void Transmit(IQueryContext& context, std::uint16_t opcode, Korrin::ByteView payload) = 0;
    // For a payload that stands in the lent buffer: takes the buffer over.
    virtual void TransmitAndUnlock(IQueryContext& context, std::uint16_t opcode, Korrin::ByteView payload,
                                   BufferHandle& handle) = 0;
};

}  // namespace ServerFramework

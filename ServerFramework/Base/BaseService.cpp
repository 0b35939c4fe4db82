#include "ServerFramework/Base/BaseService.h"

#include <limits>

#include "Base/Errors.h"
#include "Base/Log.h"
#include "ServerFramework/Base/Exceptions.h"
#include "ServerFramework/Base/Pack.h"

namespace ServerFramework {

using Korrin::DescribeError;
using Korrin::Log;
using Korrin::LogLevel;

static QueryID64 IdForLog(const IQueryContext& context) { return context.TryGetQueryId().value_or(QueryID64()); }

static bool IsCancelled(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const Korrin::Cancelled&) {
        return true;
    } catch (...) {
        return false;
    }
}

// ---- commands ----

DispatchResult BaseService::Dispatch(const QueryContext& context, std::uint16_t opcode, Korrin::ByteView payload) {
    if (opcode == 0xFF01 || opcode == 0xFF08) return DispatchCancel(*context, opcode);
    const Operation* operation = m_operations.WithRequest(opcode);
    if (!operation) return DispatchResult::Unrecognized;

    TraceRecord trace = TraceRecord::Begin();
    auto command = TryDecode(*operation->method.request, payload);
    if (!command) {
        context->ReplyAbort();
        return DispatchResult::Dispatched;
    }
    trace.MarkDecoded();

    auto query = std::make_shared<Query>(context, *operation, trace, m_shutdown.get_token());
    if (query->id && m_running.contains(KeyOf(*query)))
        context->ReplyDuplicateQueryId();
    else
        Serve(std::move(query), std::move(*command));
    return DispatchResult::Dispatched;
}

// ---- cancelling ----

DispatchResult BaseService::DispatchCancel(const IQueryContext& context, std::uint16_t opcode) {
    if (!context.IsCancelOpcode(opcode)) return DispatchResult::Unrecognized;
    const auto queryId = context.TryGetQueryId();
    const bool stopped = queryId && CancelRequest(context.ConnectionId(), *queryId);
    return stopped ? DispatchResult::Dispatched : DispatchResult::Unrecognized;
}

bool BaseService::CancelRequest(std::uint64_t connectionId, QueryID64 queryId) {
    const auto entry = m_running.extract({connectionId, queryId.wire});
    if (!entry) return false;
    entry.mapped()->stop.request_stop();
    return true;
}

void BaseService::RemoveConnection(std::uint64_t connectionId) {
    const auto first = m_running.lower_bound({connectionId, 0});
    const auto last = m_running.upper_bound({connectionId, std::numeric_limits<std::uint64_t>::max()});
    // A handler that hears of its stop may call the service.
    std::vector<std::shared_ptr<Query>> queries;
    for (auto entry = first; entry != last; ++entry) queries.push_back(entry->second);
    m_running.erase(first, last);
    for (const auto& query : queries) query->stop.request_stop();
}

// ---- answers ----

void BaseService::Finish(Response response, bool atOnce) {
    const std::shared_ptr<Query> query = response.query;
    const std::string_view method = query->operation.method.name;
    const std::exception_ptr error = response.error;
    const bool cancelled = error && IsCancelled(error);
    const bool cancelledByPeer = cancelled && query->stop.stop_requested() && !m_shutdown.stop_requested();
    const QueryID64 id = IdForLog(*query->context);
    query->trace.Finish();

    if (cancelledByPeer)
        Log(LogLevel::Information, "[query {queryId}] the request handler for '{rqtype}' was cancelled by the source",
            id, method);
    else if (cancelled)
        Log(LogLevel::Debug, "[query {queryId}] the dispatcher was cancelled", id);
    else if (error)
        Log(LogLevel::Error,
            "[query {queryId}] the request handler for '{rqtype}' threw an exception: {exnType}: {exnMsg}", id, method,
            ShortTypeName(error), DescribeError(error));

    if (cancelled) response.error = nullptr;
    if (atOnce)
        Send(response);
    else if (!cancelledByPeer)
        m_responses.push_back(std::move(response));

    if (!m_tracer) return;
    if (cancelled)
        m_tracer->Cancel(method, query->trace);
    else if (error)
        m_tracer->Fail(method, query->trace, error);
    else
        m_tracer->Success(method, query->trace);
}

void BaseService::Update() {
    while (!m_responses.empty()) {
        Response response = std::move(m_responses.front());
        m_responses.pop_front();
        Send(response);
    }
}

void BaseService::Send(Response& response) {
    const Query& query = *response.query;
    if (query.id) {
        // Its id may have been given to another query after it was cancelled.
        const auto entry = m_running.find(KeyOf(query));
        if (entry != m_running.end() && entry->second == response.query) m_running.erase(entry);
    }
    switch (response.type) {
        case ResponseType::Reply:
            return TransmitResponse(*query.context, query.operation.replyOpcode, response.message);
        case ResponseType::Success:
            return query.context->ReplySuccess();
        case ResponseType::Abort:
            return query.context->ReplyAbort(response.error);
    }
}

void BaseService::TransmitResponse(IQueryContext& context, int opcode, const AnyMessage& message) {
    try {
        BufferHandle handle = context.LockSendBuffer();
        const std::size_t size = handle.buffer.size();
        const std::int64_t length = message.type->codec->Encode(message, handle.buffer);
        if (length >= 0) {
            const auto payload = Slice(handle.buffer, 0, static_cast<std::size_t>(length));
            context.ReplyAndUnlockSendBuffer(static_cast<std::uint16_t>(opcode), payload, handle);
            return;
        }
        Log(LogLevel::Error,
            "[query {queryId}] failed to serialize message of type {type}: buffer of size {size} is insufficient",
            IdForLog(context), message.type->name, size);
    } catch (...) {
        const std::exception_ptr error = std::current_exception();
        Log(LogLevel::Error, "[query {queryId}] failed to serialize message of type {type}: {message}",
            IdForLog(context), message.type->name, DescribeError(error));
        context.ReplyAbort(error);
        return;
    }
    context.ReplyAbort();
}

}  // namespace ServerFramework

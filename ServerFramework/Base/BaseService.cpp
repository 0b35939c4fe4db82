#include "ServerFramework/Base/BaseService.h"

#include <limits>
#include <optional>
#include <vector>

#include "Base/Errors.h"
#include "Base/Log.h"
#include "ServerFramework/Base/Exceptions.h"
#include "ServerFramework/Base/Pack.h"

namespace ServerFramework {

using Korrin::DescribeError;
using Korrin::Log;
using Korrin::LogLevel;

// One command on its way through the service.
struct BaseService::Query {
    Query(QueryContext from, const Operation& asked, const TraceRecord& begun, const std::stop_token& shutdown)
        : context(std::move(from)),
          operation(asked),
          id(context->TryGetQueryId()),
          trace(begun),
          onShutdown(shutdown, Stop{stop}) {}

    QueryID64 IdForLog() const { return id.value_or(QueryID64()); }

    const QueryContext context;
    const Operation& operation;
    const std::optional<QueryID64> id;  // a query without one can't be cancelled by itself
    TraceRecord trace;

    struct Stop {
        std::stop_source source;
        void operator()() { source.request_stop(); }
    };
    std::stop_source stop;
    const std::stop_callback<Stop> onShutdown;
    bool isGivenUp = false;  // by whoever asked, who may have given its id to another query since

    // ---- once the handler has ended ----
    enum class ResponseType { Reply = 0, Abort = 1, Success = 2, None = 3 };
    ResponseType type = ResponseType::None;
    AnyMessage message{};        // of a Reply
    std::exception_ptr error{};  // of an Abort, unless it says no reason
};

BaseService::Key BaseService::KeyOf(const Query& query) { return {query.context->ConnectionId(), query.id->wire}; }

// ---- commands ----

DispatchResult BaseService::Dispatch(const QueryContext& context, std::uint16_t opcode, Korrin::ByteView payload) {
    // The connection knows which of them is a cancellation.
    if (opcode == 0xFF01 || opcode == 0xFF08) return DispatchCancel(*context, opcode);
    const Operation* operation = m_operations.WithRequest(opcode);
    if (!operation) return DispatchResult::Unrecognized;

    TraceRecord trace = TraceRecord::Begin();
    const auto command = TryDecode(*operation->method.request, payload);
    if (!command) {
        context->ReplyAbort();
        return DispatchResult::Dispatched;
    }
    trace.MarkDecoded();

    auto query = std::make_shared<Query>(context, *operation, trace, m_shutdown.get_token());
    if (query->id && m_running.contains(KeyOf(*query)))
        context->ReplyDuplicateQueryId();
    else
        Start(std::move(query), *command);
    return DispatchResult::Dispatched;
}

void BaseService::Start(std::shared_ptr<Query> query, const AnyMessage& command) {
    std::unique_ptr<IAnswer> answer;
    try {
        answer = Serve(query->operation, command, query->context, query->stop.get_token());
    } catch (...) {
        Fail(*query, std::current_exception());
        return Send(query);
    }
    if (answer->Done()) {
        Finish(*query, *answer);
        return Send(query);
    }
    if (query->id) m_running[KeyOf(*query)] = query;
    Korrin::Detach(FinishLater(shared_from_this(), std::move(query), std::move(answer)), "answering a query");
}

Korrin::Task<> BaseService::FinishLater(std::shared_ptr<BaseService> self, std::shared_ptr<Query> query,
                                        std::unique_ptr<IAnswer> answer) {
    const AnswerEnd end{*answer};
    co_await end;
    self->Finish(*query, *answer);
    self->m_responses.push_back(std::move(query));
}

// ---- what came of them ----

void BaseService::Finish(Query& query, const IAnswer& answer) {
    try {
        query.message = answer.Message();
        query.type = query.operation.IsOneWay() ? Query::ResponseType::Success : Query::ResponseType::Reply;
        query.trace.Finish();
        if (m_tracer) m_tracer->Success(query.operation.method.name, query.trace);
    } catch (...) {
        Fail(query, std::current_exception());
    }
}

void BaseService::Fail(Query& query, const std::exception_ptr& error) {
    const std::string_view method = query.operation.method.name;
    query.type = Query::ResponseType::Abort;
    query.trace.Finish();
    try {
        std::rethrow_exception(error);
    } catch (const Korrin::Cancelled&) {
        if (query.stop.stop_requested() && !m_shutdown.stop_requested()) {
            query.type = Query::ResponseType::None;
            Log(LogLevel::Information,
                "[query {queryId}] the request handler for '{rqtype}' was cancelled by the source", query.IdForLog(),
                method);
        } else {
            Log(LogLevel::Debug, "[query {queryId}] the dispatcher was cancelled", query.IdForLog());
        }
        if (m_tracer) m_tracer->Cancel(method, query.trace);
    } catch (...) {
        Log(LogLevel::Error,
            "[query {queryId}] the request handler for '{rqtype}' threw an exception: {exnType}: {exnMsg}",
            query.IdForLog(), method, ShortTypeName(error), DescribeError(error));
        query.error = error;
        if (m_tracer) m_tracer->Fail(method, query.trace, error);
    }
}

void BaseService::Update() {
    while (!m_responses.empty()) {
        const std::shared_ptr<Query> query = std::move(m_responses.front());
        m_responses.pop_front();
        Send(query);
    }
}

void BaseService::Send(const std::shared_ptr<Query>& query) {
    if (query->id) {
        // The id may have been given to another query after this one was cancelled.
        const auto entry = m_running.find(KeyOf(*query));
        if (entry != m_running.end() && entry->second == query) m_running.erase(entry);
    }
    if (query->isGivenUp) return;
    switch (query->type) {
        case Query::ResponseType::Reply:
            return TransmitResponse(*query);
        case Query::ResponseType::Success:
            return query->context->ReplySuccess();
        case Query::ResponseType::Abort:
            return query->context->ReplyAbort(query->error);
        case Query::ResponseType::None:
            return;
    }
}

void BaseService::TransmitResponse(const Query& query) {
    IQueryContext& context = *query.context;
    const MessageType& type = *query.message.type;
    try {
        BufferHandle handle = context.LockSendBuffer();
        const std::size_t size = handle.buffer.size();
        const std::int64_t length = type.codec->Encode(query.message, handle.buffer);
        if (length >= 0) {
            const auto payload = Slice(handle.buffer, 0, static_cast<std::size_t>(length));
            const auto opcode = static_cast<std::uint16_t>(query.operation.replyOpcode);
            return context.ReplyAndUnlockSendBuffer(opcode, payload, handle);
        }
        Log(LogLevel::Error,
            "[query {queryId}] failed to serialize message of type {type}: buffer of size {size} is insufficient",
            query.IdForLog(), type.name, size);
    } catch (...) {
        const std::exception_ptr error = std::current_exception();
        Log(LogLevel::Error, "[query {queryId}] failed to serialize message of type {type}: {message}",
            query.IdForLog(), type.name, DescribeError(error));
        return context.ReplyAbort(error);
    }
    context.ReplyAbort();
}

// ---- cancelling ----

DispatchResult BaseService::DispatchCancel(const IQueryContext& context, std::uint16_t opcode) {
    if (!context.IsCancelOpcode(opcode)) return DispatchResult::Unrecognized;
    const auto queryId = context.TryGetQueryId();
    const bool stopped = queryId && CancelRequest(context.ConnectionId(), *queryId);
    return stopped ? DispatchResult::Dispatched : DispatchResult::Unrecognized;
}

void BaseService::GiveUp(Query& query) {
    query.isGivenUp = true;
    query.stop.request_stop();
}

bool BaseService::CancelRequest(std::uint64_t connectionId, QueryID64 queryId) {
    const auto entry = m_running.extract({connectionId, queryId.wire});
    if (!entry) return false;
    GiveUp(*entry.mapped());
    return true;
}

void BaseService::RemoveConnection(std::uint64_t connectionId) {
    const auto first = m_running.lower_bound({connectionId, 0});
    const auto last = m_running.upper_bound({connectionId, std::numeric_limits<std::uint64_t>::max()});
    // A handler that hears of its stop may call the service.
    std::vector<std::shared_ptr<Query>> queries;
    for (auto entry = first; entry != last; ++entry) queries.push_back(entry->second);
    m_running.erase(first, last);
    for (const auto& query : queries) GiveUp(*query);
}

}  // namespace ServerFramework

// The side that answers: decodes commands, has them handled, and sends what comes of it.
//
// A service's own dispatcher (Service.h) calls the typed handler. Everything runs on the thread of the connection. What
// a handler answers at once is sent at once, and what it answers later by the next Update().
//
// Create a service by std::make_shared: it lives until its last handler has ended.
#pragma once
#include <cstdint>
#include <deque>
#include <exception>
#include <map>
#include <memory>
#include <optional>
#include <stop_token>
#include <type_traits>
#include <utility>
#include <vector>

#include "Base/Task.h"
#include "ServerFramework/Base/Connection.h"
#include "ServerFramework/Base/Operation.h"
#include "ServerFramework/Base/Tracer.h"

namespace ServerFramework {

class BaseService : public IDispatch, public std::enable_shared_from_this<BaseService> {
public:
    explicit BaseService(Operations operations, std::shared_ptr<ITracer> tracer = nullptr)
        : m_operations(operations), m_tracer(std::move(tracer)) {}

    DispatchResult Dispatch(const QueryContext& context, std::uint16_t opcode, Korrin::ByteView payload) override;
    // Sends the answers of the handlers that have ended.
    void Update() override;
    Method GetMethodForRequest(std::uint16_t opcode) const override { return m_operations.GetMethodForRequest(opcode); }
    Method GetMethodForResponse(std::uint16_t opcode) const override {
        return m_operations.GetMethodForResponse(opcode);
    }

    // Stops the handler of a query, which then gets no answer. False when none is at work on it.
    bool CancelRequest(std::uint64_t connectionId, QueryID64 queryId);
    // The same for all queries of a connection that has gone.
    void RemoveConnection(std::uint64_t connectionId);
    // Stops all handlers, those to come included. Their peers are told.
    void Shutdown() { m_shutdown.request_stop(); }

    std::size_t PendingResponses() const { return m_responses.size(); }

protected:
    // One command on its way through the service.
    class Query {
    public:
        Query(QueryContext from, const Operation& asked, const TraceRecord& begun, const std::stop_token& shutdown)
            : context(std::move(from)),
              operation(asked),
              id(context->TryGetQueryId()),
              trace(begun),
              m_onShutdown(shutdown, Stop{stop}) {}

        const QueryContext context;
        const Operation& operation;
        const std::optional<QueryID64> id;  // a query without one can't be cancelled by itself
        TraceRecord trace;
        std::stop_source stop;  // stopped with the service, too

    private:
        struct Stop {
            std::stop_source source;
            void operator()() { source.request_stop(); }
        };
        std::stop_callback<Stop> m_onShutdown;
    };

    // Has the command of the query handled, and gives the handler's task to Continue().
    virtual void Serve(std::shared_ptr<Query> query, AnyMessage command) = 0;

    // Answers the query when the task ends, which it may have done already.
    template <class Response>
    void Continue(std::shared_ptr<Query> query, Korrin::Task<Response> task) {
        const bool atOnce = task.Done();
        if (!atOnce && query->id) m_running[KeyOf(*query)] = query;
        Korrin::Detach(AnswerAfter(shared_from_this(), std::move(query), std::move(task), atOnce), "answering a query");
    }

private:
    enum class ResponseType { Reply = 0, Abort = 1, Success = 2 };
    struct Response {
        std::shared_ptr<Query> query;
        ResponseType type;
        AnyMessage message{};        // of a Reply
        std::exception_ptr error{};  // of an Abort, when the peer is to know it
    };
    using Key = std::pair<std::uint64_t, std::uint64_t>;  // connection, query

    static Key KeyOf(const Query& query) { return {query.context->ConnectionId(), query.id->wire}; }

    template <class Result>
    static Korrin::Task<> AnswerAfter(std::shared_ptr<BaseService> self, std::shared_ptr<Query> query,
                                      Korrin::Task<Result> task, bool atOnce) {
        Response response{std::move(query), ResponseType::Success};
        try {
            if constexpr (std::is_void_v<Result>) {
                co_await task;
            } else {
                Result result = co_await task;
                response.message = AnyMessage::Of(std::move(result));
                response.type = ResponseType::Reply;
            }
        } catch (...) {
            response.type = ResponseType::Abort;
            response.error = std::current_exception();
        }
        self->Finish(std::move(response), atOnce);
    }

    DispatchResult DispatchCancel(const IQueryContext& context, std::uint16_t opcode);
    void Finish(Response response, bool atOnce);
    void Send(Response& response);
    void TransmitResponse(IQueryContext& context, int opcode, const AnyMessage& message);

    const Operations m_operations;
    const std::shared_ptr<ITracer> m_tracer;
    std::stop_source m_shutdown;
    std::deque<Response> m_responses;
    std::map<Key, std::shared_ptr<Query>> m_running;  // with an id, and not answered yet
};

}  // namespace ServerFramework

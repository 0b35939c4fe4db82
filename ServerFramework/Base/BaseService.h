// The side that answers: decodes commands, has them handled, and sends what comes of it.
//
// A service's own dispatcher (Service.h) calls the typed handler. Everything runs on the thread of the connection. What
// a handler answers at once is sent at once. What it answers later needs the thread's MainLoop, and is sent by the next
// Update().
//
// Create a service by std::make_shared: it lives until its last handler has ended.
#pragma once
#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <stop_token>
#include <utility>

#include "Base/Task.h"
#include "ServerFramework/Base/Answer.h"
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
    // Has the handler begin with a command. What it raises instead of giving an answer is its failure.
    virtual std::unique_ptr<IAnswer> Serve(const Operation& operation, const AnyMessage& command,
                                           const QueryContext& context, std::stop_token stop) = 0;

private:
    struct Query;
    static void GiveUp(Query& query);
    using Key = std::pair<std::uint64_t, std::uint64_t>;  // connection, query

    static Key KeyOf(const Query& query);

    void Start(std::shared_ptr<Query> query, const AnyMessage& command);
    static Korrin::Task<> FinishLater(std::shared_ptr<BaseService> self, std::shared_ptr<Query> query,
                                      std::unique_ptr<IAnswer> answer);
    void Finish(Query& query, const IAnswer& answer);
    void Fail(Query& query, const std::exception_ptr& error);

    void Send(const std::shared_ptr<Query>& query);
    void TransmitResponse(const Query& query);
    DispatchResult DispatchCancel(const IQueryContext& context, std::uint16_t opcode);

    const Operations m_operations;
    const std::shared_ptr<ITracer> m_tracer;
    std::stop_source m_shutdown;
    std::deque<std::shared_ptr<Query>> m_responses;   // ended, and not answered yet
    std::map<Key, std::shared_ptr<Query>> m_running;  // those with an id, until they are answered or cancelled
};

}  // namespace ServerFramework

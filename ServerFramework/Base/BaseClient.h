// The side that asks: sends requests and matches the answers with them.
//
// A service's own client (Service.h) adds the typed function. Everything runs on the thread of the connection, except
// that a request may be cancelled from anywhere.
#pragma once
#include <cstdint>
#include <deque>
#include <exception>
#include <memory>
#include <mutex>
#include <stop_token>
#include <unordered_map>

#include "ServerFramework/Base/Answer.h"
#include "ServerFramework/Base/Connection.h"
#include "ServerFramework/Base/Operation.h"

namespace ServerFramework {

class BaseClient : public IDispatch {
public:
    // How many cancelled requests one Update() tells the peer of.
    static constexpr int CancelsPerUpdate = 128;

    // Sends nothing and registers nowhere. The connection has to outlive all requests.
    BaseClient(IConnection& connection, Operations operations) : m_connection(connection), m_operations(operations) {}
    // Requests that are still waiting end as cancelled.
    ~BaseClient() override;

    // Cancels all requests, those to come included.
    void Shutdown() { m_shutdown.request_stop(); }

    DispatchResult Dispatch(const QueryContext& context, std::uint16_t opcode, Korrin::ByteView payload) override;
    DispatchResult DispatchSuccess(const IQueryContext& context) override;
    // Forgets cancelled requests and tells the peer.
    void Update() override;
    Method GetMethodForRequest(std::uint16_t opcode) const override { return m_operations.GetMethodForRequest(opcode); }
    Method GetMethodForResponse(std::uint16_t opcode) const override {
        return m_operations.GetMethodForResponse(opcode);
    }

    std::size_t PendingRequests() const { return m_requests.size(); }

protected:
    // Sends a command, whose answer completes the request. It fails when the command is too large for a send buffer,
    // when the peer aborts the query and when the answer can't be read; it ends as cancelled as soon as a stop is
    // requested. What the connection raises comes out of the call as well.
    void Send(const Operation& operation, const AnyMessage& command, std::shared_ptr<ICompletion> completion,
              std::stop_token cancel);

private:
    class Request;

    void Transmit(IQueryContext& context, std::uint16_t opcode, const AnyMessage& command);
    // One connection may have several clients. An answer whose request is none of these is left to the next.
    bool IsOfAnother(const IQueryContext& context) const;
    // None when nobody waits under this id.
    std::shared_ptr<Request> TakeRequest(QueryID64 queryId);
    void CompleteRequest(QueryID64 queryId, AnyMessage response);
    void AbortRequest(QueryID64 queryId, std::exception_ptr error);
    void CancelRequest(Request& request);  // any thread
    std::shared_ptr<Request> TakeCancelled();

    IConnection& m_connection;
    const Operations m_operations;
    std::stop_source m_shutdown;
    std::unordered_map<QueryID64, std::shared_ptr<Request>> m_requests;

    std::mutex m_lock;  // guards what follows
    std::deque<std::shared_ptr<Request>> m_cancellations;
};

}  // namespace ServerFramework

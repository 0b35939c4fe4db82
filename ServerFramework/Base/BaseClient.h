// The side that asks: sends requests and matches the answers with them.
//
// A service's own client (Service.h) adds a typed function for each operation. Everything runs on the thread of the
// connection, except that a request may be cancelled from anywhere.
#pragma once
#include <cstdint>
#include <deque>
#include <exception>
#include <memory>
#include <mutex>
#include <optional>
#include <stop_token>
#include <type_traits>
#include <unordered_map>
#include <utility>

#include "Base/Errors.h"
#include "Base/Task.h"
#include "ServerFramework/Base/Connection.h"
#include "ServerFramework/Base/Operation.h"

namespace ServerFramework {

class BaseClient : public IDispatch {
public:
    // How many cancelled requests one Update() tells the peer of.
    static constexpr int CancelsPerUpdate = 128;

    // Sends nothing and registers nowhere. The connection has to outlive all calls.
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
    // Sends a command and gives the answer to come. The task fails when the command is too large for a send buffer,
    // when the peer aborts the query and when its answer is no Response; it ends as cancelled as soon as a stop is
    // requested. What the connection raises comes out of the call. A Response of void is a success without a message.
    template <class Response, class Command>
    Korrin::Task<Response> Request(const Command& command, std::uint16_t opcode, std::stop_token cancel) {
        const auto completion = AllocateRequest<Response>(std::move(cancel));
        Transmit(*completion->context, opcode, AnyMessage::Borrowed(command));
        return completion->response.Get();
    }

private:
    // A request that waits for its answer. The first outcome wins.
    class ICompletion : public std::enable_shared_from_this<ICompletion> {
    public:
        ICompletion(BaseClient& client, QueryContext ofRequest) : context(std::move(ofRequest)), m_client(client) {}
        virtual ~ICompletion() = default;

        // A message of another type than the expected one is a failure. Without a type it is a mere success.
        virtual void TrySetResult(AnyMessage message) = 0;
        virtual bool TrySetException(std::exception_ptr error) = 0;

        void CancelOn(std::stop_token user, std::stop_token shutdown);
        // No cancellation reaches the request afterwards, nor is one still at work on another thread.
        void Dispose();

        const QueryContext context;

    private:
        struct Cancel {
            ICompletion* request;
            void operator()() const { request->m_client.CancelRequest(*request); }
        };
        BaseClient& m_client;
        std::optional<std::stop_callback<Cancel>> m_userCancel, m_shutdownCancel;
    };

    template <class Response>
    class Completion final : public ICompletion {
    public:
        using ICompletion::ICompletion;
        ~Completion() override { Dispose(); }

        void TrySetResult(AnyMessage message) override {
            if constexpr (std::is_void_v<Response>)
                response.Set();
            else if (message.As<Response>())
                response.Set(std::move(*static_cast<Response*>(message.object.get())));
            else
                TrySetException(WrongType(*TypeOf<Response>(), message));
        }
        bool TrySetException(std::exception_ptr error) override { return response.Fail(std::move(error)); }

        const Korrin::TaskSource<Response> response;
    };

    template <class Response>
    std::shared_ptr<Completion<Response>> AllocateRequest(std::stop_token cancel) {
        auto completion = std::make_shared<Completion<Response>>(*this, m_connection.CreateContext());
        completion->CancelOn(std::move(cancel), m_shutdown.get_token());
        m_requests[QueryIdOf(*completion->context)] = completion;
        return completion;
    }
    static QueryID64 QueryIdOf(const IQueryContext& context) { return context.TryGetQueryId().value_or(QueryID64()); }
    static std::exception_ptr WrongType(const MessageType& expected, const AnyMessage& received);

    void Transmit(IQueryContext& context, std::uint16_t opcode, const AnyMessage& command);
    // None when nobody waits under this id.
    std::shared_ptr<ICompletion> TakeRequest(QueryID64 queryId);
    void CompleteRequest(QueryID64 queryId, AnyMessage response);
    void AbortRequest(QueryID64 queryId, std::exception_ptr error);
    void CancelRequest(ICompletion& request);  // any thread
    std::shared_ptr<ICompletion> TakeCancelled();

    IConnection& m_connection;
    const Operations m_operations;
    std::stop_source m_shutdown;
    std::unordered_map<QueryID64, std::shared_ptr<ICompletion>> m_requests;

    std::mutex m_lock;  // guards what follows
    std::deque<std::shared_ptr<ICompletion>> m_cancellations;
};

}  // namespace ServerFramework

#include "ServerFramework/Base/BaseClient.h"

#include <optional>
#include <utility>

#include "Base/Errors.h"
#include "ServerFramework/Base/Pack.h"

namespace ServerFramework {

using Korrin::Failure;

static QueryID64 QueryIdOf(const IQueryContext& context) { return context.TryGetQueryId().value_or(QueryID64()); }

// One that waits for its answer.
class BaseClient::Request : public std::enable_shared_from_this<Request> {
public:
    Request(BaseClient& client, QueryContext query, std::shared_ptr<ICompletion> waiting)
        : context(std::move(query)), completion(std::move(waiting)), m_client(client) {}
    ~Request() { Dispose(); }

    void CancelOn(std::stop_token user, std::stop_token shutdown) {
        m_userCancel.emplace(std::move(user), Cancel{this});
        m_shutdownCancel.emplace(std::move(shutdown), Cancel{this});
    }
    // No cancellation reaches the request afterwards, nor is one still at work on another thread.
    void Dispose() {
        m_userCancel.reset();
        m_shutdownCancel.reset();
    }

    const QueryContext context;
    const std::shared_ptr<ICompletion> completion;

private:
    struct Cancel {
        Request* request;
        void operator()() const { request->m_client.CancelRequest(*request); }
    };
    BaseClient& m_client;
    std::optional<std::stop_callback<Cancel>> m_userCancel, m_shutdownCancel;
};

// ---- sending ----

void BaseClient::Send(const Operation& operation, const AnyMessage& command, std::shared_ptr<ICompletion> completion,
                      std::stop_token cancel) {
    const QueryContext context = m_connection.CreateContext();
    const auto request = std::make_shared<Request>(*this, context, std::move(completion));
    request->CancelOn(std::move(cancel), m_shutdown.get_token());
    m_requests[QueryIdOf(*context)] = request;
    Transmit(*context, static_cast<std::uint16_t>(operation.requestOpcode), command);
}

void BaseClient::Transmit(IQueryContext& context, std::uint16_t opcode, const AnyMessage& command) {
    BufferHandle handle;
    try {
        handle = context.LockSendBuffer();
        const std::int64_t length = command.type->codec->Encode(command, handle.buffer);
        if (length < 0) {
            const Failure tooLarge("Cannot encode " + command.type->FullName() + " in supplied buffer");
            AbortRequest(QueryIdOf(context), std::make_exception_ptr(tooLarge));
            return;
        }
        const auto payload = Slice(handle.buffer, 0, static_cast<std::size_t>(length));
        m_connection.TransmitAndUnlock(context, opcode, payload, handle);
    } catch (...) {
        AbortRequest(QueryIdOf(context), std::current_exception());
        throw;
    }
}

// ---- receiving ----

DispatchResult BaseClient::Dispatch(const QueryContext& context, std::uint16_t opcode, Korrin::ByteView payload) {
    if (opcode == 0xFF00 || opcode == 0xFF07) {  // the connection knows which of them is an abort
        if (!context->IsAbortOpcode(opcode) || IsOfAnother(*context)) return DispatchResult::Unrecognized;
        if (const auto queryId = context->TryGetQueryId())
            AbortRequest(*queryId, std::make_exception_ptr(Failure("query aborted")));
        return DispatchResult::Dispatched;
    }
    const Operation* operation = m_operations.WithReply(opcode);
    if (!operation || IsOfAnother(*context)) return DispatchResult::Unrecognized;
    if (const auto queryId = context->TryGetQueryId()) {
        if (auto reply = TryDecode(*operation->method.response, payload))
            CompleteRequest(*queryId, std::move(*reply));
        else
            AbortRequest(*queryId, std::make_exception_ptr(Failure("could not parse response")));
    }
    return DispatchResult::Dispatched;
}

bool BaseClient::IsOfAnother(const IQueryContext& context) const {
    const auto queryId = context.TryGetQueryId();
    return queryId && !m_requests.contains(*queryId);
}

DispatchResult BaseClient::DispatchSuccess(const IQueryContext& context) {
    const auto queryId = context.TryGetQueryId();
    if (!queryId || !m_requests.contains(*queryId)) return DispatchResult::Unrecognized;
    CompleteRequest(*queryId, {});
    return DispatchResult::Dispatched;
}

std::shared_ptr<BaseClient::Request> BaseClient::TakeRequest(QueryID64 queryId) {
    const auto entry = m_requests.extract(queryId);
    return entry ? entry.mapped() : nullptr;
}

void BaseClient::CompleteRequest(QueryID64 queryId, AnyMessage response) {
    if (const auto request = TakeRequest(queryId)) {
        request->completion->TrySetResult(std::move(response));
        request->Dispose();
    }
}

void BaseClient::AbortRequest(QueryID64 queryId, std::exception_ptr error) {
    if (const auto request = TakeRequest(queryId)) {
        request->completion->TrySetException(std::move(error));
        request->Dispose();
    }
}

// ---- cancelling ----

void BaseClient::CancelRequest(Request& request) {
    if (!request.completion->TrySetException(std::make_exception_ptr(Korrin::Cancelled()))) return;
    // None when the request is being destroyed, which waits for this call.
    if (auto shared = request.weak_from_this().lock()) {
        std::scoped_lock hold(m_lock);
        m_cancellations.push_back(std::move(shared));
    }
}

std::shared_ptr<BaseClient::Request> BaseClient::TakeCancelled() {
    std::scoped_lock hold(m_lock);
    if (m_cancellations.empty()) return nullptr;
    auto request = std::move(m_cancellations.front());
    m_cancellations.pop_front();
    return request;
}

void BaseClient::Update() {
    for (int i = 0; i != CancelsPerUpdate; ++i) {
        const auto request = TakeCancelled();
        if (!request) return;
        request->Dispose();
        // Its id may have been given to another request meanwhile.
        const auto entry = m_requests.find(QueryIdOf(*request->context));
        if (entry != m_requests.end() && entry->second == request) m_requests.erase(entry);
        request->context->SendCancel();
    }
}

BaseClient::~BaseClient() {
    for (const auto& [queryId, request] : m_requests) request->Dispose();
    // What other threads cancelled until then waits here.
    while (const auto request = TakeCancelled()) request->Dispose();
}

}  // namespace ServerFramework

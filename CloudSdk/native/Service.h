// A proxy that makes asynchronous calls.
//
// A service is made by its New(). It lives as long as somebody holds it or a call of it is unanswered. After it was
// disposed, answers to its calls are dropped with a warning. They run on the thread on which the library gives them;
// the bindings move nothing to another one.
#pragma once
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

#include "CloudSdk/native/AsyncCallInfo.h"
#include "CloudSdk/native/Callback.h"
#include "CloudSdk/native/Proxy.h"

namespace Nimbo {

class Service : public Proxy, public std::enable_shared_from_this<Service> {
public:
    ~Service() { Dispose(); }
    void Dispose() noexcept;

    // Ends a call that was answered. A second time does nothing.
    void RemovePendingCallback(Abi::CallId id);

protected:
    using Proxy::Proxy;

    // Registers a call. Raises when the service is disposed or a handler is missing; then nothing is registered.
    template <class... Handlers>
    Abi::CallId AddPendingCallback(Handlers... handlers) {
        Handle();
        return Pin(std::make_shared<AsyncCallInfo>(shared_from_this(), std::move(handlers)...));
    }
    // Registers a handler that stays until the service is disposed, and does not keep it alive. 0 for none.
    template <class Handler>
    Abi::CallId AddLastingHandler(Handler handler) {
        static_assert(!Handler::EndsCall);
        Handle();
        return handler ? Pin(std::make_shared<AsyncCallInfo>(nullptr, std::move(handler))) : 0;
    }

private:
    Abi::CallId Pin(std::shared_ptr<const AsyncCallInfo> call);

    std::mutex m_lock;  // never held while the library or a handler is called
    std::vector<Abi::CallId> m_pendingCallbacks;
};

}  // namespace Nimbo

// One asynchronous call: who made it, and the caller's handlers for its answers.
//
// The library knows a call by a number that is never used again. So an answer that comes late, or once more, finds no
// call, whatever has taken its place in memory. Any thread may use these functions.
#pragma once
#include <any>
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "CloudSdk/native/Error.h"
#include "Platform/cloud/Abi.h"

namespace Nimbo {

class Service;

class AsyncCallInfo {
public:
    // The call keeps its service alive. None for a handler that stays until it is replaced.
    template <class... Handlers>
    explicit AsyncCallInfo(std::shared_ptr<Service> service, Handlers... handlers) : m_service(std::move(service)) {
        (AddHandler(std::move(handlers)), ...);
    }

    template <class Handler>
    AsyncCallInfo& AddHandler(Handler handler) {
        if (!handler) throw Error(ErrorKind::Argument, "handler should be a delegate");
        m_handlers.emplace_back(std::move(handler));
        return *this;
    }
    // The first one of exactly this type.
    template <class Handler>
    const Handler& GetHandler() const {
        for (const std::any& handler : m_handlers)
            if (const auto* const found = std::any_cast<Handler>(&handler)) return *found;
        RaiseNotFound(Handler::Name);
    }

    const std::shared_ptr<Service>& CallingService() const { return m_service; }

    // ---- the numbers by which the library knows calls; 0 is none ----
    static Abi::CallId Pin(std::shared_ptr<const AsyncCallInfo> call);  // and keeps it until it is freed
    static std::shared_ptr<const AsyncCallInfo> Find(Abi::CallId id);
    // For the answer that ends the call: false when there has been one, which may still be at work.
    static bool TryEnd(Abi::CallId id);
    static void Free(Abi::CallId id);

private:
    [[noreturn]] static void RaiseNotFound(std::string_view handler);

    std::shared_ptr<Service> m_service;
    std::vector<std::any> m_handlers;
};

// The last owner of an object often lets go of it inside a call from the library, where the library may still use its
// side of it. What is given here goes with the next ReleaseSpent(), which Application::Update() calls.
void ReleaseLater(std::shared_ptr<const void> spent);
void ReleaseSpent();

}  // namespace Nimbo

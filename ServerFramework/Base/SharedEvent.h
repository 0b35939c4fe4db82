// An event whose handlers may be added, removed and called on any thread, without a lock.
#pragma once
#include <atomic>
#include <memory>
#include <utility>
#include <vector>

#include "Base/Event.h"

namespace ServerFramework {

// Handlers run on the thread that raises. One that is removed meanwhile, by an earlier handler or on another thread,
// may still be running or be called once more: its object has to outlast that.
template <class... Args>
class SharedEvent {
public:
    using Handler = Korrin::Delegate<void(Args...)>;

    void Add(Handler handler) {
        Change([&](std::vector<Handler>& handlers) { handlers.push_back(handler); });
    }
    // Removes the last one that is equal.
    void Remove(Handler handler) {
        Change([&](std::vector<Handler>& handlers) {
            for (auto last = handlers.end(); last != handlers.begin();)
                if (*--last == handler) {
                    handlers.erase(last);
                    return;
                }
        });
    }
    // Asking and raising cost nothing before the first handler.
    bool Empty() const { return !m_isUsed || m_handlers.load()->empty(); }
    void Raise(Args... args) const {
        if (!m_isUsed) return;
        const Handlers handlers = m_handlers.load();
        for (const Handler& handler : *handlers) handler(args...);
    }

private:
    using Handlers = std::shared_ptr<const std::vector<Handler>>;

    template <class Function>
    void Change(Function change) {
        Handlers former = m_handlers.load();
        for (;;) {
            auto handlers =
                former ? std::make_shared<std::vector<Handler>>(*former) : std::make_shared<std::vector<Handler>>();
            change(*handlers);
            if (m_handlers.compare_exchange_weak(former, std::move(handlers))) break;
        }
        m_isUsed = true;
    }

    std::atomic<Handlers> m_handlers;
    std::atomic<bool> m_isUsed = false;  // since there was a first handler
};

}  // namespace ServerFramework

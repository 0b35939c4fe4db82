// An event whose handlers may be added, removed and called on any thread.
#pragma once
#include <atomic>
#include <memory>
#include <mutex>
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
    // Asking and raising cost nothing while there are none.
    bool Empty() const { return m_isEmpty; }
    void Raise(Args... args) const {
        if (Empty()) return;
        const Handlers handlers = Current();
        for (const Handler& handler : *handlers) handler(args...);
    }

private:
    using Handlers = std::shared_ptr<const std::vector<Handler>>;  // replaced as a whole

    Handlers Current() const {
        const std::scoped_lock hold(m_lock);
        return m_handlers;
    }
    template <class Function>
    void Change(Function change) {
        const std::scoped_lock hold(m_lock);
        const auto handlers = std::make_shared<std::vector<Handler>>();
        if (m_handlers) *handlers = *m_handlers;
        change(*handlers);
        m_handlers = handlers;
        m_isEmpty = handlers->empty();
    }

    // Held for a moment, and never while a handler runs. An atomic pointer would do, but that of g++ 12 has a race.
    mutable std::mutex m_lock;
    Handlers m_handlers;
    std::atomic<bool> m_isEmpty = true;
};

}  // namespace ServerFramework

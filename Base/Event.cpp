#include "Base/Event.h"

#include <algorithm>

namespace Korrin {

static bool IsThere(const EventHandlers::Handler& handler) { return static_cast<bool>(handler.key); }

EventHandlers::~EventHandlers() {
    for (const Handler& handler : m_handlers)
        if (handler.destroy) handler.destroy(handler.key.target);
}

void EventHandlers::Add(const Handler& handler) { m_handlers.push_back(handler); }

bool EventHandlers::RemoveLast(const DelegateKey& key) {
    const auto found = std::find_if(m_handlers.rbegin(), m_handlers.rend(),
                                    [&](const Handler& handler) { return handler.key == key; });
    if (found == m_handlers.rend() || !key) return false;
    found->key.function = nullptr;
    m_removed = true;
    Sweep();
    return true;
}

std::size_t EventHandlers::RemoveTarget(const void* target) {
    std::size_t removed = 0;
    for (Handler& handler : m_handlers) {
        if (!target || handler.key.target != target || !handler.key) continue;
        handler.key.function = nullptr;
        ++removed;
    }
    m_removed |= removed > 0;
    Sweep();
    return removed;
}

bool EventHandlers::Empty() const { return std::none_of(m_handlers.begin(), m_handlers.end(), IsThere); }

void EventHandlers::Sweep() {
    if (m_raising > 0 || !m_removed) return;
    m_removed = false;
    const auto removed = std::stable_partition(m_handlers.begin(), m_handlers.end(), IsThere);
    // A lambda's captures may come back to this event when they go: it is in order by then.
    const std::vector<Handler> leaving(removed, m_handlers.end());
    m_handlers.erase(removed, m_handlers.end());
    for (const Handler& handler : leaving)
        if (handler.destroy) handler.destroy(handler.key.target);
}

EventHandlers::Raising::Raising(std::shared_ptr<EventHandlers> handlers)
    : m_handlers(std::move(handlers)), m_end(m_handlers->m_handlers.size()) {
    ++m_handlers->m_raising;
}

EventHandlers::Raising::~Raising() {
    --m_handlers->m_raising;
    m_handlers->Sweep();
}

DelegateKey EventHandlers::Raising::Next() {
    while (m_next < m_end && !m_handlers->m_closed) {
        const DelegateKey& key = m_handlers->m_handlers[m_next++].key;
        if (key) return key;
    }
    return {};
}

Subscription& Subscription::operator=(Subscription&& other) noexcept {
    if (this != &other) {
        End();
        m_handlers = std::move(other.m_handlers);
        m_key = other.m_key;
    }
    return *this;
}

void Subscription::End() {
    const auto handlers = m_handlers.lock();
    m_handlers.reset();
    if (handlers) handlers->RemoveLast(m_key);
}

}  // namespace Korrin

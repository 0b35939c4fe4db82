#include "LocalServer/RequestQueue.h"

#include <utility>

namespace Korrin::LocalServer {

ServiceAnswer RequestQueue::Ask(const ServiceRequest& request) {
    Work work([&request](const auto& handler) { return handler(request); });
    std::future<ServiceAnswer> answer = work.get_future();
    {
        const std::scoped_lock hold(m_lock);
        if (m_isClosed) return {.status = 503};
        m_waiting.push_back(std::move(work));
    }
    try {
        return answer.get();
    } catch (const std::future_error&) {
        return {.status = 503};
    }
}

void RequestQueue::AnswerAll(const std::function<ServiceAnswer(const ServiceRequest&)>& handler) {
    std::unique_lock hold(m_lock);
    while (!m_waiting.empty()) {
        Work next = std::move(m_waiting.front());
        m_waiting.pop_front();
        hold.unlock();
        next(handler);
        hold.lock();
    }
}

void RequestQueue::Close() {
    const std::scoped_lock hold(m_lock);
    m_isClosed = true;
    m_waiting.clear();
}

}  // namespace Korrin::LocalServer

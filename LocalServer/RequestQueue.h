// Brings the requests of an HTTP service, which come on its threads, to the one thread that can answer them.
//
//     service.Handle([&](const ServiceRequest& request) { return queue.Ask(request); });
//     ...
//     queue.AnswerAll([&](const ServiceRequest& request) { return Login(request); });   // in each update
#pragma once
#include <deque>
#include <functional>
#include <future>
#include <mutex>

#include "LocalServer/LoginService.h"

namespace Korrin::LocalServer {

class RequestQueue {
public:
    // Any thread but the one that answers: it waits for the answer. Once the queue is closed, that is a 503.
    ServiceAnswer Ask(const ServiceRequest& request);

    // What the handler throws is a 500.
    void AnswerAll(const std::function<ServiceAnswer(const ServiceRequest&)>& handler);
    // Before the service ends, which waits for its threads.
    void Close();

private:
    using Work = std::packaged_task<ServiceAnswer(const std::function<ServiceAnswer(const ServiceRequest&)>&)>;

    std::mutex m_lock;  // guards both
    std::deque<Work> m_waiting;
    bool m_isClosed = false;
};

}  // namespace Korrin::LocalServer

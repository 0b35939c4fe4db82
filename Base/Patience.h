// For what may never end: a server may send a byte now and then for ever.
#pragma once
#include <chrono>
#include <functional>
#include <stop_token>
#include <utility>

#include "Base/MainLoop.h"

namespace Korrin {

// Its token is stopped with `stop`, or else when the time is up. Time in which the thread's loop isn't pumped doesn't
// count, as in the background: what has come meanwhile is heard first.
class Patience {
public:
    Patience(std::stop_token stop, std::chrono::seconds span)
        : m_onStop(std::move(stop), [this] { m_source.request_stop(); }), m_left(span) {
        Wait();
    }
    Patience(const Patience&) = delete;

    std::stop_token Token() const { return m_source.get_token(); }

private:
    void Wait() {
        static constexpr std::chrono::seconds tick(1);
        m_timer = MainLoop::Current()->CallAfter(tick, [this] {
            m_left -= tick;
            if (m_left.count() > 0)
                Wait();
            else
                m_source.request_stop();
        });
    }

    std::stop_source m_source;
    std::stop_callback<std::function<void()>> m_onStop;
    std::chrono::seconds m_left;
    MainLoop::Timer m_timer;
};

}  // namespace Korrin

// For what may never end: a server may send a byte now and then for ever.
#pragma once
#include <chrono>
#include <functional>
#include <stop_token>
#include <utility>

#include "Base/MainLoop.h"

namespace Korrin::Client {

// Its token is stopped with the login to which the work belongs, or else when the time is up.
class Patience {
public:
    Patience(std::stop_token login, std::chrono::minutes span)
        : m_onLeaving(std::move(login), [this] { m_source.request_stop(); }),
          m_timer(MainLoop::Current()->CallAfter(span, [this] { m_source.request_stop(); })) {}
    Patience(const Patience&) = delete;

    std::stop_token Token() const { return m_source.get_token(); }

private:
    std::stop_source m_source;
    std::stop_callback<std::function<void()>> m_onLeaving;
    MainLoop::Timer m_timer;
};

}  // namespace Korrin::Client

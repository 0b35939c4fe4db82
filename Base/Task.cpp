#include "Base/Task.h"

namespace Korrin {

namespace Detail {

bool OutcomeBase::Fail(std::exception_ptr error) {
    return Finish([&] { m_error = std::move(error); });
}

void OutcomeBase::CancelUnlessDone() {
    if (!Done()) Fail(std::make_exception_ptr(Cancelled()));
}

bool OutcomeBase::AddWaiter(std::coroutine_handle<> waiter) {
    std::scoped_lock hold(m_lock);
    if (Done()) return false;
    m_waiters.push_back({MainLoop::Current(), waiter});
    return true;
}

void OutcomeBase::RaiseUnlessSucceeded() const {
    if (!Done()) throw InvalidOperation("The task has not ended yet");
    if (m_error) std::rethrow_exception(m_error);
}

}  // namespace Detail

void ThrowIfStopped(const std::stop_token& stop) {
    if (stop.stop_requested()) throw Cancelled();
}

Task<> Delay(std::chrono::microseconds span, std::stop_token stop) {
    TaskSource<> source;
    const auto passed = source.Get();
    const auto timer = MainLoop::Current()->CallAfter(span, [source = std::move(source)] { source.Set(); });
    const auto passedOrStopped = UntilStopped(passed, std::move(stop));
    co_await passedOrStopped;
}

}  // namespace Korrin

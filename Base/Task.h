// Everything asynchronous is a Task: a coroutine that starts at once, may be awaited by many, and keeps its outcome.
//
//     Task<Reply> Ask(Connection& connection, std::stop_token stop) {
//         auto answer = connection.Send({.id = 7}, stop);
//         const Reply reply = co_await answer;
//         ThrowIfStopped(stop);
//         ...
//     }
//
// Await a name, in a statement of its own: `co_await answer`, not `co_await connection.Send({.id = 7}, stop)` and not
// `Use({a}, co_await answer)`. Where a braced struct or a lambda that captures by value stands anywhere in a statement
// with `co_await`, g++ 12 destroys it twice, and memory is corrupted without a warning.
//
// A coroutine outlives the call that started it. Take its parameters by value, or make sure that what they refer to
// stays; never write a lambda with captures that is itself a coroutine.
//
// Whoever awaits a task goes on in the MainLoop of the thread on which it waits, whichever thread completes the task.
// So the objects of one thread are touched by that thread alone, and a worker thread completes a TaskSource or posts to
// a loop.
#pragma once
#include <atomic>
#include <chrono>
#include <coroutine>
#include <exception>
#include <memory>
#include <mutex>
#include <optional>
#include <stop_token>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "Base/Errors.h"
#include "Base/MainLoop.h"

namespace Korrin {

namespace Detail {

// How a task ended, and who waits for that. Any thread.
class OutcomeBase {
public:
    OutcomeBase() = default;
    OutcomeBase(const OutcomeBase&) = delete;
    OutcomeBase& operator=(const OutcomeBase&) = delete;

    bool Done() const { return m_done.load(std::memory_order_acquire); }
    bool Fail(std::exception_ptr error);
    void CancelUnlessDone();
    // False when the task has ended meanwhile: there is nothing to wait for.
    bool AddWaiter(std::coroutine_handle<> waiter);
    // Raises the failure that the task ended with, or InvalidOperation while it runs.
    void RaiseUnlessSucceeded() const;

protected:
    // The first outcome wins. `store` runs under the lock.
    template <class Store>
    bool Finish(Store store) {
        std::vector<Waiter> waiters;
        {
            std::scoped_lock hold(m_lock);
            if (Done()) return false;
            store();
            m_done.store(true, std::memory_order_release);
            waiters.swap(m_waiters);
        }
        for (const Waiter& waiter : waiters) waiter.loop->Resume(waiter.coroutine);
        return true;
    }

private:
    struct Waiter {
        std::shared_ptr<MainLoop> loop;
        std::coroutine_handle<> coroutine;
    };
    std::mutex m_lock;
    std::atomic<bool> m_done = false;
    std::exception_ptr m_error;
    std::vector<Waiter> m_waiters;
};

struct Nothing {};

template <class T>
class Outcome : public OutcomeBase {
public:
    using Value = std::conditional_t<std::is_void_v<T>, Nothing, T>;
    bool Succeed(Value value) {
        return Finish([&] { m_value.emplace(std::move(value)); });
    }
    const Value& Get() const {
        RaiseUnlessSucceeded();
        return *m_value;
    }

private:
    std::optional<Value> m_value;
};

// A coroutine that is destroyed while it waits ends as cancelled.
template <class T>
struct PromiseBase {
    std::shared_ptr<Outcome<T>> outcome = std::make_shared<Outcome<T>>();
    ~PromiseBase() { outcome->CancelUnlessDone(); }
};
template <class T>
struct Promise : PromiseBase<T> {
    template <class Value>
    void return_value(Value&& value) {
        this->outcome->Succeed(std::forward<Value>(value));
    }
};
template <>
struct Promise<void> : PromiseBase<void> {
    void return_void() { outcome->Succeed({}); }
};

}  // namespace Detail

// A handle on the work: copies stand for the same task, and the work goes on when the last of them is gone. T can be
// copied; give a large result as a shared pointer.
template <class T = void>
class [[nodiscard]] Task {
public:
    struct promise_type : Detail::Promise<T> {
        Task get_return_object() { return Task(this->outcome); }
        std::suspend_never initial_suspend() noexcept { return {}; }
        std::suspend_never final_suspend() noexcept { return {}; }
        void unhandled_exception() { this->outcome->Fail(std::current_exception()); }
    };
    explicit Task(std::shared_ptr<Detail::Outcome<T>> outcome) : m_outcome(std::move(outcome)) {}

    bool Done() const { return m_outcome->Done(); }
    // The value, or the failure raised again; InvalidOperation while the task runs.
    T Result() const {
        const auto& value = m_outcome->Get();
        if constexpr (!std::is_void_v<T>) return value;
    }

    bool await_ready() const { return Done(); }
    bool await_suspend(std::coroutine_handle<> waiter) const { return m_outcome->AddWaiter(waiter); }
    T await_resume() const { return Result(); }

private:
    template <class U>
    friend Task<U> UntilStopped(Task<U> task, std::stop_token stop);
    std::shared_ptr<Detail::Outcome<T>> m_outcome;
};

// Completes a task from outside, on any thread. The first outcome wins, and the others answer false.
//
// Move it to whoever will answer: when its last copy goes without an outcome, the task ends as cancelled, so that
// nobody waits for ever. A coroutine that keeps the source of what it awaits would defeat that.
template <class T = void>
class TaskSource {
public:
    using Value = typename Detail::Outcome<T>::Value;

    Task<T> Get() const { return Task<T>(m_guard->outcome); }
    bool Set(Value value = {}) const { return m_guard->outcome->Succeed(std::move(value)); }
    bool Fail(std::exception_ptr error) const { return m_guard->outcome->Fail(std::move(error)); }

private:
    struct Guard {
        std::shared_ptr<Detail::Outcome<T>> outcome = std::make_shared<Detail::Outcome<T>>();
        ~Guard() { outcome->CancelUnlessDone(); }
    };
    std::shared_ptr<Guard> m_guard = std::make_shared<Guard>();
};

// ---- cancelling ----
// Raises Cancelled. Ask after every wait: the world may have changed.
void ThrowIfStopped(const std::stop_token& stop);

// Ends as the task does, or as cancelled as soon as a stop is requested. The task itself goes on unheard.
template <class T>
Task<T> UntilStopped(Task<T> task, std::stop_token stop);

// Ends when this span has passed on Clock::Current(), or as cancelled as soon as a stop is requested.
Task<> Delay(std::chrono::microseconds span, std::stop_token stop = {});

// ---- the ends of a chain ----
// For work that nobody waits for: its failure is logged. Being cancelled is no failure. `what` names the work in the
// log.
template <class T>
void Detach(Task<T> task, std::string what);

// Pumps this thread's loop until the task is done and gives its result. For tests and programs, never for a frame.
// Raises Failure when that takes longer than `patience`, which is real time whatever the clock.
template <class T>
T PumpUntilDone(Task<T> task, std::chrono::milliseconds patience = std::chrono::seconds(30)) {
    if (!MainLoop::Current()->PumpUntil([&] { return task.Done(); }, patience))
        throw Failure("The task did not end in time");
    return task.Result();
}

// ---- bodies ----
namespace Detail {

template <class T>
Task<> Forward(Task<T> task, TaskSource<T> to) {
    try {
        if constexpr (std::is_void_v<T>) {
            co_await task;
            to.Set();
        } else {
            to.Set(co_await task);
        }
    } catch (...) {
        to.Fail(std::current_exception());
    }
}

template <class T>
Task<> LogFailure(Task<T> task, std::string what) {
    try {
        co_await task;
    } catch (const Cancelled&) {
    } catch (...) {
        LogEscaped(what, std::current_exception());
    }
}

}  // namespace Detail

template <class T>
Task<T> UntilStopped(Task<T> task, std::stop_token stop) {
    TaskSource<T> source;
    const Task<T> first = source.Get();
    auto forwarding = Detail::Forward(std::move(task), std::move(source));
    const auto cancel = [outcome = first.m_outcome] { outcome->CancelUnlessDone(); };
    const std::stop_callback<decltype(cancel)> onStop(std::move(stop), cancel);
    co_return co_await first;
}

template <class T>
void Detach(Task<T> task, std::string what) {
    [[maybe_unused]] const auto logging = Detail::LogFailure(std::move(task), std::move(what));
}

}  // namespace Korrin

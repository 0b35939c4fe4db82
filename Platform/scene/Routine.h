// Work that a component spreads over several frames:
//
//     Routine Bar::Grow(float to) {
//         while (m_width < to) {
//             SetWidth(m_width + 10);
//             co_await NextFrame();
//         }
//         co_await Seconds(0.5f);
//         Hide();
//     }
//     StartRoutine(Grow(300));
//
// It is a coroutine: give it arguments by value, and never make one of a lambda that captures.
#pragma once
#include <coroutine>
#include <cstdint>
#include <exception>
#include <utility>

namespace Korrin::Platform {

using RoutineId = std::uint64_t;  // 0 = none: it has ended within its first step

struct Wait {
    enum class Until { NextFrame, EndOfFrame, Time } until;
    float seconds = 0;

    bool await_ready() const noexcept { return false; }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> routine) const noexcept {
        routine.promise().wait = *this;
    }
    void await_resume() const noexcept {}
};
inline Wait NextFrame() { return {Wait::Until::NextFrame}; }    // goes on after the frame steps
inline Wait EndOfFrame() { return {Wait::Until::EndOfFrame}; }  // goes on after drawing
// Goes on in the first frame in which as much scaled time has passed, the next one at the earliest.
inline Wait Seconds(float seconds) { return {Wait::Until::Time, seconds}; }

// A routine that has not begun. Whoever starts it owns it; one that nobody starts does nothing.
class [[nodiscard]] Routine {
public:
    struct promise_type {
        Wait wait{Wait::Until::NextFrame};
        std::exception_ptr failure;

        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { failure = std::current_exception(); }
    };

    Routine(Routine&& other) noexcept : m_handle(std::exchange(other.m_handle, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(m_handle, other.m_handle);
        return *this;
    }
    ~Routine() {
        if (m_handle) m_handle.destroy();
    }

    // Runs up to the next wait; raises what the routine throws. Answers the wait, or null at the end.
    const Wait* Step() {
        m_handle.resume();
        if (m_handle.promise().failure) std::rethrow_exception(m_handle.promise().failure);
        return m_handle.done() ? nullptr : &m_handle.promise().wait;
    }

private:
    explicit Routine(std::coroutine_handle<promise_type> handle) : m_handle(handle) {}
    std::coroutine_handle<promise_type> m_handle;
};

}  // namespace Korrin::Platform

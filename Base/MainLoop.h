// The queue of work of one thread. Whoever waits for a task (Base/Task.h) goes on here; other threads reach a thread's
// objects only by posting to its loop.
//
// Each thread that asks has its own loop and pumps it: the application once a frame, a server in its update. Work that
// fails is logged, and the rest goes on. When a thread ends, what its loop still holds is dropped, and so is all that
// is posted to it later.
#pragma once
#include <chrono>
#include <condition_variable>
#include <coroutine>
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <thread>
#include <utility>

namespace Korrin {

class MainLoop : public std::enable_shared_from_this<MainLoop> {
public:
    // The loop of the calling thread. Keep the pointer to post from elsewhere.
    static const std::shared_ptr<MainLoop>& Current();

    // ---- any thread ----
    // The work runs in the next Pump(), in the order of posting.
    void Post(std::function<void()> work);
    // Goes on with a coroutine that waits on the loop's thread: in the order of posting, but ahead of all posted work
    // when it is that very thread that calls. So a chain of tasks ends within one Pump().
    void Resume(std::coroutine_handle<> waiter);

    // ---- the loop's own thread ----
    // Runs the timers that are due, what was posted before the call, and every coroutine that can go on because of
    // them. Answers whether there was anything. Work may pump again.
    bool Pump();
    // Pumps until the condition holds; false when it still does not after `patience`, which is real time whatever the
    // clock. For tests and programs: a frame must never wait.
    bool PumpUntil(const std::function<bool()>& condition,
                   std::chrono::milliseconds patience = std::chrono::seconds(30));

    // Pumping runs the work once this span has passed on Clock::Current(), unless the timer has gone before.
    using Timer = std::shared_ptr<void>;
    [[nodiscard]] Timer CallAfter(std::chrono::microseconds span, std::function<void()> work);

    MainLoop(const MainLoop&) = delete;
    MainLoop& operator=(const MainLoop&) = delete;

private:
    struct Owner;
    struct Job {  // one of the two
        std::function<void()> work;
        std::coroutine_handle<> waiter;
    };
    using TimerKey = std::pair<std::chrono::microseconds, std::uint64_t>;  // when due, and its number

    MainLoop() = default;
    void Add(Job job);
    bool RunDueTimers();
    bool RunNext(std::uint64_t end);
    void Close();

    const std::thread::id m_thread = std::this_thread::get_id();
    std::deque<std::coroutine_handle<>> m_ready;  // those that this very thread resumes
    std::map<TimerKey, std::function<void()>> m_timers;
    std::uint64_t m_timerCount = 0;

    std::mutex m_lock;  // guards what follows
    std::condition_variable m_added;
    std::deque<Job> m_jobs;
    std::uint64_t m_addedCount = 0;
    bool m_closed = false;  // set by the loop's own thread, which may read it without the lock
};

}  // namespace Korrin

#include "Base/MainLoop.h"

#include <vector>

#include "Base/Clock.h"
#include "Base/Errors.h"

namespace Korrin {

// Closes the loop when its thread ends, whoever still holds it.
struct MainLoop::Owner {
    std::shared_ptr<MainLoop> loop{new MainLoop};
    ~Owner() { loop->Close(); }
};

const std::shared_ptr<MainLoop>& MainLoop::Current() {
    thread_local const Owner owner;
    return owner.loop;
}

void MainLoop::Post(std::function<void()> work) { Add({std::move(work), nullptr}); }

void MainLoop::Resume(std::coroutine_handle<> waiter) {
    if (std::this_thread::get_id() != m_thread)
        Add({nullptr, waiter});
    else if (m_closed)
        waiter.destroy();
    else
        m_ready.push_back(waiter);
}

// A coroutine whose thread has ended is left as it is: no other thread may touch what it holds.
void MainLoop::Add(Job job) {
    {
        std::scoped_lock hold(m_lock);
        if (m_closed) return;
        m_jobs.push_back(std::move(job));
        ++m_addedCount;
    }
    m_added.notify_one();
}

bool MainLoop::Pump() {
    std::uint64_t end = 0;
    {
        std::scoped_lock hold(m_lock);
        end = m_addedCount;
    }
    bool worked = RunDueTimers();
    while (RunNext(end)) worked = true;
    return worked;
}

bool MainLoop::PumpUntil(const std::function<bool()>& condition, std::chrono::milliseconds patience) {
    const auto end = std::chrono::steady_clock::now() + patience;
    while (!condition()) {
        if (std::chrono::steady_clock::now() >= end) return false;
        if (Pump()) continue;
        // Not longer: timers and the condition may depend on more than posted work.
        std::unique_lock hold(m_lock);
        m_added.wait_for(hold, std::chrono::milliseconds(1), [this] { return !m_jobs.empty(); });
    }
    return true;
}

MainLoop::Timer MainLoop::CallAfter(std::chrono::microseconds span, std::function<void()> work) {
    const TimerKey key(Clock::Current().BootTime() + span, m_timerCount++);
    m_timers.emplace(key, std::move(work));
    return Timer(this, [key, loop = weak_from_this()](void*) {
        if (const auto held = loop.lock()) held->m_timers.extract(key);
    });
}

bool MainLoop::RunDueTimers() {
    const auto now = Clock::Current().BootTime();
    std::vector<TimerKey> due;
    for (auto timer = m_timers.begin(); timer != m_timers.end() && timer->first.first <= now; ++timer)
        due.push_back(timer->first);
    // One may end another.
    for (const TimerKey& key : due)
        if (const auto timer = m_timers.extract(key)) Guarded("Timer", timer.mapped());
    return !due.empty();
}

// Runs a coroutine that is ready, else the next of the jobs added before the one with the number `end`.
bool MainLoop::RunNext(std::uint64_t end) {
    Job job;
    if (!m_ready.empty()) {
        job.waiter = m_ready.front();
        m_ready.pop_front();
    } else {
        std::scoped_lock hold(m_lock);
        const std::uint64_t next = m_addedCount - m_jobs.size();
        if (next >= end) return false;
        job = std::move(m_jobs.front());
        m_jobs.pop_front();
    }
    Guarded("MainLoop", [&job] { job.waiter ? job.waiter.resume() : job.work(); });
    return true;
}

void MainLoop::Close() {
    std::deque<Job> jobs;
    {
        std::scoped_lock hold(m_lock);
        m_closed = true;
        jobs.swap(m_jobs);
    }
    // What these hold may end further tasks, whose waiters then go at once: see Resume().
    for (const Job& job : jobs)
        if (job.waiter) job.waiter.destroy();
    for (const auto waiter : std::exchange(m_ready, {})) waiter.destroy();
    std::exchange(m_timers, {}).clear();
}

}  // namespace Korrin

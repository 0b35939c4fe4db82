#include "Platform/scene/Routines.h"

#include "Base/Errors.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Object.h"

namespace Korrin::Platform {

RoutineId Routines::Start(Component& owner, Routine routine) {
    auto& running = *m_running.emplace_back(
        std::make_unique<Running>(Running{++m_lastId, &owner, std::move(routine), {}, m_time.Frame(), 0}));
    const RoutineId id = running.id;
    Step(running);
    return running.stopped ? 0 : id;
}

void Routines::Step(Running& running) {
    running.stepping = true;
    const Wait* wait = nullptr;
    Guarded([&] { return running.owner->Owner().Path() + " routine"; }, [&] { wait = running.routine.Step(); });
    running.stepping = false;
    if (!wait) running.stopped = true;
    if (running.stopped) return;
    running.wait = *wait;
    running.frame = m_time.Frame();
    running.due = m_time.PreciseNow() + wait->seconds;
}

// Those that begin to wait now wait for a later frame, and so do those that are started meanwhile.
template <class Due>
void Routines::StepAll(Due due) {
    const std::size_t count = m_running.size();
    for (std::size_t i = 0; i < count; ++i) {
        Running& running = *m_running[i];  // its place in memory stays when the list grows
        if (!running.stopped && running.owner->IsAlive() && due(running)) Step(running);
    }
    std::erase_if(m_running, [](const auto& running) { return running->stopped && !running->stepping; });
}

void Routines::GoOn() {
    StepAll([this](const Running& running) {
        if (running.frame == m_time.Frame()) return false;
        if (running.wait.until == Wait::Until::Time) return m_time.PreciseNow() >= running.due;
        return running.wait.until == Wait::Until::NextFrame;
    });
}

void Routines::GoOnAfterFrame() {
    StepAll([](const Running& running) { return running.wait.until == Wait::Until::EndOfFrame; });
}

// The coroutine itself goes later: it may be what is running at this moment.
void Routines::Stop(RoutineId id) {
    for (const auto& running : m_running)
        if (running->id == id) running->stopped = true;
}

void Routines::StopAll(const Component& owner) {
    for (const auto& running : m_running)
        if (running->owner == &owner) running->stopped = true;
}

}  // namespace Korrin::Platform

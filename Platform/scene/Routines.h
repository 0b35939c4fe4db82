// Runs the routines of a stage. Components reach it through StartRoutine.
#pragma once
#include <memory>
#include <vector>

#include "Platform/scene/Ref.h"
#include "Platform/scene/Routine.h"

namespace Korrin::Platform {

class Component;
class FrameTime;

class Routines {
public:
    explicit Routines(const FrameTime& time) : m_time(time) {}

    RoutineId Start(Component& owner, Routine routine);
    void Stop(RoutineId id);
    void StopAll(const Component& owner);

    void GoOn();            // those that waited for a frame or for time
    void GoOnAfterFrame();  // those that waited for the frame's end

private:
    struct Running {
        RoutineId id;
        Component* owner;
        Routine routine;
        Wait wait;
        std::int64_t frame;  // in which it began to wait
        double due;          // on the scene's clock
        bool stepping = false;
        bool stopped = false;
    };
    void Step(Running& running);
    template <class Due>
    void StepAll(Due due);

    const FrameTime& m_time;
    std::vector<std::unique_ptr<Running>> m_running;  // grows while they are stepped
    RoutineId m_lastId = 0;
};

}  // namespace Korrin::Platform

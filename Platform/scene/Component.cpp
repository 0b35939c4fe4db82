#include "Platform/scene/Component.h"

#include "Base/Log.h"
#include "Platform/scene/Lifecycle.h"
#include "Platform/scene/Routines.h"
#include "Platform/scene/Stage.h"

namespace Korrin::Platform {

void Component::SetEnabled(bool enabled) {
    if (m_enabled == enabled) return;
    m_enabled = enabled;
    if (m_owner) Lifecycle::Current().EnabledChanged(*this);
}

void Component::Destroy() { Lifecycle::Current().Destroy(*this); }

RoutineId Component::StartRoutine(Routine routine) {
    if (!IsAlive() || !m_enabled || !m_owner->IsActiveInHierarchy()) {
        Log(LogLevel::Error, "{object}: a routine needs an enabled component on an active object", m_owner->Path());
        return 0;
    }
    m_hasRoutines = true;
    return Stage::Current().RoutineRunner().Start(*this, std::move(routine));
}

void Component::StopRoutine(RoutineId id) { Stage::Current().RoutineRunner().Stop(id); }

void Component::StopAllRoutines() {
    if (std::exchange(m_hasRoutines, false)) Stage::Current().RoutineRunner().StopAll(*this);
}

}  // namespace Korrin::Platform

/*
 * Makes a body bob while its figure has a direction. SetFloat only stores that direction; OnFrame
 * computes the height afresh from the stage's time and the phase drawn in OnEnable, so nothing
 * adds up over frames.
 */
#include "Platform/scene/world/Animator.h"

#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/templates/TemplateFaults.h"
#include "Platform/scene/values/Random.h"

namespace Korrin::Platform {

void Animator::Describe(Description<Animator>& is) {
    is.Field("body", &Animator::m_body);
    is.Field("height", &Animator::m_height);
    is.Field("stepTime", &Animator::m_stepTime);
}

void Animator::SetFloat(std::string_view name, float value) {
    if (name == "Horizontal")
        m_direction.x = value;
    else if (name == "Vertical")
        m_direction.y = value;
    else
        ReportTemplateFault("Animator", Owner().Path(), name, "is no value of an animator");
}

void Animator::OnEnable() { m_phase = Random::Between(0, 1); }

void Animator::OnFrame() {
    // Written as a negation so that a NaN is refused along with 0, before the division.
    if (!m_body || !(m_stepTime > 0)) return;
    // Counts steps. The sine's absolute value is 0 at whole steps and 1 halfway: with 0.4 seconds
    // a step, the top comes after 0.2.
    const float step = Stage::Current().Time().Now() / m_stepTime + m_phase;
    const bool marches = m_direction != Vector2();
    m_body->SetLocalPosition({0, marches ? m_height * std::abs(std::sin(step * std::numbers::pi_v<float>)) : 0, 0});
}

}  // namespace Korrin::Platform

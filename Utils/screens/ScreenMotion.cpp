#include "Utils/screens/ScreenMotion.h"

#include <utility>

#include "Platform/scene/Animations.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/templates/Resources.h"

namespace Brellow::Utils {

using Korrin::Platform::Ease;
using Korrin::Platform::Stage;

namespace {
float Measure(std::string_view name) { return Korrin::Platform::Resources::FindMeasure(name).value_or(0); }
}  // namespace

void ScreenMotion::Describe(Description<ScreenMotion>& is) { is.Field("m_box", &ScreenMotion::m_box); }

void ScreenMotion::OnEnable() {
    auto& tweens = Stage::Current().Tweens();
    const float time = Measure("motion.in");
    if (m_group) {
        m_group->SetTakesTouches(true);
        m_group->SetAlpha(0);
        tweens.Fade(*m_group, 1, time).Unscaled().Eased(Ease::OutCubic);
    }
    if (m_box) tweens.Scale(*m_box, {1, 1, 1}, time).From(0.92f).Unscaled().Eased(Ease::OutCubic);
}

void ScreenMotion::OnDisable() {
    // When something above it was switched off on the way, it must not be back with that.
    if (std::exchange(m_isLeaving, false)) Owner().SetActive(false);
    Stage::Current().Tweens().CancelAll(Owner());
    if (m_box) Stage::Current().Tweens().CancelAll(*m_box);
}

void ScreenMotion::Leave() {
    if (!m_group) return Owner().SetActive(false);
    m_isLeaving = true;
    m_group->SetTakesTouches(false);
    Object& screen = Owner();
    Stage::Current().Tweens().CancelAll(screen);
    Stage::Current().Tweens().Fade(*m_group, 0, Measure("motion.out")).Unscaled().Then([&screen] {
        screen.SetActive(false);
    });
}

}  // namespace Brellow::Utils

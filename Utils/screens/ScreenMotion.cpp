#include "Utils/screens/ScreenMotion.h"

#include <algorithm>
#include <utility>

#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/templates/Resources.h"
#include "Platform/scene/values/Ease.h"
#include "Utils/screens/BLWScreen.h"

namespace Brellow::Utils {

namespace {

constexpr float SmallestBox = 0.92f;

// Which part of the time with this name has passed.
float PartOf(std::string_view measure, float seconds) {
    const float time = Korrin::Platform::Resources::FindMeasure(measure).value_or(0);
    return time > 0 ? std::min(seconds / time, 1.0f) : 1;
}

}  // namespace

void ScreenMotion::Describe(Description<ScreenMotion>& is) { is.Field("m_box", &ScreenMotion::m_box); }

void ScreenMotion::OnEnable() {
    if (m_group) m_group->SetTakesTouches(true);
    const auto* const screen = Owner().Find<BLWScreen>();
    const bool isPage = screen && screen->FullScreen();
    m_phase = isPage ? Phase::Rests : Phase::Comes;
    m_seconds = 0;
    Show(isPage ? 1 : 0);
}

void ScreenMotion::OnDisable() {
    // When something above it was switched off on the way, it must not be back with that.
    if (std::exchange(m_phase, Phase::Rests) == Phase::Goes) Owner().SetActive(false);
}

void ScreenMotion::Leave() {
    if (!m_group) return Owner().SetActive(false);
    m_phase = Phase::Goes;
    m_seconds = 0;
    m_alphaAtStart = m_group->Alpha();
    m_group->SetTakesTouches(false);
}

void ScreenMotion::OnFrame() {
    if (m_phase == Phase::Rests) return;
    m_seconds += Korrin::Platform::Stage::Current().Time().UnscaledDelta();
    if (m_phase == Phase::Goes) {
        const float part = PartOf("motion.out", m_seconds);
        m_group->SetAlpha(m_alphaAtStart * (1 - part));
        if (part >= 1) Owner().SetActive(false);
        return;
    }
    const float part = PartOf("motion.in", m_seconds);
    Show(Korrin::Platform::Eased(Korrin::Platform::Ease::OutCubic, part));
    if (part >= 1) m_phase = Phase::Rests;
}

void ScreenMotion::Show(float part) {
    if (m_group) m_group->SetAlpha(part);
    const float scale = SmallestBox + (1 - SmallestBox) * part;
    if (m_box) m_box->SetLocalScale({scale, scale, 1});
}

}  // namespace Brellow::Utils

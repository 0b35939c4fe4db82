#include "Client/screens/TouchListener.h"

#include <algorithm>

#include "Client/core/Core.h"
#include "Engine/Core/config/Config.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Stage.h"
#include "Platform/services/Services.h"

namespace Korrin::Client {

using Platform::PointerEvent;
using Platform::Touch;

namespace {

Platform::Input& Inputs() { return Platform::Stage::Current().Inputs(); }
float Now() { return Platform::Stage::Current().Time().FixedNow(); }

// As a part of the screen's width.
float Distance(Vector2 one, Vector2 other) {
    return (one - other).Length() / Platform::Stage::Current().ScreenSize().x;
}

bool IsDebugPanelOpen() {
    const auto& panel = Platform::Services::Current().debugPanel;
    return panel && panel->IsOpen();
}

}  // namespace

std::vector<Touch> TouchListener::Fingers() const {
    std::vector<Touch> fingers;
    for (const Touch& touch : Inputs().Touches())
        if (!touch.ended && std::ranges::find(m_fingers, touch.finger) != m_fingers.end()) fingers.push_back(touch);
    return fingers;
}

std::vector<Touch> TouchListener::FingersOn(ScreenID view) const {
    if (BLWScreenManager::TopmostID() != view || IsDebugPanelOpen()) return {};
    std::vector<Touch> fingers = Fingers();
    if (fingers.size() > 2) fingers.clear();
    return fingers;
}

void TouchListener::OnPointerDown(const PointerEvent& pointer) {
    m_mayTap = m_fingers.empty();
    m_downTime = Now();
    m_fingers.push_back(pointer.finger);
    Pressed(pointer.position);
}

bool TouchListener::IsTap(const PointerEvent& pointer) const {
    const Touch* const touch = Inputs().Find(pointer.finger);
    const auto& consts = Core::Config().Consts;
    return m_mayTap && !(touch && touch->cancelled) && Now() - m_downTime < consts.MaxTimeToTap &&
           Distance(pointer.beganAt, pointer.position) < consts.MaxDistanceForTap;
}

void TouchListener::OnPointerUp(const PointerEvent& pointer) {
    if (std::erase(m_fingers, pointer.finger) == 0 || !IsTap(pointer)) return;
    const auto& consts = Core::Config().Consts;
    const bool isSecond = Now() - m_tapTime < consts.MaxTimeToDoubleTap &&
                          Distance(pointer.beganAt, m_tapPosition) < consts.MaxDistanceForTaps;
    m_tapTime = isSecond ? Never : Now();
    m_tapPosition = pointer.position;
    isSecond ? DoubleTapped(pointer.position) : Tapped(pointer.position);
}

void TouchListener::OnDisable() {
    m_fingers.clear();
    m_mayTap = false;
    m_tapTime = Never;
}

}  // namespace Korrin::Client

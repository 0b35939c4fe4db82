/*
 * Sorts the fingers that go down on the surface into holds, taps and double taps. OnPointerDown
 * records a finger and whether it may still become a tap, and OnPointerUp forgets it and judges it
 * by time, distance and cancellation. Held compares the same list of fingers with the live
 * touches.
 */
#include "Client/screens/TouchListener.h"

#include <algorithm>

#include "Client/core/Core.h"
#include "Engine/Core/config/Config.h"
#include "Platform/input/Input.h"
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
    // Makes the limits independent of the resolution: 20 pixels on a screen 1000 wide are 0.02.
    return (one - other).Length() / Platform::Stage::Current().ScreenSize().x;
}

bool IsDebugPanelOpen() {
    const auto& panel = Platform::Services::Current().debugPanel;
    return panel && panel->IsOpen();
}

}  // namespace

Grip TouchListener::Held() const {
    std::vector<const Touch*> held;
    for (const Touch& touch : Inputs().Touches())
        if (!touch.ended && std::ranges::find(m_fingers, touch.finger) != m_fingers.end()) held.push_back(&touch);
    if (held.size() > 2 || IsDebugPanelOpen()) return {};
    Grip grip;
    for (const Touch* touch : held) {
        grip.fingers.push_back(touch->finger);
        // Sums up to the middle: fingers at x 100 and 300 add 50 and 150, which gives 200.
        grip.at += touch->position / static_cast<float>(held.size());
    }
    if (held.size() == 2) grip.gap = std::max((held[0]->position - held[1]->position).Length(), 1.0f);
    return grip;
}

void TouchListener::OnPointerDown(const PointerEvent& pointer) {
    constexpr float doubleTap = 0.3f;  // its second half was meant for the popup that has just gone
    // Asked before the finger joins the list. A second finger sets this to false for both, so a
    // pinch never ends in a tap.
    m_mayTap = m_fingers.empty() && Now() - m_screenTime > doubleTap;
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

std::optional<Vector2> TouchListener::TapBefore(Vector2 press) const {
    const auto& consts = Core::Config().Consts;
    const bool isClose =
        Now() - m_tapTime < consts.MaxTimeToDoubleTap && Distance(press, m_tapPosition) < consts.MaxDistanceForTaps;
    return isClose ? std::optional(m_tapPosition) : std::nullopt;
}

void TouchListener::OnPointerUp(const PointerEvent& pointer) {
    // The finger leaves the list even if it was no tap. One that isn't listed, as after OnDisable,
    // is ignored.
    if (std::erase(m_fingers, pointer.finger) == 0 || !IsTap(pointer)) return;
    const bool isSecond = TapBefore(pointer.beganAt).has_value();
    // A double tap uses up the first one, so a quick third tap starts anew as a single.
    m_tapTime = isSecond ? Never : Now();
    m_tapPosition = pointer.position;
    isSecond ? DoubleTapped(pointer.position) : Tapped(pointer.position);
}

void TouchListener::OnEnable() {
    m_screens = BLWScreenManager::OnScreenChanged().Subscribe([this](const BLWScreen*) { m_screenTime = Now(); });
}

void TouchListener::OnDisable() {
    m_screens.End();
    m_fingers.clear();
    m_mayTap = false;
    m_tapTime = Never;
}

}  // namespace Korrin::Client

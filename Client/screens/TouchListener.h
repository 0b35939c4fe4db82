// The surface under a view's screens: it knows which fingers move the view, and which of them were taps.
//
// Put it beside a graphic that fills a canvas below all others. So a finger on a button, or on a popup, never gets
// here.
#pragma once
#include <optional>
#include <vector>

#include "Base/Event.h"
#include "Client/core/Names.h"
#include "Platform/input/PointerHandlers.h"

namespace Korrin::Client {

// What one finger or two hold: the place under the one, or between the two.
struct Grip {
    std::vector<int> fingers;  // in the order in which they went down
    Vector2 at;                // in pixels
    float gap = 1;             // between the two, at least one pixel
};

class TouchListener : public Component, public Platform::PointerPressHandler {
public:
    using Listed = TouchListener;

    // By the fingers that began here and are still down. Nothing for more than two, or below the developers' panel.
    Grip Held() const;
    bool IsPointerDown() const { return !m_fingers.empty(); }
    // Where the last tap was, if a press here and now follows it so closely that the two belong together.
    std::optional<Vector2> TapBefore(Vector2 press) const;

    void OnPointerDown(const Platform::PointerEvent& pointer) override;
    void OnPointerUp(const Platform::PointerEvent& pointer) override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    // In pixels.
    virtual void Pressed(Vector2) {}
    virtual void Tapped(Vector2 position) = 0;
    virtual void DoubleTapped(Vector2 position) { Tapped(position); }  // the second tap of two

private:
    bool IsTap(const Platform::PointerEvent& pointer) const;

    static constexpr float Never = -1e9f;
    std::vector<int> m_fingers;
    bool m_mayTap = false;     // one finger alone, on what was there before
    float m_downTime = Never;  // of the last one that came alone
    float m_tapTime = Never;   // of the tap before, while it may become a double tap
    Vector2 m_tapPosition;
    float m_screenTime = Never;  // when a screen came or went
    Subscription m_screens;
};

}  // namespace Korrin::Client

// A value that a finger sets along a line, from left to right: by a tap, or by moving along it.
#pragma once
#include <cmath>

#include "Platform/input/PointerHandlers.h"
#include "Platform/scene/canvas/UiEvent.h"

namespace Korrin::Platform {

class Slider : public Component, public PointerClickHandler, public DragHandler {
public:
    static void Describe(Description<Slider>& is);

    float Min() const { return m_min; }
    float Max() const { return m_max; }
    float Value() const { return m_value; }  // within the range; the nearest whole one when only these are allowed
    bool Interactable() const { return m_interactable; }

    // Each may change the value, and then raises OnValueChanged.
    void SetMin(float min);
    void SetMax(float max);
    void SetValue(float value) { Set(value, true); }
    void SetWholeNumbers(bool whole);
    void SetInteractable(bool interactable) { m_interactable = interactable; }

    UiEvent<float> OnValueChanged;

    void OnWake() override;
    void OnPointerClick(const PointerEvent& pointer) override { Follow(pointer); }
    bool TakesDrag(Vector2 way) const override { return m_interactable && std::abs(way.x) >= std::abs(way.y); }
    void OnDrag(const PointerEvent& pointer) override { Follow(pointer); }

protected:
    // The one way by which the value changes.
    void Set(float value, bool notify);

private:
    void Follow(const PointerEvent& pointer);
    void Show();

    float m_min = 0, m_max = 1, m_value = 0;
    bool m_wholeNumbers = false;
    bool m_interactable = true;
    Ref<UiRect> m_fill;    // covers its parent from the left edge to the value
    Ref<UiRect> m_handle;  // stands at the value within its parent
};

}  // namespace Korrin::Platform

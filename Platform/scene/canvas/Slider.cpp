/*
 * Turns a pointer's place on a line into a value within a range, and shows the value by moving
 * anchors. Taps and drags both go through Follow to Set, which rounds, limits and stores the
 * value, updates the picture and then tells the listeners. The setters of the range send the
 * present value through Set again, so that it fits the new limits.
 */
#include "Platform/scene/canvas/Slider.h"

#include <algorithm>
#include <cmath>

#include "Platform/scene/canvas/UiRect.h"

namespace Korrin::Platform {

void Slider::Describe(Description<Slider>& is) {
    is.Field("min", &Slider::m_min);
    is.Field("max", &Slider::m_max);
    is.Field("value", &Slider::m_value);
    is.Field("wholeNumbers", &Slider::m_wholeNumbers);
    is.Field("interactable", &Slider::m_interactable);
    is.Field("fill", &Slider::m_fill);
    is.Field("handle", &Slider::m_handle);
    is.Field("OnValueChanged", &Slider::OnValueChanged);
}

void Slider::OnWake() {
    Set(m_value, false);  // a template may have given any
    // Set returns early when the value is already valid, so the picture has to be brought up to
    // date here.
    Show();
}

void Slider::Set(float value, bool notify) {
    if (m_wholeNumbers) value = std::round(value);
    // A comparison with NaN is false and so gives the minimum. A maximum below the minimum gives
    // the minimum too.
    value = value > m_min ? std::min(value, std::max(m_min, m_max)) : m_min;  // also for what is no number
    if (value == m_value) return;
    // Stored before the event is raised: a listener that sets the same value again ends at the
    // check above instead of going round.
    m_value = value;
    Show();
    if (notify) OnValueChanged.Raise(value);
}

void Slider::SetMin(float min) {
    m_min = min;
    Set(m_value, true);
    // Even an unchanged value moves on the line: 5 stands at 0.5 between 0 and 10, but at 0.375
    // between 2 and 10.
    Show();
}

void Slider::SetMax(float max) {
    m_max = max;
    Set(m_value, true);
    Show();
}

void Slider::SetWholeNumbers(bool whole) {
    m_wholeNumbers = whole;
    Set(m_value, true);
}

void Slider::Show() {
    const float part = m_max > m_min ? (m_value - m_min) / (m_max - m_min) : 0;
    if (m_fill) m_fill->SetAnchorMax({part, m_fill->AnchorMax().y});
    if (m_handle) {
        m_handle->SetAnchorMin({part, m_handle->AnchorMin().y});
        m_handle->SetAnchorMax({part, m_handle->AnchorMax().y});
    }
}

void Slider::Follow(const PointerEvent& pointer) {
    // The handle's parent is the line on which it moves; it is shorter than the slider by the handle's width.
    const Object* const line = m_handle ? m_handle->Owner().Parent() : &Owner();
    if (!m_interactable || !line || !line->Rect() || line->Rect()->Width() <= 0) return;
    const Platform::Rect& own = line->Rect()->Own();
    // Local points count from the pivot, so the left edge is taken off first. On a line from -100
    // that is 200 wide, a touch at 50 gives 0.75, or 17.5 between 10 and 20.
    const float part = (line->Rect()->ScreenToLocal(pointer.position).x - own.x) / own.width;
    SetValue(m_min + std::clamp(part, 0.0f, 1.0f) * (m_max - m_min));
}

}  // namespace Korrin::Platform

/*
 * Moves a content rectangle behind a window, by finger or by position, and lets it glide on
 * afterwards. Everything is expressed as an offset from the upper left, which SetOffset clamps to
 * the room that Room works out and turns into an anchored position. Drag events move the content
 * at once and add up their way in m_moved. OnLateFrame turns that sum into a speed while a finger
 * holds on, and spends the speed once it has gone.
 */
#include "Platform/scene/canvas/ScrollArea.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/canvas/UiRect.h"

namespace Korrin::Platform {

namespace {
constexpr float SpeedLeftAfterOneSecond = 0.1f;
constexpr float SlowestGlide = 10;  // units a second: less is not seen
}  // namespace

void ScrollArea::Describe(Description<ScrollArea>& is) {
    is.Field("content", &ScrollArea::m_content);
    is.Field("leastHeight", &ScrollArea::m_leastHeight);
    is.Field("mostHeight", &ScrollArea::m_mostHeight);
    is.Field("horizontal", &ScrollArea::m_horizontal);
    is.Field("vertical", &ScrollArea::m_vertical);
    is.Field("moreAbove", &ScrollArea::m_moreAbove);
    is.Field("moreBelow", &ScrollArea::m_moreBelow);
}

Vector2 ScrollArea::Room() const {
    if (!m_content || !Owner().Rect()) return {};
    const Vector2 more = m_content->Own().Size() - Owner().Rect()->Own().Size();
    return {std::max(more.x, 0.0f), std::max(more.y, 0.0f)};
}

Vector2 ScrollArea::Offset() const {
    if (!m_content || !Owner().Rect()) return {};
    const Platform::Rect &content = m_content->Own(), &window = Owner().Rect()->Own();
    const Vector2 place = m_content->Owner().LocalPosition().XY();
    // Both corners are compared in the coordinates of the content's parent, so the content has to
    // lie directly in the window, unscaled and unturned. With upper edges level y is 0; content
    // moved up by 30 gives 30.
    return {window.x - (place.x + content.x), place.y + content.Max().y - window.Max().y};
}

void ScrollArea::SetOffset(Vector2 offset) {
    const Vector2 room = Room();
    const Vector2 wanted{std::clamp(offset.x, 0.0f, room.x), std::clamp(offset.y, 0.0f, room.y)};
    const Vector2 missing = wanted - Offset();
    if (!m_content || missing == Vector2()) return;
    // The signs differ because the offset grows to the left and upwards, while positions grow to
    // the right and upwards.
    m_content->SetAnchoredPosition(m_content->AnchoredPosition() + Vector2{-missing.x, missing.y});
}

// With a room of 150 and an offset of 30 this is 0.8. Without room the division is skipped.
float ScrollArea::VerticalPosition() const { return Room().y > 0 ? 1 - Offset().y / Room().y : 1; }
float ScrollArea::HorizontalPosition() const { return Room().x > 0 ? Offset().x / Room().x : 0; }

void ScrollArea::SetVerticalPosition(float position) {
    m_speed = {};
    SetOffset({Offset().x, (1 - position) * Room().y});
}

void ScrollArea::SetHorizontalPosition(float position) {
    m_speed = {};
    SetOffset({position * Room().x, Offset().y});
}

bool ScrollArea::TakesDrag(Vector2 way) const {
    const Vector2 room = Room();
    // A drag that is exactly diagonal counts as vertical.
    return std::abs(way.x) > std::abs(way.y) ? m_horizontal && room.x > 0 : m_vertical && room.y > 0;
}

void ScrollArea::OnBeginDrag(const PointerEvent& pointer) {
    // The first finger keeps the content until it ends its own drag; a second one changes nothing.
    if (!m_finger) m_finger = pointer.finger;
}

void ScrollArea::OnEndDrag(const PointerEvent& pointer) {
    if (m_finger == pointer.finger) m_finger.reset();
}

void ScrollArea::OnDrag(const PointerEvent& pointer) {
    const Vector3 scale = Owner().WorldScale();
    if (m_finger != pointer.finger || scale.x == 0 || scale.y == 0) return;
    // Pointer movement is divided by the world scale to get the canvas's units: 10 at a scale of 2
    // moves the content by 5.
    const Vector2 moved{m_horizontal ? -pointer.movement.x / scale.x : 0,
                        m_vertical ? pointer.movement.y / scale.y : 0};
    SetOffset(Offset() + moved);
    m_moved += moved;
}

void ScrollArea::ShowWhereMoreIs() const {
    constexpr float least = 1;  // of the canvas's units
    if (m_moreAbove) m_moreAbove->SetActive(Offset().y >= least);
    if (m_moreBelow) m_moreBelow->SetActive(Room().y - Offset().y >= least);
}

void ScrollArea::Hold() {
    // Setting the same offset again clamps it to the present room, which pulls content back that
    // has become smaller.
    SetOffset(Offset());
    ShowWhereMoreIs();
}

// After the finger has gone the content glides on and slows down.
void ScrollArea::OnLateFrame() {
    const float seconds = Stage::Current().Time().UnscaledDelta();
    // Emptied in each frame, with or without a finger, so that no movement is counted twice.
    const Vector2 moved = std::exchange(m_moved, {});
    if (m_finger) {
        // Half old, half new: a finger that stops at 800 leaves 400, 200, 100 in the next frames.
        // A frame without duration is left out, as it would divide by zero.
        if (seconds > 0) m_speed = Lerp(m_speed, moved / seconds, 0.5f);  // a finger that rests has none in the end
        return Hold();
    }
    // The power makes the slowing independent of the frame rate: two frames of half a second leave
    // 0.316 * 0.316 = 0.1 of the speed, as one whole second does.
    m_speed = m_speed * std::pow(SpeedLeftAfterOneSecond, seconds);
    if (m_speed.Length() < SlowestGlide) m_speed = {};
    SetOffset(Offset() + m_speed * seconds);
    ShowWhereMoreIs();
}

}  // namespace Korrin::Platform

#include "Platform/input/Input.h"

#include <algorithm>
#include <utility>

namespace Korrin::Platform {

const Touch* Input::Find(int finger) const {
    const auto found = std::ranges::find(m_touches, finger, &Touch::finger);
    return found == m_touches.end() ? nullptr : &*found;
}

bool Input::WentDown(Key key) const { return std::ranges::find(m_down, key) != m_down.end(); }
bool Input::WentUp(Key key) const { return std::ranges::find(m_up, key) != m_up.end(); }

Touch* Input::FindNext(int finger) {  // the one that is still down
    const auto found =
        std::ranges::find_if(m_next.touches, [&](const Touch& t) { return t.finger == finger && !t.ended; });
    return found == m_next.touches.end() ? nullptr : &*found;
}

void Input::Press(int finger, Vector2 position) {
    Release(finger);  // its end was missed
    Touch touch;
    touch.finger = finger;
    touch.position = touch.beganAt = position;
    touch.began = true;
    m_next.touches.push_back(touch);
}

void Input::Move(int finger, Vector2 position) {
    Touch* const touch = FindNext(finger);
    if (!touch) return;
    touch->movement += position - touch->position;
    touch->position = position;
}

void Input::Release(int finger) {
    if (Touch* touch = FindNext(finger)) touch->ended = true;
}

void Input::Cancel(int finger) {
    if (Touch* touch = FindNext(finger)) touch->ended = touch->cancelled = true;
}

void Input::CancelAll() {
    for (Touch& touch : m_next.touches)
        if (!touch.ended) touch.ended = touch.cancelled = true;
}

void Input::BeginFrame() {
    m_touches = m_next.touches;
    m_down = std::exchange(m_next.down, {});
    m_up = std::exchange(m_next.up, {});
    m_typed = std::exchange(m_next.text, {});
    std::erase_if(m_next.touches, &Touch::ended);
    for (Touch& touch : m_next.touches) {
        touch.began = false;
        touch.movement = {};
    }
}

}  // namespace Korrin::Platform

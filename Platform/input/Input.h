// Fingers and keys as they are in this frame.
//
// Whoever owns the window feeds it, between frames or at any time on the main thread: what is fed while a frame runs
// belongs to the next one. A mouse is a finger while its button is down. Tests feed it by hand:
//
//     stage.Inputs().Press(0, {640, 360});
//     stage.Frame(1 / 30.0f);
//     stage.Inputs().Release(0);
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "Platform/scene/values/Vector.h"

namespace Korrin::Platform {

enum class Key { Escape, Return };  // Escape is also the device's back key

struct Touch {
    int finger = 0;
    Vector2 position;  // in pixels from the lower left
    Vector2 movement;  // since the last frame
    Vector2 beganAt;
    bool began = false;      // went down in this frame
    bool ended = false;      // went up in this frame: its last one
    bool cancelled = false;  // ended, and no tap: the device took the finger for something of its own
};

class Input {
public:
    // ---- what is ----
    const std::vector<Touch>& Touches() const { return m_touches; }  // in the order in which they went down
    const Touch* Find(int finger) const;
    bool WentDown(Key key) const;
    bool WentUp(Key key) const;
    // Whether it went down; nobody else sees that any more.
    bool Take(Key key) { return std::erase(m_down, key) > 0; }
    const std::string& TypedText() const { return m_typed; }  // UTF-8; a '\b' takes the last character back

    // ---- what happens ----
    void Press(int finger, Vector2 position);
    void Move(int finger, Vector2 position);
    void Release(int finger);
    void Cancel(int finger);
    void CancelAll();  // the program has lost the focus, and does not hear of their ends
    void KeyDown(Key key) { m_next.down.push_back(key); }
    void KeyUp(Key key) { m_next.up.push_back(key); }
    void Type(std::string_view utf8) { m_next.text += utf8; }

private:
    friend class Stage;
    void BeginFrame();
    Touch* FindNext(int finger);

    struct Next {
        std::vector<Touch> touches;
        std::vector<Key> down, up;
        std::string text;
    };
    Next m_next;
    std::vector<Touch> m_touches;
    std::vector<Key> m_down, m_up;
    std::string m_typed;
};

}  // namespace Korrin::Platform

// The program's window, or what takes its place without a display, and the drawing context in it. Main thread only.
#pragma once
#include <memory>
#include <string>

#include "Platform/scene/values/Vector.h"

namespace Korrin::Platform {

class Input;
class Program;

class Window {
public:
    Window(const std::string& title, Vector2 size);  // raises IoError when this machine can't draw
    ~Window();
    static bool HasDisplay();

    Vector2 PixelSize() const;
    void Swap();           // shows what was drawn
    bool TakeUncovered();  // whether that has been lost since the last call

    // Hands on what has happened since the last call: fingers, keys, typed text, pause, focus, the end. A mouse is a
    // finger; while a Ctrl key is down it is two, mirrored at the middle of the window.
    void TakeMessages(Input& input, Program& program);
    // The same, but waits a while when nothing has happened.
    void AwaitMessages(Input& input, Program& program);

private:
    struct Parts;
    std::unique_ptr<Parts> m_parts;
};

}  // namespace Korrin::Platform

#include "Platform/draw/Window.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <vector>

#include "Base/Clock.h"
#include "Base/Errors.h"
#include "Platform/input/Input.h"
#include "Platform/scene/Program.h"

namespace Korrin::Platform {

namespace {

constexpr int Mouse = 0, MirroredMouse = 1, FirstFinger = 2, WheelFinger = -1,
              OtherWheelFinger = -2;  // as Input knows them

// In a narrower one, what stands in the upper corners would overlap.
void KeepWideEnough(SDL_Window* window) {
    constexpr int width = 4, height = 3;
    int now = 0;
    SDL_GetWindowSize(window, nullptr, &now);
    SDL_SetWindowMinimumSize(window, std::max(now * width / height, 1), 1);
}

[[noreturn]] void Fail(const std::string& what) { throw IoError(what + ": " + SDL_GetError()); }

std::optional<Key> KeyOf(SDL_Keycode code) {
    switch (code) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK:
            return Key::Escape;
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
            return Key::Return;
        default:
            return std::nullopt;
    }
}

void AskForContext() {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 1);
    for (const SDL_GLattr channel : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE})
        SDL_GL_SetAttribute(channel, 8);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // the world is drawn elsewhere, and brings its own
}

}  // namespace

struct Window::Parts {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    std::vector<SDL_FingerID> fingers;  // that are down; none where one has gone up
    bool isMirrored = false;
    bool wasUncovered = false;

    ~Parts() {
        if (context) SDL_GL_DeleteContext(context);
        if (window) SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    Vector2 PixelSize() const {
        int width = 0, height = 0;
        SDL_GL_GetDrawableSize(window, &width, &height);
        return {static_cast<float>(width), static_cast<float>(height)};
    }

    // From parts of the window, counted from its upper left.
    Vector2 ToPixels(float x, float y) const { return PixelSize() * Vector2{x, 1 - y}; }
    Vector2 MouseAt(int x, int y) const {
        int width = 1, height = 1;
        SDL_GetWindowSize(window, &width, &height);
        return ToPixels(static_cast<float>(x) / static_cast<float>(width),
                        static_cast<float>(y) / static_cast<float>(height));
    }

    int FingerOf(SDL_FingerID id) {
        auto place = std::ranges::find(fingers, id);
        if (place == fingers.end()) place = std::ranges::find(fingers, None);
        if (place == fingers.end()) place = fingers.insert(place, None);
        *place = id;
        return FirstFinger + static_cast<int>(place - fingers.begin());
    }
    void Forget(SDL_FingerID id) { std::ranges::replace(fingers, id, None); }

    void Take(const SDL_Event& message, Input& input, Program& program);
    void TakeMouse(const SDL_Event& message, Input& input);
    void TakeFinger(const SDL_TouchFingerEvent& message, Input& input);
    void TakeWindow(const SDL_WindowEvent& message, Program& program);
    void TurnWheel(const SDL_MouseWheelEvent& message, Input& input);
    void GoOnPinching(Input& input);

    // The wheel is two fingers beside the pointer that spread or close. They stay down until it rests: a shorter touch
    // would be a tap.
    struct Pinch {
        Vector2 at;
        float gap, wanted;
        std::chrono::microseconds end{};
    };
    std::optional<Pinch> pinch;

    static constexpr SDL_FingerID None = -1;
};

Window::Window(const std::string& title, Vector2 size) : m_parts(std::make_unique<Parts>()) {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // a finger is no mouse too
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    // Left to itself, the library would draw for nobody where the display can't be reached.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, HasDisplay() ? "x11,wayland" : "offscreen");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail("There is nothing to draw on");
    AskForContext();
    m_parts->window =
        SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, static_cast<int>(size.x),
                         static_cast<int>(size.y), SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!m_parts->window) Fail("There is no window");
    KeepWideEnough(m_parts->window);
    m_parts->context = SDL_GL_CreateContext(m_parts->window);
    if (!m_parts->context) Fail("This machine has no OpenGL ES 3.1");
    SDL_GL_SetSwapInterval(0);  // Stage keeps the pace
}

Window::~Window() = default;

bool Window::HasDisplay() {
    const auto isSet = [](const char* name) {
        const char* const value = std::getenv(name);
        return value && *value;
    };
    return isSet("DISPLAY") || isSet("WAYLAND_DISPLAY");
}

Vector2 Window::PixelSize() const { return m_parts->PixelSize(); }

void Window::Swap() { SDL_GL_SwapWindow(m_parts->window); }

bool Window::TakeUncovered() { return std::exchange(m_parts->wasUncovered, false); }

void Window::TakeMessages(Input& input, Program& program) {
    SDL_Event message;
    while (SDL_PollEvent(&message)) m_parts->Take(message, input, program);
    m_parts->GoOnPinching(input);
}

void Window::AwaitMessages(Input& input, Program& program) {
    constexpr int longest = 100;  // milliseconds: whoever ends the program otherwise is heard, too
    SDL_WaitEventTimeout(nullptr, longest);
    TakeMessages(input, program);
}

void Window::Parts::Take(const SDL_Event& message, Input& input, Program& program) {
    switch (message.type) {
        case SDL_MOUSEMOTION:
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            return TakeMouse(message, input);
        case SDL_MOUSEWHEEL:
            return TurnWheel(message.wheel, input);
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            return TakeFinger(message.tfinger, input);
        case SDL_KEYDOWN:
            if (message.key.keysym.sym == SDLK_BACKSPACE) return input.Type("\b");
            if (const auto key = KeyOf(message.key.keysym.sym); key && !message.key.repeat) input.KeyDown(*key);
            return;
        case SDL_KEYUP:
            if (const auto key = KeyOf(message.key.keysym.sym)) input.KeyUp(*key);
            return;
        case SDL_TEXTINPUT:
            return input.Type(message.text.text);
        case SDL_WINDOWEVENT:
            return TakeWindow(message.window, program);
        case SDL_APP_WILLENTERBACKGROUND:
            return program.SetPaused(true);
        case SDL_APP_DIDENTERFOREGROUND:
            return program.SetPaused(false);
        case SDL_APP_LOWMEMORY:
            return program.LowMemory.Raise();
        case SDL_QUIT:
            return program.Quit();
        default:
            return;
    }
}

void Window::Parts::TakeMouse(const SDL_Event& message, Input& input) {
    if (message.type == SDL_MOUSEMOTION) {
        const Vector2 place = MouseAt(message.motion.x, message.motion.y);
        input.Move(Mouse, place);
        if (isMirrored) input.Move(MirroredMouse, PixelSize() - place);
        return;
    }
    if (message.button.button != SDL_BUTTON_LEFT) return;
    const Vector2 place = MouseAt(message.button.x, message.button.y);
    if (message.type == SDL_MOUSEBUTTONDOWN) {
        input.Press(Mouse, place);
        isMirrored = (SDL_GetModState() & KMOD_CTRL) != 0;
        if (isMirrored) input.Press(MirroredMouse, PixelSize() - place);
    } else {
        input.Release(Mouse);
        if (std::exchange(isMirrored, false)) input.Release(MirroredMouse);
    }
}

void Window::Parts::TurnWheel(const SDL_MouseWheelEvent& message, Input& input) {
    if (!pinch) {
        const float gap = PixelSize().y / 4;
        int x = 0, y = 0;
        SDL_GetMouseState(&x, &y);
        pinch = {MouseAt(x, y), gap, gap};
        input.Press(WheelFinger, pinch->at - Vector2{gap / 2, 0});
        input.Press(OtherWheelFinger, pinch->at + Vector2{gap / 2, 0});
    }
    pinch->wanted *= std::pow(1.2f, message.preciseY);
    pinch->end = Clock::System().BootTime() + std::chrono::milliseconds(400);
}

void Window::Parts::GoOnPinching(Input& input) {
    if (!pinch) return;
    pinch->gap += (pinch->wanted - pinch->gap) * 0.3f;
    input.Move(WheelFinger, pinch->at - Vector2{pinch->gap / 2, 0});
    input.Move(OtherWheelFinger, pinch->at + Vector2{pinch->gap / 2, 0});
    if (Clock::System().BootTime() < pinch->end) return;
    input.Release(WheelFinger);
    input.Release(OtherWheelFinger);
    pinch.reset();
}

void Window::Parts::TakeFinger(const SDL_TouchFingerEvent& message, Input& input) {
    const int finger = FingerOf(message.fingerId);
    const Vector2 place = ToPixels(message.x, message.y);
    if (message.type == SDL_FINGERDOWN) return input.Press(finger, place);
    input.Move(finger, place);
    if (message.type == SDL_FINGERMOTION) return;
    input.Release(finger);
    Forget(message.fingerId);
}

void Window::Parts::TakeWindow(const SDL_WindowEvent& message, Program& program) {
    switch (message.event) {
        case SDL_WINDOWEVENT_EXPOSED:
            wasUncovered = true;
            return;
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            return KeepWideEnough(window);
        case SDL_WINDOWEVENT_MINIMIZED:
            return program.SetPaused(true);
        case SDL_WINDOWEVENT_RESTORED:
            return program.SetPaused(false);
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            return program.SetFocused(true);
        case SDL_WINDOWEVENT_FOCUS_LOST:
            return program.SetFocused(false);
        default:
            return;
    }
}

}  // namespace Korrin::Platform

// The running program: whether it plays, is paused, has the focus. The window, or the device, tells it what happens.
#pragma once
#include "Base/Event.h"

namespace Korrin::Platform {

class Program {
public:
    bool IsPlaying() const { return m_playing; }
    void Quit() { m_playing = false; }  // the frame is finished, and was the last one

    // In frames a second; 0 = as many as it can.
    float FrameRate() const { return m_frameRate; }
    void SetFrameRate(float rate) { m_frameRate = rate; }

    // While it is paused, the program's loop waits for the window's messages and makes no frames.
    bool IsPaused() const { return m_paused; }
    void SetPaused(bool paused) {
        if (m_paused != paused) Paused.Raise(m_paused = paused);
    }
    void SetFocused(bool focused) {
        if (m_focused != focused) Focused.Raise(m_focused = focused);
    }

    Event<bool> Paused;  // both only on a change: a second pause without a resume would halt the network for ever
    Event<bool> Focused;
    Event<> LowMemory;
    Event<> Quitting;  // when the stage ends, before anything on it goes

private:
    bool m_playing = true;
    bool m_paused = false;
    bool m_focused = true;
    float m_frameRate = 30;
};

}  // namespace Korrin::Platform

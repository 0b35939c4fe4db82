// Brings what the push service reports, on threads of its own, to the main thread: it runs in the next frame. It also
// tells when the application returns from a pause, and when it quits.
#pragma once
#include <functional>

#include "Base/Event.h"
#include "Platform/scene/Component.h"

namespace BrellowNotifications {

class NotificationsQueue : public Korrin::Platform::Component {
public:
    // Makes the one instance, on an object that survives scene loads, unless there is one.
    static void Init();
    static NotificationsQueue* Instance();  // none before

    // From any thread. Actions run in their order; one that fails is logged, and the others still run.
    static void Enqueue(std::function<void()> action);

    Korrin::Event<> OnForeground;
    Korrin::Event<> OnApplicationQuitEvent;

    void OnWake() override;
    void OnFrame() override;

private:
    bool m_paused = false;  // since the last return to the foreground
    Korrin::Subscription m_onPause, m_onFocus, m_onQuit;
};

}  // namespace BrellowNotifications

#include "CloudSdk/services/NotificationsQueue.h"

#include <mutex>
#include <utility>
#include <vector>

#include "Base/Errors.h"
#include "Platform/scene/Object.h"
#include "Platform/scene/Program.h"
#include "Platform/scene/Stage.h"

namespace BrellowNotifications {

using namespace Korrin::Platform;

namespace {

Ref<NotificationsQueue> s_self;

// Not in the component: a thread of the push service may report while the scene ends.
std::mutex s_lock;
std::vector<std::function<void()>> s_actions;

}  // namespace

void NotificationsQueue::Init() {
    if (s_self) return;
    Object* const owner = Object::Create("BrellowNotificationsEventsHandlersQueue");
    owner->SurviveSceneLoads();
    s_self = owner->Add<NotificationsQueue>();
}

NotificationsQueue* NotificationsQueue::Instance() { return s_self.Get(); }

void NotificationsQueue::Enqueue(std::function<void()> action) {
    std::scoped_lock hold(s_lock);
    s_actions.push_back(std::move(action));
}

void NotificationsQueue::OnWake() {
    Program& program = Stage::Current().Program();
    m_onPause = program.Paused.Subscribe([this](bool paused) { m_paused |= paused; });
    m_onFocus = program.Focused.Subscribe([this](bool focused) {
        if (focused && std::exchange(m_paused, false)) OnForeground.Raise();
    });
    m_onQuit = program.Quitting.Subscribe([this] { OnApplicationQuitEvent.Raise(); });
}

void NotificationsQueue::OnFrame() {
    std::unique_lock hold(s_lock);
    const auto actions = std::exchange(s_actions, {});
    hold.unlock();
    for (const auto& action : actions) Korrin::Guarded("Push notifications", action);
}

}  // namespace BrellowNotifications

#include "Client/screens/NotificationBar.h"

#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Stage.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

void NotificationBar::Describe(Description<NotificationBar>& is) {
    is.Field("m_label", &NotificationBar::m_label);
    is.Field("m_visibleTime", &NotificationBar::m_visibleTime);
}

void NotificationBar::EnqueueNotification(std::string message) {
    if (Owner().IsActive()) return m_notificationQueue.push_back(std::move(message));
    ShowText(message);
    Owner().SetActive(true);
}

void NotificationBar::ClearNotification() { Owner().SetActive(false); }

void NotificationBar::ForgetAll() {
    m_notificationQueue.clear();
    ClearNotification();
}

void NotificationBar::OnFrame() {
    m_elapsedTime += Platform::Stage::Current().Time().Delta();
    if (m_elapsedTime <= m_visibleTime) return;
    if (m_notificationQueue.empty()) return ClearNotification();
    ShowText(m_notificationQueue.front());
    m_notificationQueue.pop_front();
}

void NotificationBar::ShowText(const std::string& message) {
    m_elapsedTime = 0;
    m_label->SetLabel(message);
}

}  // namespace Korrin::Client

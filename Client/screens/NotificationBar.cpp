/*
 * Shows one text at a time and keeps the others in a queue that OnFrame works off. Each new text
 * goes through ShowText, which restarts the clock. Whether the object is active decides if a text
 * is shown at once or has to wait.
 */
#include "Client/screens/NotificationBar.h"

#include <algorithm>
#include <utility>

#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Stage.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

void NotificationBar::Describe(Description<NotificationBar>& is) {
    is.Field("m_label", &NotificationBar::m_label);
    is.Field("m_visibleTime", &NotificationBar::m_visibleTime);
    is.Field("m_aboveHud", &NotificationBar::m_aboveHud);
    is.Field("m_belowPopup", &NotificationBar::m_belowPopup);
}

void NotificationBar::EnqueueNotification(std::string message) {
    if (!Owner().IsActive()) return ShowAtOnce(std::move(message));
    // The text on view is not queued a second time. If nothing waits, it gets its full time again
    // from now.
    if (message == m_shown) {
        if (m_notificationQueue.empty()) m_elapsedTime = 0;  // nothing more urgent is held up
    } else if (std::ranges::find(m_notificationQueue, message) == m_notificationQueue.end()) {
        m_notificationQueue.push_back(std::move(message));
    }
}

void NotificationBar::ShowAtOnce(std::string message) {
    // The interrupted text goes to the front: with A on view and B waiting, C at once gives C, A,
    // B. While the bar is hidden, m_shown still holds the last text, which is over and must not
    // return.
    if (Owner().IsActive() && m_shown != message) m_notificationQueue.push_front(std::move(m_shown));
    ShowText(std::move(message));
    Owner().SetActive(true);
}

void NotificationBar::ClearNotification() { Owner().SetActive(false); }

void NotificationBar::ForgetAll() {
    m_notificationQueue.clear();
    ClearNotification();
}

void NotificationBar::KeepClearOf(bool hud) {
    Owner().Rect()->SetAnchoredPosition({0, hud ? m_aboveHud : m_belowPopup});
}

void NotificationBar::OnFrame() {
    m_elapsedTime += Platform::Stage::Current().Time().Delta();
    if (m_elapsedTime <= m_visibleTime) return;
    if (m_notificationQueue.empty()) return ClearNotification();
    ShowText(std::move(m_notificationQueue.front()));
    m_notificationQueue.pop_front();
}

void NotificationBar::ShowText(std::string message) {
    m_elapsedTime = 0;
    m_shown = std::move(message);
    m_label->SetLabel(m_shown);
}

}  // namespace Korrin::Client

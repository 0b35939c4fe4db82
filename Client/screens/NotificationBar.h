// A strip that tells the player something in passing: one text after the other, each for a while. It is visible exactly
// while its object is active.
#pragma once
#include <deque>
#include <string>

#include "Client/core/Names.h"

namespace Korrin::Client {

class NotificationBar : public Component {
public:
    static void Describe(Description<NotificationBar>& is);

    void EnqueueNotification(std::string message);  // once, however often it is told before it has been read
    void ShowAtOnce(std::string message);           // what it replaces comes again afterwards
    void ClearNotification();                       // hides it now. What waits comes after the next text
    void ForgetAll();                               // also what waits
    void KeepClearOf(bool hud);  // else of a popup, which ends above the lower edge and has its buttons there
    void OnFrame() override;

private:
    void ShowText(std::string message);

    Ref<BLWText> m_label;
    float m_visibleTime = 3;
    float m_aboveHud = 0, m_belowPopup = 0;  // how far from the lower edge
    float m_elapsedTime = 0;
    std::string m_shown;
    std::deque<std::string> m_notificationQueue;
};

}  // namespace Korrin::Client

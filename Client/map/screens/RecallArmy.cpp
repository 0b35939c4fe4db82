#include "Client/map/screens/RecallArmy.h"

#include <utility>

#include "Client/core/Core.h"
#include "Client/core/LS.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/world/GameState.h"
#include "Utils/widgets/BLWButton.h"
#include "Utils/widgets/BLWLayout.h"

namespace Korrin::Client {

void RecallArmy::Describe(Description<RecallArmy>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_title", &RecallArmy::m_title);
    is.Field("m_label", &RecallArmy::m_label);
    is.Field("m_layout", &RecallArmy::m_layout);
    is.Field("m_mainButton", &RecallArmy::m_mainButton);
    is.Field("m_secondButton", &RecallArmy::m_secondButton);
}

void RecallArmy::Open(std::string_view title, std::string_view message, const Rules::OutArmy& army,
                      std::function<void()> callback) {
    if (auto* const popup = BLWScreenManager::Show<RecallArmy>(ScreenID::RecallArmy))
        popup->InitConfirmation(title, message, army, std::move(callback));
}
void RecallArmy::InitConfirmation(std::string_view title, std::string_view message, const Rules::OutArmy& army,
                                  std::function<void()> callback) {
    m_army = army.Id();
    m_callback = std::move(callback);
    m_title->SetLabel(LS::Get(title));
    m_label->SetLabel(LS::Get(message));
    m_layout->ActivateLayout("two buttons");
    m_mainButton->SetLabel(LS::Get("button.no"));
    m_mainButton->SetListener([this](BLWButton&) { HideMe(); });
    m_secondButton->SetLabel(LS::Get("button.yes"));
    m_secondButton->SetListener([this](BLWButton&) { Confirmed(); });
}

void RecallArmy::Confirmed() {
    const auto callback = std::exchange(m_callback, {});
    HideMe();
    if (callback) callback();
}

// It may have been turned back, or have begun to fight: then the server would refuse.
void RecallArmy::OnLateFrame() {
    if (BLWScreenManager::GetOpenScreen(ScreenID()) != this) return;  // on its way out
    const auto* const army = dynamic_cast<const Rules::OutArmy*>(Core::GameState().Armies().Find(m_army));
    if (!army || !army->IsInPoi() || army->IsInCombat()) HideMe();
}

}  // namespace Korrin::Client

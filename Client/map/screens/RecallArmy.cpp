#include "Client/map/screens/RecallArmy.h"

#include "Engine/Core/army/OutArmy.h"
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

void RecallArmy::InitConfirmation(std::string_view, std::string_view, const Rules::OutArmy& army,
                                  std::function<void()> callback) {
    m_army = army.Id();
    m_callback = std::move(callback);
}
void RecallArmy::Confirmed() {}
void RecallArmy::OnLateFrame() {}

}  // namespace Korrin::Client

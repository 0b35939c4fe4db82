#include "Client/map/screens/ArmyPresetButton.h"

#include "Client/map/screens/ArmyCompositionScreen.h"

namespace Korrin::Client {

void ArmyPresetButton::Clicked() {
    BLWScreen* const open = BLWScreenManager::GetOpenScreen(ScreenID::ArmyCompositionScreen);
    if (auto* screen = dynamic_cast<ArmyCompositionScreen*>(open)) screen->PresetButtonClicked(m_index);
}

}  // namespace Korrin::Client

#include "Client/map/screens/EmptySlotMenu.h"

#include "Utils/widgets/BLWLayout.h"

namespace Korrin::Client {

void EmptySlotMenu::Describe(Description<EmptySlotMenu>& is) {
    is.Field("m_layout", &EmptySlotMenu::m_layout);
    is.Operation("TeleportClicked", &EmptySlotMenu::TeleportClicked);
}

void EmptySlotMenu::Init(Rules::HexPos hexPos) { m_hexPos = hexPos; }
void EmptySlotMenu::OnLateFrame() {}
void EmptySlotMenu::TeleportClicked() {}

}  // namespace Korrin::Client

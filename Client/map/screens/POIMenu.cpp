#include "Client/map/screens/POIMenu.h"

namespace Korrin::Client {

void POIMenu::Describe(Description<POIMenu>& is) {
    is.Operation("SendArmyClicked", &POIMenu::SendArmyClicked);
    is.Operation("ScoutClicked", &POIMenu::ScoutClicked);
    is.Operation("DefencesClicked", &POIMenu::DefencesClicked);
    is.Operation("ScoutReportClicked", &POIMenu::ScoutReportClicked);
    is.Operation("SeeCombatClicked", &POIMenu::SeeCombatClicked);
    is.Operation("CombatReportClicked", &POIMenu::CombatReportClicked);
    is.Operation("RetreatClicked", &POIMenu::RetreatClicked);
    is.Operation("CallBackClicked", &POIMenu::CallBackClicked);
    is.Operation("OpenGuildListClicked", &POIMenu::OpenGuildListClicked);
    is.Operation("CloseGuildListClicked", &POIMenu::CloseGuildListClicked);
    is.Operation("PlayerAvatarClicked", &POIMenu::PlayerAvatarClicked);
    is.Operation("AddMarkerClicked", &POIMenu::AddMarkerClicked);
    is.Operation("ShareToChatClicked", &POIMenu::ShareToChatClicked);
    is.Operation("BoostsClicked", &POIMenu::BoostsClicked);
}

void POIMenu::Init(Rules::HexPos hexPos) { m_hexPos = hexPos; }
void POIMenu::OnLateFrame() {}

void POIMenu::SendArmyClicked() {}
void POIMenu::ScoutClicked() {}
void POIMenu::DefencesClicked() {}
void POIMenu::ScoutReportClicked() {}
void POIMenu::SeeCombatClicked() {}
void POIMenu::CombatReportClicked() {}
void POIMenu::RetreatClicked() {}
void POIMenu::CallBackClicked() {}
void POIMenu::OpenGuildListClicked() {}
void POIMenu::CloseGuildListClicked() {}

}  // namespace Korrin::Client

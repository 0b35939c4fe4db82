#include "Client/map/screens/ArmyButtons.h"

#include "Client/core/AssetCache.h"
#include "Client/core/Core.h"
#include "Client/core/GenericPopup.h"
#include "Client/core/server/ServerCmds.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Map3D.h"
#include "Client/map/MapSelection.h"
#include "Client/map/armies/Army3D.h"
#include "Client/map/screens/MapScreen.h"
#include "Client/screens/HUD.h"
#include "Client/screens/UseItemPopup.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/economy/ItemOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Utils/widgets/BLWButton.h"

namespace Korrin::Client {

namespace {

std::string_view LayoutFor(const Rules::OutArmy& army) {
    if (army.PlayerId() == Core::Player().Id()) return army.IsGoingOut() ? "player_outward" : "player_returning";
    const Rules::Player* const owner = Core::GameState().Players().Find(army.PlayerId());
    return owner && owner->GuildId() == Core::Player().GuildId() ? "guild_player" : "enemy_player";
}

}  // namespace

void ArmyButtons::Describe(Description<ArmyButtons>& is) {
    is.Field("m_layout", &ArmyButtons::m_layout);
    is.Field("m_heroButton", &ArmyButtons::m_heroButton);
    is.Operation("RecallClicked", &ArmyButtons::RecallClicked);
    is.Operation("InfoClicked", &ArmyButtons::InfoClicked);
    is.Operation("SpeedUpClicked", &ArmyButtons::SpeedUpClicked);
}

void ArmyButtons::Init() {
    m_heroButton->SetIcon(AssetCache::GetHeroIcon(*MapSelection::Army()->Army()));
    OnLateFrame();
}

void ArmyButtons::Close() {
    if (MapScreen* const screen = MapScreen::Opened()) screen->HideArmyButtons();
}

void ArmyButtons::OnLateFrame() {
    if (!Core::Ready()) return;
    const Map3D& map = *Map3D::Instance();
    const Army3D* const army3D = MapSelection::Army();
    if (!army3D || map.InMinimapMode()) return Close();
    const Vector3 place = map.CameraManager().TargetCamera().WorldToScreen(army3D->GetArmyPosition());
    if (place.z < 0) return Close();
    Owner().SetPosition({place.x, place.y, 0});
    m_layout->ActivateLayout(LayoutFor(*army3D->Army()));  // it may have been called back meanwhile
}

void ArmyButtons::InfoClicked() { HUD::ShowFeatureNotImplemented(); }
void ArmyButtons::SpeedUpClicked() { HUD::ShowFeatureNotImplemented(); }

void ArmyButtons::RecallClicked() {
    if (!MapSelection::Army()) return;
    const std::shared_ptr<const Rules::OutArmy> army = MapSelection::Army()->Army();
    Close();
    if (ServerCmds::IsRecallArmyPending()) return;
    if (GenericPopup::TellRefusal(Rules::ArmyOps::TestRecallArmy(Core::Config(), Core::Player(), *army, "", false)))
        return;
    UseItemPopup::Open({.title = "ui.use_item.recall.title",
                        .items = Rules::ItemOps::GetItemsForRecall(),
                        .itemType = Rules::ItemType::Recall,
                        .ok =
                            [id = army->Id()](const std::string& item, bool purchase, int) {
                                BLWScreenManager::Hide(ScreenID::ItemsPointOfUse);
                                ServerCmds::RecallArmy(id, item, purchase);
                            },
                        .army = army});
}

}  // namespace Korrin::Client

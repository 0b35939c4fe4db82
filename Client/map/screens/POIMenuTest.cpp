#include "Client/map/screens/POIMenu.h"

#include "Client/core/TestGame.h"
#include "Client/core/TestPicture.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Components.h"
#include "Client/map/Map3D.h"
#include "Client/map/screens/MapScreen.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/MapOps.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Core/world/POIOps.h"
#include "Platform/scene/SceneList.h"
#include "Utils/scenes/BLWPoolManager.h"

namespace Korrin::Client {
namespace {

using Rules::HexPos;
using Rules::POI;
using testing::IsEmpty;
using POIType = POI::POIType;
using namespace std::chrono_literals;

struct POIMenuTest : TestGame {
    POIMenuTest() : TestGame(AddMapComponents) {
        ShowSprites();
        Object::Create("Pools")->Add<Brellow::Utils::BLWPoolManager>();
        EXPECT_TRUE(stage.stage.Scenes().Load("Map", Platform::LoadMode::Add));
        BLWScreenManager::Show(ScreenID::MapScreen);
        stage.Step();
    }
    static Rules::Map& GameMap() { return *Core::GameState().Map(); }
    // The nearest one to the own base.
    static HexPos Nearest(POIType type, std::optional<std::int64_t> player = {}) {
        std::optional<HexPos> nearest;
        const auto far = [](HexPos hex) { return Rules::MapOps::Distance(Core::Player().BaseHexPos(), hex); };
        for (const auto [hex, poi] : GameMap().POIs())
            if (poi.Type() == type && (!player || poi.PlayerId() != player) && (!nearest || far(hex) < far(*nearest)))
                nearest = hex;
        return nearest.value();
    }
    void Open(HexPos hex) {
        Map3D::Instance()->CameraManager().GoTo(Map3D::HexPosToWorldPos(hex), 600);
        stage.Step();
        MapScreen::Opened()->POIClicked(hex);
        stage.Step();
    }
    static const Rules::OutArmy* OwnArmyOut() {
        const auto armies = Rules::ArmyOps::GetPlayerArmiesOut(Core::GameState(), Core::Player().Id());
        return armies.empty() ? nullptr : armies[0];
    }
};

TEST_F(POIMenuTest, SendsAnArmyToAMineAndCallsItBack) {
    const HexPos mine = Nearest(POIType::MiningSpot);
    Open(mine);
    ShowPicture(stage, "MenuOfAMine");
    hand.Tap("March");
    hand.Tap("March");
    ASSERT_TRUE(Until(OwnArmyOut));
    clock.Step(std::chrono::seconds(OwnArmyOut()->TravelDuration().Value + 1));
    ASSERT_TRUE(Until([&] { return GameMap().TryGetPOI(mine)->PlayerId() == Core::Player().Id(); }));

    Open(mine);
    ShowPicture(stage, "MenuOfAnOwnMine");
    hand.Tap("Call back");
    ShowPicture(stage, "RecallArmy");
    hand.Tap("Yes");
    EXPECT_TRUE(ServerCmds::IsWithdrawArmyPending());
    EXPECT_TRUE(Until([] { return OwnArmyOut()->IsReturning(); }));
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client

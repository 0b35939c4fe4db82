#include "Client/map/screens/ArmyButtons.h"

#include "Client/core/TestGame.h"
#include "Client/core/TestPicture.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Components.h"
#include "Client/map/Map3D.h"
#include "Client/map/TestPools.h"
#include "Client/map/armies/Army3D.h"
#include "Client/map/screens/MapScreen.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/MapOps.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Client {
namespace {

using testing::IsEmpty;

struct ArmyButtonsTest : TestGame {
    ArmyButtonsTest() : TestGame(AddMapComponents) {
        CreatePools();
        BLWScreenManager::Show(ScreenID::MapScreen);
        stage.stage.Scenes().Load("Map", Platform::LoadMode::Add);
    }
    // The strongest army of the player, on its way to the farthest mine.
    std::shared_ptr<const Rules::OutArmy> March() {
        const Rules::HexPos home = Core::Player().BaseHexPos();
        Rules::HexPos mine = home;
        for (const auto [position, poi] : Core::GameState().Map()->POIs())
            if (poi.Type() == Rules::POI::POIType::MiningSpot &&
                Rules::MapOps::Distance(home, position) > Rules::MapOps::Distance(home, mine))
                mine = position;
        const auto army = Rules::ArmyOps::CreateMostPowerfulArmy(Core::Config(), Core::Player());
        ServerCmds::SendArmy(mine, army.Units, {army.Heroes[0].ConfigId()});
        EXPECT_TRUE(Until([] { return !Core::GameState().Armies().Empty(); }));
        stage.Step(2);
        for (auto [id, marching] : Core::GameState().Armies()) return Share(marching);
        throw Failure("It stays at home");
    }
    void TapArmy(const Rules::OutArmy& army) {
        const Map3D& map = *Map3D::Instance();
        const Vector3 place = map.GetArmy3D(army.Id())->GetArmyPosition();
        stage.Tap(map.CameraManager().TargetCamera().WorldToScreen(place).XY());
    }
};

TEST_F(ArmyButtonsTest, CallBackAnArmyOnItsWay) {
    const auto army = March();
    TapArmy(*army);
    clock.Step(std::chrono::seconds(30));  // its way home takes as long
    Step();
    hand.Tap("Recall");
    ShowPicture(stage, "RecallArmyItems");
    hand.Tap("Use", "Messenger");
    EXPECT_TRUE(Until([&] { return army->IsReturning(); }));

    stage.StepSeconds(4);  // a tap right after the first would mean what lies beneath
    TapArmy(*army);
    EXPECT_THROW(hand.Tap("Recall"), Failure) << "It comes home already";
    ASSERT_TRUE(MapScreen::Opened()->SelectedArmy());

    clock.Step(std::chrono::hours(24));
    EXPECT_TRUE(Until([&] { return Core::GameState().Armies().Empty(); }));
    stage.Step(2);
    EXPECT_FALSE(MapScreen::Opened()->HideArmyButtons()) << "They went with the army";
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(ArmyButtonsTest, KeepTheirArmyInSightOfTheMap) {
    const auto army = March();
    Object& figure = Map3D::Instance()->GetArmy3D(army->Id())->Owner();
    const Vector3 home = Map3D::HexPosToWorldPos(army->OriginHexPos());
    const Vector3 way = (Map3D::HexPosToWorldPos(army->TargetHexPos()) - home).Normalized();
    EXPECT_TRUE(figure.IsActive());
    Map3D::Instance()->CameraManager().GoTo(home - way * 800, 250);
    stage.Step();
    EXPECT_FALSE(figure.IsActive()) << "Its route is out of view";
    MapScreen::ShowArmyOrPOIMenu(*army);
    stage.Step(2);
    EXPECT_TRUE(figure.IsActive()) << "The player follows it";

    MapScreen::Opened()->DeselectAll();
    stage.Step();
    EXPECT_FALSE(figure.IsActive());
    Map3D::Instance()->CameraManager().GoTo(home, 600);
    stage.Step();
    EXPECT_TRUE(figure.IsActive()) << "The first picture there has it";
}

TEST_F(ArmyButtonsTest, SendNothingWhileTheFirstRecallIsUnderway) {
    const auto army = March();
    TapArmy(*army);
    ServerCmds::RecallArmy(army->Id(), "t_recall_turnback", false);
    MapScreen::Opened()->Owner().FindBelow<ArmyButtons>()->RecallClicked();
    EXPECT_FALSE(MapScreen::Opened()->SelectedArmy());
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::MapScreen);
}

}  // namespace
}  // namespace Korrin::Client

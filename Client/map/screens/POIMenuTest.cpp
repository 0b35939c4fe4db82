#include "Client/map/screens/POIMenu.h"

#include "Client/core/TestGame.h"
#include "Client/core/TestPicture.h"
#include "Client/core/state/WritableState.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Components.h"
#include "Client/map/Map3D.h"
#include "Client/map/TestPools.h"
#include "Client/map/screens/ContesterListElement.h"
#include "Client/map/screens/MapScreen.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/MapOps.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Core/world/POIOps.h"
#include "Platform/scene/SceneList.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {
namespace {

using Rules::HexPos;
using Rules::POI;
using testing::IsEmpty;
using POIType = POI::POIType;
using namespace std::chrono_literals;

struct POIMenuTest : TestGame {
    POIMenuTest() : TestGame(AddMapComponents) {
        CreatePools();
        EXPECT_TRUE(stage.stage.Scenes().Load("Map", Platform::LoadMode::Add));
        BLWScreenManager::Show(ScreenID::MapScreen);
        Map3D::Instance()->CameraManager().SetBounds({-2000, -2000}, {2000, 2000}, 2500);
        stage.Step();
    }
    static Rules::Map& GameMap() { return *Core::Writable::GameState().Map(); }
    // The nearest one to the player's base.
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
    static POIMenu& Menu() { return *MapScreen::Opened()->Owner().FindBelow<POIMenu>(Platform::Among::All); }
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

TEST_F(POIMenuTest, ScoutsAndAttacksABaseAndRetreats) {
    Rules::Guild* others = nullptr;
    for (const auto [id, guild] : server.World().State().Guilds())
        if (id != Core::Player().GuildId()) others = &guild;
    const HexPos base = server.World().AddPlayer("Ben", *others).BaseHexPos();
    ASSERT_TRUE(Until([&] { return GameMap().ContainsPOI(base); }));
    Open(base);
    ShowPicture(stage, "MenuOfAnEnemyBase");
    for (int i = 0; i < 2; ++i) Menu().ScoutClicked();  // the second time the first order is still on its way
    EXPECT_TRUE(ServerCmds::IsSendScoutPending());
    ASSERT_TRUE(Until(OwnArmyOut));
    EXPECT_EQ(Rules::ArmyOps::TotalArmiesOut(server.World().State(), Core::Player().Id()), 1);
    Open(base);
    EXPECT_FALSE(hand.Sees("Scout report"));
    clock.Step(std::chrono::seconds(OwnArmyOut()->TravelDuration().Value + 1));
    EXPECT_TRUE(Until([&] { return hand.Sees("Scout report"); })) << "while the menu is open";
    clock.Step(1h);
    ASSERT_TRUE(Until([] { return !OwnArmyOut(); }));

    Open(base);
    hand.Tap("March");
    hand.Tap("March");
    ASSERT_TRUE(Until(OwnArmyOut));
    clock.Step(std::chrono::seconds(OwnArmyOut()->TravelDuration().Value));
    ASSERT_TRUE(Until([] { return OwnArmyOut() && OwnArmyOut()->IsInCombat(); }));
    Open(base);
    ShowPicture(stage, "MenuOfAFight");
    const char* const tooEarly = "Your army has to fight some more rounds first.";
    hand.Tap("Retreat");
    EXPECT_TRUE(hand.Sees(tooEarly));
    hand.Tap("OK");
    ServerCmds::WithdrawArmy(base, "t_recall_retreat", false);  // had it been asked, it would say the same
    EXPECT_TRUE(Until([&] { return hand.Sees(tooEarly); }));
    hand.Tap("OK");
    EXPECT_THAT(stage.TakeErrors(), testing::SizeIs(2));  // the server and the client have told of it
    clock.Step(25s);
    Step();
    Open(base);
    hand.Tap("Retreat");
    ShowPicture(stage, "RetreatItem");
    hand.Tap("Use");
    EXPECT_TRUE(ServerCmds::IsWithdrawArmyPending());
    EXPECT_TRUE(Until([] { return !ServerCmds::IsWithdrawArmyPending(); }));
    clock.Step(10s);
    EXPECT_TRUE(Until([] { return OwnArmyOut() && OwnArmyOut()->IsReturning(); }));
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(POIMenuTest, MovesTheBaseToOpenLand) {
    const HexPos free = Rules::MapOps::FindFreeHexPos(GameMap());
    Open(free);
    ShowPicture(stage, "MenuOfOpenLand");
    hand.Tap("Move base here");
    ShowPicture(stage, "TeleportItems");
    hand.Tap("Use", "World map");  // to land that nobody holds: a simpler item would do
    EXPECT_TRUE(hand.Sees("A simpler map would bring your base here too. Use the World map anyway?"));
    hand.Tap("Yes");
    EXPECT_TRUE(Until([&] { return Core::Player().BaseHexPos() == free; }));
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(POIMenuTest, SendsNothingThatTheRulesRefuse) {
    const HexPos mine = Nearest(POIType::MiningSpot), free = Rules::MapOps::FindFreeHexPos(GameMap());
    Rules::POIOps::StartCombat(*GameMap().TryGetPOI(Core::Player().BaseHexPos()), Guid::Random());
    const struct {
        HexPos at;
        const char* button;
        const char* told;
    } cases[] = {{mine, "March", "The army stays at home"}, {free, "Move base here", "That doesn't work"}};
    for (const auto& [at, button, told] : cases) {
        Open(at);
        hand.Tap(button);
        EXPECT_TRUE(hand.Sees(told)) << button;
        EXPECT_FALSE(ServerCmds::IsSendArmyPending() || ServerCmds::IsTeleportPending());
        hand.Tap("OK");
        EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::MapScreen);
    }
}

TEST_F(POIMenuTest, ListsTheGuildsThatContestAnOutpost) {
    const HexPos outpost = Nearest(POIType::Outpost);
    POI& poi = *GameMap().TryGetPOI(outpost);
    const std::int64_t own = Core::Player().GuildId().value(), other = own + 1000;
    Core::Writable::GameState().Guilds().Add(
        other, std::make_shared<Rules::Guild>(
                   other, Rules::Guild::Values{.GuildName = "Northern Pact", .GuildShortName = "NPA", .Color = 3}));
    Open(outpost);
    EXPECT_TRUE(hand.Sees("Held by nobody"));
    ShowPicture(stage, "MenuOfAFreeOutpost");
    const std::int64_t start = Core::Now();
    poi.SetGuildId(999);  // nobody knows it
    Open(outpost);
    EXPECT_FALSE(hand.Sees("Held by nobody"));
    ShowPicture(stage, "MenuOfAnOpenOutpost");
    poi.UpdateContestProgress(other, {}, Rules::Duration(40));
    poi.UpdateContestProgress(own, Rules::TimePoint::FromVal(start), Rules::Duration(60));
    Open(outpost);
    ShowPicture(stage, "MenuOfAContestedOutpost");
    hand.Tap("Guilds");
    ShowPicture(stage, "MenuOfContestingGuilds");
    const auto rows = [] { return Menu().Owner().FindAllBelow<ContesterListElement>(); };
    EXPECT_EQ(rows().size(), 2u);
    const auto timeOf = [&](int row) { return rows().at(row)->Owner().Child("Time")->Find<BLWText>()->Text(); };
    EXPECT_EQ(timeOf(1), "00:40");  // it is paused
    clock.Step(20s);
    Step();
    EXPECT_EQ(timeOf(0), FormatText("00:{0}", 60 - (Core::Now() - start)));  // it goes on, whatever the pictures took
    EXPECT_EQ(timeOf(1), "00:40");

    // Nothing of a contest that runs, when none does. Many guilds are a list that scrolls.
    poi.UpdateContestProgress(own, {}, Rules::Duration(30));
    hand.Tap("Back");
    EXPECT_FALSE(Menu().Owner().Child("Contest")->IsActive());
    ShowPicture(stage, "MenuOfAPausedContest");
    for (int i = 1; i <= 8; ++i) poi.UpdateContestProgress(other + i, {}, Rules::Duration(50));
    hand.Tap("Guilds");
    EXPECT_EQ(timeOf(0), "00:40");
    EXPECT_EQ(timeOf(1), "00:30");
    EXPECT_EQ(rows().size(), 10u);
    ShowPicture(stage, "MenuOfManyContestingGuilds");
    EXPECT_LT(Menu().Owner().Rect()->Height(), 700);
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

// A fight ends, and where "See the fight" was there is "March" now.
TEST_F(POIMenuTest, NoButtonChangesUnderTheFinger) {
    const HexPos mine = Nearest(POIType::MiningSpot);
    Open(mine);
    Menu().Refresh();
    hand.Tap("March");  // nothing has changed
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::ArmyCompositionScreen);
    BLWScreenManager::Hide(ScreenID::ArmyCompositionScreen);
    stage.StepSeconds(0.5f);

    Open(mine);
    Rules::POIOps::StartCombat(*GameMap().TryGetPOI(mine), Guid::Random());
    Rules::POIOps::StopCombat(*GameMap().TryGetPOI(mine));
    Menu().Refresh();
    hand.TapAt(Menu().Owner().Child("Buttons")->Child("March")->Rect()->ScreenBounds().Center());
    EXPECT_TRUE(MapScreen::Opened()->IsPOIMenuVisible());
    stage.StepSeconds(0.4f);
    hand.Tap("March");
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::ArmyCompositionScreen);
}

TEST_F(POIMenuTest, NothingIsLeftOfWhatItShowedBefore) {
    const HexPos free = Rules::MapOps::FindFreeHexPos(GameMap());
    GameMap().PutPOI(std::make_shared<POI>(POI::Values{.Type = POIType::HQ, .HexPos = free, .GuildId = 999}));
    const auto line = [] { return Menu().Owner().Child("Header")->Child("Texts")->Child("Line"); };
    const auto isShown = [&](const char* name) { return line()->Child(name)->IsActive(); };
    Open(Core::Player().BaseHexPos());
    EXPECT_TRUE(hand.Sees("Your base"));
    EXPECT_TRUE(isShown("Level") && isShown("Power"));
    MapScreen::Opened()->POIClicked(free);
    EXPECT_FALSE(isShown("Level") || isShown("Power"));
    EXPECT_FALSE(Menu().Owner().Child("Guild")->Child("Name")->IsActive());

    // A point that has gone takes its menu along.
    GameMap().POIs().Remove(free);
    GameMap().PutPOI(std::make_shared<POI>(POI::Values{.Type = POIType::Reserved, .HexPos = free}));
    stage.Step();
    EXPECT_FALSE(MapScreen::Opened()->IsPOIMenuVisible());
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(POIMenuTest, NobodyMarchesAgainstAFriend) {
    const HexPos mine = Nearest(POIType::MiningSpot);
    Open(mine);
    EXPECT_TRUE(hand.Sees("March"));
    GameMap().TryGetPOI(mine)->SetPlayerId(999);
    GameMap().TryGetPOI(mine)->SetGuildId(Core::Player().GuildId());
    Menu().Refresh();
    EXPECT_TRUE(hand.Sees("Reinforce"));
    EXPECT_FALSE(hand.Sees("March"));
}

TEST_F(POIMenuTest, TheQuestionGoesWithTheArmy) {
    const HexPos mine = Nearest(POIType::MiningSpot);
    auto army = Rules::OutArmy::NewTraveling(Core::Player().Id(), Rules::TimePoint(1), Rules::Duration(1));
    army->SetTargetHexPos(mine);
    army->SetArrived(Rules::TimePoint(2));
    army->SetHasArrivedAtPoi(true);
    for (const bool isGone : {false, true}) {
        Core::Writable::GameState().Armies().Add(army->Id(), army);
        army->SetRecalled({});
        Open(mine);
        hand.Tap("Call back");
        ASSERT_EQ(BLWScreenManager::TopmostID(), ScreenID::RecallArmy);
        if (isGone)
            Core::Writable::GameState().Armies().Remove(army->Id());
        else
            army->SetRecalled(Rules::TimePoint(3));
        stage.Step();
        EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::MapScreen) << isGone;
        stage.StepSeconds(0.5f);
        if (!isGone) Core::Writable::GameState().Armies().Remove(army->Id());
    }
    Open(mine);
    Menu().CallBackClicked();
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::MapScreen) << "Nobody is left there to call back";
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client

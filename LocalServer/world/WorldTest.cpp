#include "LocalServer/world/World.h"

#include <gmock/gmock.h>

#include "Base/TestClock.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/combat/CombatReport.h"
#include "Engine/Core/combat/CombatResult.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "LocalServer/GameConfig.h"
#include "LocalServer/world/Combats.h"
#include "LocalServer/world/ComputerPlayers.h"
#include "LocalServer/world/Marches.h"
#include "LocalServer/world/Outposts.h"

namespace Korrin::LocalServer {
namespace {

using namespace Engine::Core;
using namespace std::chrono_literals;
using testing::Contains;
using testing::ElementsAre;
using testing::Field;
using testing::HasSubstr;
using testing::Not;
using POIType = POI::POIType;

// Ann and Amy are of one guild, Ben is of another one.
struct WorldTest : testing::Test {
    WorldTest() {
        world.OnSecond([this] { Marches::Step(world); });
        world.OnSecond([this] { Combats::Step(world); });
        world.OnSecond([this] { Outposts::Step(world); });
    }

    void Live(std::chrono::seconds span) {
        time.Step(span);
        world.Update();
    }
    template <class Condition>
    void LiveUntil(Condition condition) {
        for (int i = 0; i < 20'000 && !condition(); ++i) Live(1s);
        ASSERT_TRUE(condition());
    }

    OutArmy& Send(Player& player, HexPos target, std::string_view unit, std::int32_t amount,
                  const std::string& hero = "u_rambo.1") {
        UnitList units;
        units.Emplace(world.Config().GetArmyUnit(unit), amount);
        return Marches::Send(world, player, target, units, {&hero, 1});
    }
    POI& Find(POIType type) {
        for (const auto [position, poi] : world.Map().POIs())
            if (poi.Type() == type) return poi;
        throw Failure("There is no such point");
    }
    void GiveUnits(Player& player, std::string_view unit, std::int32_t amount) {
        UnitList units;
        units.Emplace(world.Config().GetArmyUnit(unit), amount);
        world.JoinBaseArmy(player, units);
    }
    static std::int32_t UnitsAtHome(const Player& player) { return ArmyExt::CountUnits(player.GetBaseArmy()->Units()); }
    static auto IsTo(const Player& player, const char* text) {
        return AllOf(Field(&World::PlayersText::PlayerId, player.Id()),
                     Field(&World::PlayersText::Text, HasSubstr(text)));
    }
    bool AllHome(const Player& player) { return ArmyOps::TotalArmiesOut(world.State(), player.Id()) == 0; }

    TestClock time;
    World world{GameConfig(), time, 7};
    Player& ann = world.AddPlayer("Ann", world.State().Guilds().At(1));
    Player& amy = world.AddPlayer("Amy", world.State().Guilds().At(1));
    Player& ben = world.AddPlayer("Ben", world.State().Guilds().At(2));
};

TEST_F(WorldTest, BeginsTheSameWayForTheSameSeed) {
    const auto placesOf = [](World& of) {
        std::map<HexPos, std::string> places;
        for (const auto [position, poi] : of.Map().POIs()) places[position] = poi.ConfigID();
        return places;
    };
    World same(GameConfig(), time, 7), other(GameConfig(), time, 8);
    for (World* const again : {&same, &other}) {
        again->AddPlayer("Ann", again->State().Guilds().At(1));
        again->AddPlayer("Amy", again->State().Guilds().At(1));
        again->AddPlayer("Ben", again->State().Guilds().At(2));
    }
    EXPECT_EQ(placesOf(same), placesOf(world));
    EXPECT_NE(placesOf(other), placesOf(world));
}

TEST_F(WorldTest, ANewcomerCanTrainInEachBarracksAndLeadTwoArmies) {
    for (const Structure& structure : ann.Structures()) {
        if (!structure.Config()->RootID.starts_with("b_barracks")) continue;
        const auto isTrainedThere = [&](const ArmyUnitSkill& skill) {
            return ToText(skill.Config()->Class) == structure.Config()->ProducedType;
        };
        EXPECT_TRUE(std::ranges::any_of(ann.ArmyUnitSkills(), isTrainedThere)) << structure.ConfigId();
    }
    const auto armies = {std::pair("u_truck.1", "u_trader.1"), std::pair("u_test.1", "u_rambo.1")};
    for (const auto& [unit, hero] : armies) {
        UnitList units;
        units.Emplace(world.Config().GetArmyUnit(unit), 1);
        const std::vector<std::string> heroes{hero};
        const HexPos mine = Find(POIType::MiningSpot).HexPos();
        ASSERT_EQ(ArmyOps::TestSendArmy(world.State(), world.Config(), ann, mine, units, heroes), Status::OK);
        Marches::Send(world, ann, mine, units, heroes);
    }
}

TEST_F(WorldTest, MinesUntilTheArmyIsFullAndBringsItHome) {
    const POI& mine = Find(POIType::MiningSpot);
    const std::string resource = world.Config().GetMine(mine.ConfigID())->Resource;
    const std::int32_t before = ann.Inventory().Num(resource), reserves = mine.Reserves();
    const OutArmy& army = Send(ann, mine.HexPos(), "u_truck.1", 1);
    const std::int32_t load = ArmyOps::ArmyLoad(army, world.Config(), ann);
    LiveUntil([&] { return mine.PlayerId() == ann.Id(); });
    // A friend who comes along guards the mine, and digs in turn.
    Send(amy, mine.HexPos(), "u_truck.1", 1);
    LiveUntil([&] { return AllHome(ann); });
    EXPECT_EQ(ann.Inventory().Num(resource), before + load);
    EXPECT_EQ(UnitsAtHome(ann), 25);
    EXPECT_TRUE(ArmyExt::HasHero(ann.GetBaseArmy()->Heroes(), "u_rambo.1"));
    LiveUntil([&] { return AllHome(amy); });
    EXPECT_EQ(amy.Inventory().Num(resource), before + load);
    EXPECT_EQ(mine.Reserves(), reserves - 2 * load);
    EXPECT_FALSE(mine.PlayerId());
}

TEST_F(WorldTest, AnEmptyMineGivesWayToANewOne) {
    POI& mine = Find(POIType::MiningSpot);
    const HexPos position = mine.HexPos();
    const auto countMines = [&] {
        int count = 0;
        for (const auto [at, poi] : world.Map().POIs()) count += poi.Type() == POIType::MiningSpot;
        return count;
    };
    const int before = countMines();
    mine.SetReserves(50);
    Send(ann, position, "u_truck.1", 10);
    LiveUntil([&] { return AllHome(ann); });
    EXPECT_FALSE(world.Map().ContainsPOI(position));
    EXPECT_EQ(countMines(), before);
}

TEST_F(WorldTest, ARaidTakesLootAndLeavesWounded) {
    GiveUnits(ann, "u_test.1", 40);
    for (Player* const player : {&ann, &ben})
        for (Structure& structure : player->Structures())
            if (structure.Config()->RootID == "b_hospital")
                structure.SetConfig("b_hospital.1", world.Config().GetStructure("b_hospital.1"));
    Live(3600s);  // something to take

    const std::int32_t before = ann.Inventory().SumOfAllItems();
    Send(ann, ben.BaseHexPos(), "u_test.1", 50);
    const POI& base = *world.Map().TryGetPOI(ben.BaseHexPos());
    LiveUntil([&] { return base.PrevCombatId().has_value(); });
    const auto report = world.Map().TryGetCombatReport(*base.PrevCombatId());
    ASSERT_EQ(report->Result->Status(), CombatResult::CombatStatus::AttackersWon);
    LiveUntil([&] { return AllHome(ann); });

    for (const auto* const side : {&report->Result->ResultingAttackers(), &report->Result->ResultingDefenders()}) {
        for (const auto [id, army] : *side) {
            const Player& player = *world.FindPlayer(army.PlayerId());
            EXPECT_GT(army.TotalCasualties(), 0);
            EXPECT_EQ(army.UnitsHospitalized(), army.TotalCasualties()) << "there was room for all";
            EXPECT_EQ(ArmyExt::CountUnits(player.GetHospitalizedArmy()->Units()), army.UnitsHospitalized());
        }
    }
    const std::int32_t loot = ann.Inventory().SumOfAllItems() - before;
    EXPECT_GT(loot, 0);
    EXPECT_EQ(loot, report->Result->ResultingAttackers().begin().operator*().second.Cargo().SumOfAllItems());
    EXPECT_EQ(UnitsAtHome(ben), 0);
    EXPECT_FALSE(base.CombatId());
    EXPECT_TRUE(world.Map().ActiveCombats().Empty());
}

TEST_F(WorldTest, FightsForAMineAndDigsThere) {
    const POI& mine = Find(POIType::MiningSpot);
    Send(ben, mine.HexPos(), "u_truck.1", 5);
    LiveUntil([&] { return mine.PlayerId() == ben.Id(); });
    GiveUnits(ann, "u_test.1", 40);
    world.TakeNotifications();
    Send(ann, mine.HexPos(), "u_test.1", 50);
    EXPECT_THAT(world.TakeNotifications(), ElementsAre(IsTo(ben, "An enemy army is on its way to your army!")));
    LiveUntil([&] { return mine.CombatId().has_value(); });
    LiveUntil([&] { return mine.PlayerId() == ann.Id(); });
    EXPECT_GT(mine.MinedPerHour(), 0u);
    world.TakeNotifications();
    LiveUntil([&] { return AllHome(ben); });
    EXPECT_TRUE(ArmyExt::HasHero(ben.GetBaseArmy()->Heroes(), "u_rambo.1")) << "the hero comes home alone";
    EXPECT_THAT(world.TakeNotifications(), Not(Contains(IsTo(ben, "army is back"))));
}

TEST_F(WorldTest, WhoFleesFromAMineLeavesItToTheFriendsWhoDefendIt) {
    const POI& mine = Find(POIType::MiningSpot);
    OutArmy& miner = Send(ann, mine.HexPos(), "u_truck.1", 10);
    LiveUntil([&] { return mine.PlayerId() == ann.Id(); });
    GiveUnits(amy, "u_test.1", 200);
    Send(amy, mine.HexPos(), "u_test.1", 200);
    Send(ben, mine.HexPos(), "u_test.1", 10);
    LiveUntil([&] { return miner.IsInCombat(); });
    Combats::Retreat(world, miner);
    LiveUntil([&] { return mine.PrevCombatId().has_value(); });
    EXPECT_EQ(mine.PlayerId(), amy.Id());
}

TEST_F(WorldTest, AnOutpostFallsToWhoeverHoldsIt) {
    const POI& outpost = Find(POIType::Outpost);
    const std::int32_t territory = *world.Map().GetTerritoryIdForHexPos(outpost.HexPos());
    OutArmy& army = Send(ann, outpost.HexPos(), "u_test.1", 5);
    LiveUntil([&] { return outpost.IsContestActive(); });
    EXPECT_EQ(outpost.ContesterId(), 1);
    Live(20s);
    Marches::Leave(world, army);
    EXPECT_FALSE(outpost.IsContestActive());
    LiveUntil([&] { return AllHome(ann); });
    EXPECT_FALSE(outpost.GuildId());

    // What was held before counts.
    Send(ann, outpost.HexPos(), "u_test.1", 5);
    LiveUntil([&] { return outpost.IsContestActive(); });
    Live(39s);
    EXPECT_FALSE(outpost.GuildId());
    Live(2s);
    EXPECT_EQ(outpost.GuildId(), 1);
    EXPECT_EQ(world.Map().GetTerritoryController(territory), 1);

    // Behind its shield nobody can touch it. Then the strangers fight for it.
    GiveUnits(ben, "u_test.1", 40);
    Send(ben, outpost.HexPos(), "u_test.1", 50);
    Send(ann, outpost.HexPos(), "u_test.1", 1, "u_pilot.1");
    world.TakeNotifications();
    LiveUntil([&] { return AllHome(ben) && ArmyOps::TotalArmiesOut(world.State(), ann.Id()) == 1; });
    EXPECT_THAT(world.TakeNotifications(),
                AllOf(Contains(IsTo(ben, "is safe for now")), Not(Contains(IsTo(ben, "has arrived"))),
                      Contains(IsTo(ann, "had nothing to do there"))));
    EXPECT_FALSE(outpost.PrevCombatId());
    LiveUntil([&] { return !outpost.HasEffect(POI::POIEffect::Shield); });
    Send(ben, outpost.HexPos(), "u_test.1", 50);
    world.TakeNotifications();
    LiveUntil([&] { return outpost.GuildId() == 2; });
    EXPECT_THAT(world.TakeNotifications(),
                AllOf(Contains(IsTo(amy, "taking an outpost of your guild")),
                      Contains(IsTo(amy, "has lost an outpost")), Contains(IsTo(ben, "has taken an outpost"))));
    EXPECT_TRUE(outpost.PrevCombatId());
    EXPECT_EQ(world.Map().GetTerritoryController(territory), 2);
}

TEST_F(WorldTest, NeighboursScoutAndRaid) {
    ComputerPlayers neighbours(world);
    world.OnSecond([&] { neighbours.Step(); });
    std::vector<World::PlayersText> heard;
    for (int i = 0; i < 800; ++i) {
        Live(1s);
        for (auto& notification : world.TakeNotifications()) heard.push_back(std::move(notification));
    }
    EXPECT_THAT(heard, Contains(IsTo(ben, "scout")));
    EXPECT_THAT(heard, Contains(IsTo(ben, "enemy army")));
    const auto says = [](const char* text) { return Field(&World::PlayersText::Text, HasSubstr(text)); };
    EXPECT_THAT(world.TakeLines(), ElementsAre(says("Tap the bubbles"), says("Send carts"), says("Outposts are free"),
                                               says("Build a hospital"), says("scouts")));
}

TEST_F(WorldTest, NeighboursExplainOnceThatUnitsWaitAtTheBarracks) {
    ComputerPlayers neighbours(world);
    world.OnSecond([&] { neighbours.Step(); });
    const auto train = [&] {
        PlayerArmy& batch = ben.Armies().Add(PlayerArmy::NewBuilt(ben.Id()));
        batch.SetEffortEnded(world.Now() + Duration(20));
    };
    const auto hints = [&] {
        return std::ranges::count(world.TakeLines(), "Units wait above the barracks. Tap them.",
                                  &World::PlayersText::Text);
    };
    train();
    Live(19s);
    EXPECT_EQ(hints(), 0);
    Live(10s);
    EXPECT_EQ(hints(), 1);
    train();
    Live(30s);
    EXPECT_EQ(hints(), 0);
}

}  // namespace
}  // namespace Korrin::LocalServer

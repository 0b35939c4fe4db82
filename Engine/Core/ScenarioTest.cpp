// A whole evening in one world, from the first building to the last wounded. The test plays the server: it asks the
// rules whether a command may be carried out, takes the price, and does what the command says.
#include <map>

#include "Engine/Core/TestWorld.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/army/ScoutReport.h"
#include "Engine/Core/army/TestUnits.h"
#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/combat/CombatArmy.h"
#include "Engine/Core/combat/CombatOps.h"
#include "Engine/Core/combat/CombatReplay.h"
#include "Engine/Core/combat/CombatReport.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/ItemOps.h"
#include "Engine/Core/economy/ShopOps.h"
#include "Engine/Core/economy/StructureOps.h"
#include "Engine/Core/economy/TimeSkip.h"
#include "Engine/Core/economy/UnitOps.h"
#include "Engine/Core/economy/UpgradeOps.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/MapOps.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Core/world/POIOps.h"

namespace Korrin::Engine::Core {
namespace {

using ArmyOps::ArmyStatus;

// The chapters are methods of one fixture and not tests of their own, since each goes on from what
// the ones before it left in world, now, annsArmy and combat. The helpers below them do a server's
// part: the rules test a command, the test pays for it and carries it out. Chapters can't be left
// out or swapped without new numbers in the later ones.
class ScenarioTest : public testing::Test {
protected:
    ScenarioTest() {
        // A hospital for ten, and a boost that doubles the speed of building.
        ConfigCapability hospital = *config.GetCapability(CapabilityEffect::HospitalLimit);
        // Level 1 gives 10 beds, the number that BenBuildsAHospital() and TheWounded() count on.
        hospital.StructureValue = "[$LEVEL*10]";
        PutRecord(world.Config.Capabilities, hospital);
        // The value 1 comes on top of the normal speed of 1, which makes 2, so an upgrade takes
        // half the time.
        PutRecord(world.Config.Skills, {.ID = "sk_builders.1",
                                        .Effect = CapabilityEffect::StructureUpgradeSpeed,
                                        .EffectDetail = std::string(Strings::CONFIG_ALL),
                                        .ValueFormula = "[1]",
                                        .Type = SkillType::Boost});
        PutRecord(world.Config.Boosts, {.ID = "bu_builders", .Skills = "sk_builders.1", .Duration = 3600});
        // The records were put in behind the config's back; values cached earlier would hide them.
        world.Config.ClearCaches();
    }

    // ---- the chapters ----
    void NewPlayersHaveABase();
    void AnHourOfWork();
    void BenBuildsAHospital();
    void AnnBuildsAnArmy();
    void AnnGoesShopping();
    void AnnScoutsBen();
    void CleoMines();
    void CleoTurnsBack();
    void AnnSetsOut();
    void TheBattle();
    void TheReplayShowsTheSame();
    void TheLoot();
    void TheWounded();
    void AnnComesHome();
    void BenHeals();
    void OnlyWhatChangesIsStored();

    // ---- what a server does ----
    TimePoint Now() const { return TimePoint::FromVal(now); }
    void Pay(Player& player, const ItemCollectionBase& price) {
        EXPECT_TRUE(player.Inventory().Has(price));
        player.Inventory().Subtract(price);
    }
    // Looks twice: by root id for the id, then by id for a structure that can be changed. The
    // player must have one, as neither result is checked.
    static Structure& StructureOf(Player& player, std::string_view rootId) {
        return *player.GetStructureWithGuid(player.GetFirstStructureWithRootId(rootId)->Id());
    }
    // Sets work going for building and healing alike. The army starts with its whole effort ahead
    // of it, and the player's list then owns it; the reference returned holds until Collect()
    // removes the army.
    PlayerArmy& StartWork(Player& player, std::shared_ptr<PlayerArmy> army, const UnitList& units,
                          std::optional<Guid> structure, Duration work) {
        ArmyExt::AddUnits(army->Units(), units);
        army->SetStructureId(structure);
        army->SetEffortTime(work);
        army->SetEffort(work);
        army->SetEffortStarted(Now());
        // No time is skipped here, so Zero; AnnBuildsAnArmy() passes the skipped time to the same
        // call.
        UnitOps::UpdateUnitsEffort(*army, config, player, Duration::Zero, Now());
        return player.Armies().Add(std::move(army));
    }
    void Collect(Player& player, PlayerArmy& army) {
        ASSERT_EQ(UnitOps::TestCollectUnits(army, Now()), Status::OK);
        ArmyExt::AddUnits(player.GetBaseArmy()->Units(), army.Units());
        // Comes last, since army refers to what is removed here.
        player.Armies().Remove(army);
    }

    Status TestSend(const Player& player, HexPos target, const Units& units, const std::string& hero = "u_rambo.1") {
        return ArmyOps::TestSendArmy(state, config, player, target, ListOf(config, units), {&hero, 1});
    }
    // Tests the command, then carries it out. The travel time is worked out from lists of their
    // own, before ExtractOutArmy() takes the units and the hero from the home army. The state then
    // owns the army; the reference holds until ComeHome() removes it.
    OutArmy& Send(Player& player, HexPos target, const Units& units) {
        EXPECT_EQ(TestSend(player, target, units), Status::OK);
        PlayerArmy& home = *player.GetBaseArmy();
        HeroList heroes;
        heroes.Add(ArmyExt::GetHero(home.Heroes(), "u_rambo.1")->DeepClone());
        const UnitList list = ListOf(config, units);
        const Duration way = ArmyOps::CalculateTravelTime(config, player, player.BaseHexPos(), target, list, heroes,
                                                          OutArmyType::Traveling);
        const auto army = ArmyExt::ExtractOutArmy(home, OutArmyType::Traveling, Now(), way, list, heroes);
        army->SetOriginHexPos(player.BaseHexPos());
        army->SetTargetHexPos(target);
        return state.Armies().Add(army->Id(), army);
    }
    // Moves the clock for the whole world, not for this army alone, by the travel time left in
    // whole seconds.
    void Arrive(OutArmy& army) {
        now += static_cast<std::int64_t>(army.TravelTimeLeft(Now()).Value);
        army.SetArrived(Now());
        army.SetHasArrivedAtPoi(true);
    }
    // Waits for an army that is on its way back.
    void ComeHome(Player& player, OutArmy& army) {
        ASSERT_TRUE(army.IsReturning());
        // The clock moves to the arrival first; then cargo, units and heroes go over to the player
        // while the army still exists.
        now += static_cast<std::int64_t>(army.TravelTimeLeft(Now()).Value);
        player.Inventory().Add(army.Cargo());
        ArmyExt::AddUnits(player.GetBaseArmy()->Units(), army.Units());
        ArmyExt::AddHeroes(player.GetBaseArmy()->Heroes(), army.Heroes());
        // The id is copied because a reference into the army would not outlast its removal.
        state.Armies().Remove(Guid(army.Id()));
    }

    // Stands first, since the references below are bound to its parts when the fixture is made.
    TestWorld world;
    const Config& config = world.Config;
    GameState& state = world.State;
    Player &ann = world.Ann, &ben = world.Ben, &cleo = world.Cleo;
    // The evening's clock in seconds. Nothing moves it but the chapters and helpers, so every wait
    // is exact.
    std::int64_t now = TestWorld::NowSeconds;

    POI& bensBase = *world.Map.TryGetPOI(TestWorld::BensBase);
    // Set by AnnSetsOut() and valid until ComeHome() removes the army in AnnComesHome().
    OutArmy* annsArmy = nullptr;
    // Set by TheBattle() and valid until AnnComesHome() takes it off the active combats.
    Combat* combat = nullptr;
};

TEST_F(ScenarioTest, AnEvening) {
    // A failed ASSERT ends its own chapter and the next one still runs, so the first failure
    // reported is the one to look at.
    NewPlayersHaveABase();
    AnHourOfWork();
    BenBuildsAHospital();
    AnnBuildsAnArmy();
    AnnGoesShopping();
    AnnScoutsBen();
    CleoMines();
    CleoTurnsBack();
    AnnSetsOut();
    TheBattle();
    TheReplayShowsTheSame();
    TheLoot();
    TheWounded();
    AnnComesHome();
    BenHeals();
    OnlyWhatChangesIsStored();
}

void ScenarioTest::NewPlayersHaveABase() {
    for (const Player* const player : {&ann, &ben, &cleo}) {
        EXPECT_TRUE(world.Map.TryGetPOI(player->BaseHexPos())->IsBaseOf(player->Id()));
        EXPECT_EQ(player->Inventory().Num("t_hc"), 1000);
        EXPECT_EQ(MapOf(player->GetBaseArmy()->Units()),
                  (Units{{"u_test.1", 10}, {"u_rocket.1", 5}, {"u_truck.1", 10}}));
        EXPECT_TRUE(ArmyExt::HasHero(player->GetBaseArmy()->Heroes(), player->DefenceHero()));
    }
}

void ScenarioTest::AnHourOfWork() {
    const auto testTownHall = [&] { return UpgradeOps::TestUpgrade(StructureOf(ben, "b_town_hall"), config, ben); };
    // Refused now and allowed at the end: the hour's production has to make the difference.
    EXPECT_EQ(testTownHall(), Status::CANT_AFFORD_UPGRADE);
    now += 3600;
    for (Player* const player : {&ann, &ben, &cleo}) {
        StructureOps::UpdateProduction(config, *player, "", now);
        // Two producers of each. Those of the first resource were full before the hour was over.
        EXPECT_EQ(StructureOps::GetTotalProduction(*player),
                  ItemCollection("(t_rss_a=2000,t_rss_b=1800,t_rss_c=1200)"));
        player->Inventory().Add(StructureOps::CollectTotalProduction(*player));
        EXPECT_TRUE(StructureOps::GetTotalProduction(*player).IsEmpty());
    }
    EXPECT_EQ(testTownHall(), Status::OK);
}

void ScenarioTest::BenBuildsAHospital() {
    Structure& hospital = StructureOf(ben, "b_hospital");
    ASSERT_EQ(UpgradeOps::TestUpgrade(hospital, config, ben), Status::OK);
    Pay(ben, UpgradeOps::UpgradeCost(hospital));
    UpgradeOps::Upgrade(hospital, config, ben, now);
    EXPECT_EQ(UpgradeOps::TestCollectUpgrade(hospital, now), Status::UPGRADE_NOT_FINISHED);

    const std::int64_t timeLeft = UpgradeOps::UpgradeTimeLeft(hospital, now);
    ben.Boosts().Emplace(config.GetBoost("bu_builders"), now, 3600);
    // The upgrade began at normal speed; this call counts the rest of it anew with the boost.
    EXPECT_TRUE(UpgradeOps::UpdateUpgradeTime(hospital, config, ben, 0, now));
    // Half, rounded up: 61 seconds left become 31, and 60 become 30.
    EXPECT_EQ(UpgradeOps::UpgradeTimeLeft(hospital, now), (timeLeft + 1) / 2);

    now += UpgradeOps::UpgradeTimeLeft(hospital, now);
    ASSERT_EQ(UpgradeOps::TestCollectUpgrade(hospital, now), Status::OK);
    UpgradeOps::CollectUpgrade(hospital, config);
    EXPECT_EQ(hospital.Level(), 1);
    EXPECT_EQ(UnitOps::HospitalLimit(config, ben), 10);
}

void ScenarioTest::AnnBuildsAnArmy() {
    const Structure& barracks = StructureOf(ann, Strings::STRUCTURE_BARRACKS_ASSAULT_ROOT_ID);
    const UnitList order = ListOf(config, {{"u_test.1", 20}});
    // Asked twice with the same order: fine while the barracks is idle, refused once the first
    // order is under way.
    const auto test = [&] { return UnitOps::TestBuildUnits(state, config, ann, order, barracks.Id(), {}); };
    ASSERT_EQ(test(), Status::OK);
    Pay(ann, UnitOps::UnitsBuildCost(config, ann, order, barracks.Id()));
    PlayerArmy& built =
        StartWork(ann, PlayerArmy::NewBuilt(ann.Id()), order, barracks.Id(), UnitOps::UnitsBuildTime(order));
    EXPECT_EQ(test(), Status::STRUCTURE_IS_BUSY);
    EXPECT_EQ(UnitOps::TestCollectUnits(built, Now()), Status::UNITS_NOT_READY);

    const TimeSkip skip{.Type = TimeSkipType::HardCurrency, .Complete = true};
    ASSERT_EQ(UnitOps::TestSkipTime(config, ann, built, skip, Now()), Status::OK);
    // Paid before the effort is updated, since the cost comes from what is still left to do.
    Pay(ann, UnitOps::SkipTimeCost(config, built, skip, Now()));
    EXPECT_LT(ann.Inventory().Num("t_hc"), 1000);
    UnitOps::UpdateUnitsEffort(built, config, ann, Duration(UnitOps::SkipTimeAmount(config, built, skip, Now())),
                               Now());
    Collect(ann, built);
    EXPECT_EQ(ArmyExt::CountUnits(ann.GetBaseArmy()->Units(), "u_test.1"), 30);
}

void ScenarioTest::AnnGoesShopping() {
    const auto test = [&](std::string_view item) {
        return ItemOps::TestBuyItem(config, ann, item, 1, ConfigShopType::ItemShop);
    };
    EXPECT_EQ(test(Strings::ITEM_RECALL_TURNBACK), Status::CANT_AFFORD_ITEMS) << "it is not for sale";
    ASSERT_EQ(test(Strings::ITEM_TIME_SKIP), Status::OK);
    // Read afresh, as the skipped building time has already cost some of the 1000.
    const std::int32_t before = ann.Inventory().Num("t_hc");
    // Purchase() takes the price itself, so there is no Pay() here.
    ShopOps::Purchase(config, ann, Strings::ITEM_TIME_SKIP, 1, false, ConfigShopType::ItemShop);
    EXPECT_EQ(ann.Inventory().Num("t_hc"), before - 30);
    EXPECT_TRUE(ann.Inventory().HasItem(Strings::ITEM_TIME_SKIP));
}

void ScenarioTest::AnnScoutsBen() {
    ASSERT_EQ(ArmyOps::TestSendScout(state, config, ann, ben.BaseHexPos()), Status::OK);
    const auto scout = ArmyOps::CreateScout(config, ann, Now(), {}, ann.BaseHexPos(), ben.BaseHexPos());
    state.Armies().Add(scout->Id(), scout);
    EXPECT_EQ(scout->TravelDuration(), Duration(40)) << "20 hexes";
    EXPECT_TRUE(ArmyOps::GetPlayerBaseUnderScout(state, ben, ben.BaseHexPos()));
    EXPECT_FALSE(ArmyOps::GetPlayerBaseUnderAttack(state, ben, ben.BaseHexPos()));

    Arrive(*scout);
    ScoutReport report{.CreationTime = now, .Position = ben.BaseHexPos(), .POIType = bensBase.Type()};
    // The scout now stands at the base too and would otherwise report itself.
    for (const ArmyBase* const army : ArmyOps::GetArmiesInPOI(state, ben.BaseHexPos(), true))
        if (army != scout.get())
            report.Armies.push_back(
                {army->PlayerId(), ArmyUnits::DeepClone(army->Units()), Hero::DeepClone(army->Heroes())});
    ASSERT_EQ(report.Armies.size(), 1U);
    EXPECT_EQ(MapOf(report.Armies[0].ArmyUnits), MapOf(ben.GetBaseArmy()->Units()));
    ann.ScoutReportInfos().Add(ScoutReportExt::GetInfo(report));

    ArmyOps::ReturnFromPOI(*scout, Now());
    ComeHome(ann, *scout);
    EXPECT_TRUE(state.Armies().Empty());
}

void ScenarioTest::CleoMines() {
    const std::int32_t before = cleo.Inventory().Num("t_rss_a");
    OutArmy& miners = Send(cleo, TestWorld::MinePos, {{"u_truck.1", 5}});
    Arrive(miners);
    POIOps::StartMining(world.Mine, cleo.Id(), TestWorld::SecondGuild);
    ArmyOps::StartMining(miners, config, cleo, world.Mine, Now());
    EXPECT_EQ(ArmyOps::GetArmyStatus(miners, state), ArmyStatus::Mining);

    // Her skill adds a tenth to one unit in a second.
    for (const std::int32_t mined : {330, 660}) {
        // 300 seconds at 1.1 a second make 330, and after the second turn 660.
        now += 300;
        ArmyOps::UpdateMining(config, cleo, world.Mine, miners, Now(), true);
        EXPECT_EQ(miners.Cargo().Num("t_rss_a"), mined);
    }
    EXPECT_EQ(world.Mine.Reserves(), 1000 - 660);
    // No time has passed since the last turn, so ending the mining adds nothing and the load stays
    // at 660.
    ArmyOps::UpdateMining(config, cleo, world.Mine, miners, Now(), false);
    ArmyOps::ReturnFromPOI(miners, Now());
    ComeHome(cleo, miners);
    EXPECT_EQ(cleo.Inventory().Num("t_rss_a"), before + 660);
}

void ScenarioTest::CleoTurnsBack() {
    OutArmy& army = Send(cleo, TestWorld::MinePos, {{"u_truck.1", 5}});
    // At half the way the road back is as long as the road behind: with 40 seconds in all, 20 out
    // and 20 home.
    const Duration halfWay(army.TravelDuration().Value / 2);
    now += static_cast<std::int64_t>(halfWay.Value);
    ASSERT_EQ(ArmyOps::TestRecallArmy(config, cleo, army, Strings::ITEM_RECALL_TURNBACK, false), Status::OK);
    cleo.Inventory().Subtract(Strings::ITEM_RECALL_TURNBACK, 1);
    EXPECT_EQ(ArmyOps::Recall(config, army, Strings::ITEM_RECALL_TURNBACK, Now()), halfWay);
    EXPECT_EQ(army.TravelTimeLeft(Now()), halfWay);
    ComeHome(cleo, army);
}

void ScenarioTest::AnnSetsOut() {
    const HexPos target = ben.BaseHexPos();
    EXPECT_EQ(TestSend(ann, target, {}), Status::NO_UNITS_IN_ARMY);
    // Two entries of 20 make 40, while Ann has 30. Each would pass by itself, so the rule has to
    // add up entries of one unit.
    UnitList twice = ListOf(config, {{"u_test.1", 20}});
    twice.Emplace(config.GetArmyUnit("u_test.1"), 20);
    const std::string hero = "u_rambo.1";
    EXPECT_EQ(ArmyOps::TestSendArmy(state, config, ann, target, twice, {&hero, 1}), Status::UNITS_NOT_AVAILABLE);
    EXPECT_EQ(TestSend(ann, ann.BaseHexPos(), {{"u_test.1", 30}}), Status::INVALID_POI);
    EXPECT_EQ(TestSend(ann, target, {{"u_test.1", 30}}, ann.DefenceHero()), Status::DEFENCE_HERO_CANNOT_BE_SENT_OUT);

    // Everything at home goes, all 45, so AnnComesHome() can compare the base with the survivors
    // alone.
    annsArmy = &Send(ann, target, {{"u_test.1", 30}, {"u_rocket.1", 5}, {"u_truck.1", 10}});
    EXPECT_TRUE(ann.GetBaseArmy()->Units().Empty());
    EXPECT_EQ(ArmyOps::GetArmyStatus(*annsArmy, state), ArmyStatus::Traveling);
    EXPECT_TRUE(ArmyOps::GetPlayerBaseUnderAttack(state, ben, target));
}

void ScenarioTest::TheBattle() {
    Arrive(*annsArmy);
    const Guid id({7});  // a known one: it decides who killed whom
    combat = &world.Map.ActiveCombats().Add(
        id, std::make_shared<Combat>(
                id, CombatInput::Values{.HexPos = bensBase.HexPos(), .POIType = bensBase.Type(), .StartTime = now}));
    const ArmyBase* const home = ben.GetBaseArmy();
    CombatOps::SetOriginators(state, config, *combat, bensBase, *annsArmy, {&home, 1}, now);
    // The base, the army and the map's active combats each have to know of the fight;
    // AnnComesHome() undoes all three.
    POIOps::StartCombat(bensBase, id);
    annsArmy->SetCombatId(id);

    EXPECT_EQ(ArmyOps::GetArmyStatus(*annsArmy, state), ArmyStatus::Fighting);
    EXPECT_EQ(TestSend(ben, TestWorld::MinePos, {{"u_truck.1", 1}}), Status::POI_UNDER_COMBAT);
    EXPECT_EQ(MapOps::TestTeleport(state, config, ben, {0, 12}, "", false), Status::CANT_TELEPORT_WHEN_IN_COMBAT);
    EXPECT_EQ(PlayerOps::TestSetDefenceHero(state, ben, "u_rambo.1"), Status::CANT_CHANGE_DEFENCE_HERO);

    // Cleo sees it and sends help, which comes after some rounds.
    OutArmy& help = Send(cleo, bensBase.HexPos(), {{"u_test.1", 5}});
    std::map<Guid, std::int32_t> casualties;
    for (bool goesOn = true; goesOn;) {
        now += config.Consts.CombatRoundDuration;
        // Looked at before the round is resolved, so help that arrives within this round's time
        // takes part in it.
        if (help.IsGoingOut() && help.IsTravelCompletedBy(Now())) {
            Arrive(help);
            EXPECT_EQ(CombatOps::ReinforceCombat(state, bensBase, *combat, help, now),
                      CombatOps::Reinforcement::Joined);
            help.SetCombatId(id);
        }
        goesOn = CombatOps::ResolveCombatRound(state, config, *combat, now);

        const CombatRound& round = *combat->Data().LastRound;
        for (const auto* const armies : {&round.Attackers, &round.Defenders}) {
            for (const CombatRoundArmy& army : *armies) {
                const Guid& armyId = army.CombatArmy->ArmyId();
                for (const auto& [unitId, deaths] : army.Casualties) casualties[armyId] += deaths;
                // Ben's home army belongs to him and is not among the state's armies, so it is
                // picked out by its id.
                const ArmyBase& real = armyId == home->Id() ? *home : state.Armies().At(armyId);
                // After each round the real army must have lost just what the rounds report: of 25
                // units with 4 deaths so far, 21 have to be left.
                EXPECT_EQ(ArmyExt::CountUnits(real.Units()) + casualties[armyId],
                          ArmyExt::CountUnits(army.CombatArmy->StartingArmyUnits()));
            }
        }
    }
    EXPECT_EQ(combat->Input().Defenders().Count(), 2) << "the help came in time";

    CombatOps::EndCombat(state, config, *combat, Now());
    EXPECT_EQ(combat->Result().Status(), CombatResult::CombatStatus::AttackersWon);
    // All units that were there, and no more.
    EXPECT_EQ(MapOf(combat->Result().ResultingAttackers().At(annsArmy->Id()).Kills()),
              (Units{{"u_test.1", 15}, {"u_rocket.1", 5}, {"u_truck.1", 10}}));
}

// Fights the battle a second time from the stored report and compares the outcome for each
// attacker. The counts of the real army are noted before and compared after, since a replay must
// not cost real units.
void ScenarioTest::TheReplayShowsTheSame() {
    const auto report = world.Map.TryGetCombatReport(combat->Input().Id());
    ASSERT_TRUE(report);
    const Units left = MapOf(annsArmy->Units());
    Combat replay(*report);
    CombatOps::RunCombatSimulation(state, config, replay);
    EXPECT_EQ(replay.Result().Status(), combat->Result().Status());
    for (const auto& [id, army] : combat->Result().ResultingAttackers()) {
        const CombatResultArmy& again = replay.Result().ResultingAttackers().At(id);
        EXPECT_EQ(MapOf(again.ArmyUnits()), MapOf(army.ArmyUnits()));
        EXPECT_EQ(MapOf(again.Kills()), MapOf(army.Kills()));
    }
    EXPECT_EQ(MapOf(annsArmy->Units()), left);
}

// Takes loot as a server would: resource after resource, until the army can carry no more. With
// room for 500 and stocks of 300 and 400, it takes 300 of the first and 200 of the second.
void ScenarioTest::TheLoot() {
    StructureOps::UpdateProduction(config, ben, "", now);
    const ItemCollection before = StructureOps::GetTotalProduction(ben);
    std::int32_t room = ArmyOps::ArmyLoad(*annsArmy, config, ann);
    for (const std::string_view resource : Strings::ITEM_ALL_RESOURCES) {
        const std::int32_t taken = std::min(room, before.Num(resource));
        if (taken == 0) continue;
        StructureOps::TakeLootFromProduction(ben, resource, taken);
        annsArmy->Cargo().Add(resource, taken);
        room -= taken;
        EXPECT_LE(StructureOps::GetTotalProduction(ben).Num(resource), before.Num(resource) - taken);
    }
    EXPECT_FALSE(annsArmy->Cargo().IsEmpty());
    EXPECT_GE(room, 0);
}

// Fills Ben's hospital from his dead and writes the sums into the result: 25 units less none left
// make 25 casualties, 10 find a bed, and 15 are lost.
void ScenarioTest::TheWounded() {
    CombatResultArmy& result = *CombatOps::GetCombatResultArmy(*combat, ben.GetBaseArmy()->Id());
    result.SetTotalCasualties(ArmyExt::CountUnits(result.TotalArmyUnits()) - ArmyExt::CountUnits(result.ArmyUnits()));
    PlayerArmy& hospital = ben.Armies().Add(PlayerArmy::NewHospitalized(ben.Id()));
    std::int32_t beds = UnitOps::HospitalLimit(config, ben);
    // Takes each entry's whole amount as dead, which holds here because the attackers killed
    // everyone.
    for (const ArmyUnits& dead : result.TotalArmyUnits()) {
        // Never more than the beds left: an entry of ten fills ten beds, and those after it get
        // none.
        const std::int32_t saved = std::min(beds, dead.Amount());
        if (saved > 0) hospital.Units().Emplace(dead.Config(), saved);
        beds -= saved;
    }
    result.SetUnitsHospitalized(ArmyExt::CountUnits(hospital.Units()));
    result.SetUnitsLost(result.TotalCasualties() - result.UnitsHospitalized());
    EXPECT_EQ(result.UnitsHospitalized(), 10);
    EXPECT_EQ(result.UnitsLost(), 15);
}

void ScenarioTest::AnnComesHome() {
    POIOps::StopCombat(bensBase);
    // Copied, as a reference to the id would not outlast the combat that goes away here; the
    // pointer combat must not be used after this.
    world.Map.ActiveCombats().Remove(Guid(combat->Input().Id()));
    annsArmy->SetCombatId({});
    // Cargo, stock and units are copied now, because ComeHome() removes the army.
    const ItemCollection loot = annsArmy->Cargo();
    const ItemCollection before(ann.Inventory());
    const Units left = MapOf(annsArmy->Units());
    ArmyOps::ReturnFromPOI(*annsArmy, Now());
    EXPECT_EQ(ArmyOps::GetArmyStatus(*annsArmy, state), ArmyStatus::Returning);
    ComeHome(ann, *annsArmy);
    EXPECT_EQ(ann.Inventory(), before + loot);
    // The base stood empty, so it now holds just the survivors.
    EXPECT_EQ(MapOf(ann.GetBaseArmy()->Units()), left);
    EXPECT_EQ(ann.GetBaseArmy()->Heroes().Count(), 2);
}

void ScenarioTest::BenHeals() {
    // A clone, since the hospital is emptied before the list is compared at the end.
    const UnitList wounded = ArmyUnits::DeepClone(ben.GetHospitalizedArmy()->Units());
    const auto test = [&] { return UnitOps::TestHealUnits(state, config, ben, wounded, {}); };
    ASSERT_EQ(test(), Status::OK);
    Pay(ben, UnitOps::UnitsHealCost(config, ben, wounded));
    PlayerArmy& healed = StartWork(ben, PlayerArmy::NewHealed(ben.Id()), wounded, {}, UnitOps::UnitsHealTime(wounded));
    // The wounded are still in the hospital, so the refusal comes from the work under way.
    EXPECT_EQ(test(), Status::STRUCTURE_IS_BUSY);
    now += static_cast<std::int64_t>(UnitOps::EffortTimeLeft(healed, Now()).Value);
    ben.GetHospitalizedArmy()->Units().Clear();
    Collect(ben, healed);
    // Ben lost every unit in the battle, so the healed ones are his whole army.
    EXPECT_EQ(MapOf(ben.GetBaseArmy()->Units()), MapOf(wounded));
}

void ScenarioTest::OnlyWhatChangesIsStored() {
    using ObjectModel::EntityState;
    // Everything counts as stored from here, so what is marked afterwards comes from the one
    // change below.
    state.SetClean();
    PlayerArmy& home = *ben.GetBaseArmy();
    home.Units()[0].Add(1);
    EXPECT_EQ(home.Units()[0].State(), EntityState::Modified);
    EXPECT_EQ(home.State(), EntityState::Modified) << "its record holds the units";
    // The change goes up to the army whose record holds the units, but not on to the player, nor
    // across to the hospital's army.
    EXPECT_EQ(ben.Entity::State(), EntityState::Clean);
    EXPECT_EQ(ben.GetHospitalizedArmy()->State(), EntityState::Clean);
    state.SetClean();
    EXPECT_EQ(home.State(), EntityState::Clean);
}

}  // namespace
}  // namespace Korrin::Engine::Core

#include "LocalServer/game/Commands.h"

#include <gmock/gmock.h>

#include "Base/TestClock.h"
#include "Base/records/Codec.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/economy/StructureOps.h"
#include "Engine/Core/economy/UnitOps.h"
#include "Engine/Core/economy/UpgradeOps.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/MapOps.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Transport/HexPosExt.h"
#include "Engine/Transport/contracts/objects/GameConfig.h"
#include "LocalServer/GameConfig.h"
#include "LocalServer/game/ConfigShelf.h"
#include "LocalServer/game/Turn.h"
#include "LocalServer/world/Combats.h"
#include "LocalServer/world/Marches.h"
#include "LocalServer/world/Speeds.h"

namespace Korrin::LocalServer {
namespace {

using namespace Engine::Core;
using namespace Transport;
using namespace std::chrono_literals;
using POIType = POI::POIType;

struct CommandsTest : testing::Test {
    CommandsTest() {
        world.OnSecond([this] { Speeds::Step(world); });
        world.OnSecond([this] { Marches::Step(world); });
        world.OnSecond([this] { Combats::Step(world); });
    }
    void Live(std::chrono::seconds span) {
        time.Step(span);
        world.Update();
    }
    template <class Command>
    auto Run(const Command& command) {
        return Commands::Run(Turn{world, ann, configs}, command);
    }
    template <class Command>
    Status Refusal(const Command& command) {
        try {
            Run(command);
            return Status::OK;
        } catch (const KernelError& error) {
            return error.Status.value();
        }
    }
    OutArmy& Send(HexPos target, const char* unit, std::int32_t amount) {
        const auto sent = Run(CmdSendArmy{.target_hex_pos = HexPosExt::ToTransport(target),
                                          .army_units = UnitsOf(unit, amount),
                                          .heroes = {"u_rambo.1"}});
        return world.State().Armies().At(IdFrom(sent.armies.at(0).army_id));
    }
    static std::vector<Objects::ArmyUnits> UnitsOf(const char* unit, std::int32_t amount) {
        return {{.config_id = unit, .amount = amount}};
    }
    std::int32_t AtHome(const char* unit) const { return ArmyExt::CountUnits(ann.GetBaseArmy()->Units(), unit); }
    std::int32_t Has(std::string_view item) const { return ann.Inventory().Num(item); }

    TestClock time;
    World world{GameConfig(), time, 3};
    Player& ann = world.AddPlayer("Ann", world.State().Guilds().At(1));
    Player& ben = world.AddPlayer("Ben", world.State().Guilds().At(2));
    const ConfigShelf configs{world.Config(), "http://here/"};
};

TEST_F(CommandsTest, NamesAConfigurationOnlyToThoseWhoLackIt) {
    const auto addressFor = [&](const std::string& hash, const char* language) {
        return Run(CmdLoad{.config_hash = hash, .language = language}).config_url.value_or("");
    };
    const std::string address = addressFor("", "en");
    ASSERT_TRUE(address.starts_with("http://here/0.1.0/en/"));
    const std::string* const file = configs.Find(address.substr(12));
    ASSERT_TRUE(file);
    const std::string hash = Records::FromBytes<Objects::Config>(*file).hash.value();
    EXPECT_EQ(addressFor(hash, "en"), "");
    EXPECT_NE(addressFor("an old one", "en"), "");
    EXPECT_TRUE(addressFor("", "xx").starts_with("http://here/0.1.0/en/"));
}

TEST_F(CommandsTest, TellsOfTheArmiesThatAMarchHasChanged) {
    const auto target = HexPosExt::ToTransport(ben.BaseHexPos());
    const auto typesOf = [](const std::vector<Objects::Army>& armies) {
        std::vector<std::int32_t> types;
        for (const Objects::Army& army : armies) types.push_back(army.army_type);
        return types;
    };
    EXPECT_THAT(typesOf(Run(CmdSendScout{.target_hex_pos = target}).armies), testing::ElementsAre(11));
    const CmdSendArmy march{.target_hex_pos = target, .army_units = UnitsOf("u_test.1", 5), .heroes = {"u_rambo.1"}};
    EXPECT_THAT(typesOf(Run(march).armies), testing::ElementsAre(10, 0));
}

TEST_F(CommandsTest, TestersHearWhatCantBeDoneNow) {
    world.TakeChanges();
    const auto outposts = [](std::int32_t action, std::int32_t occupier) {
        return CmdHackOutposts{static_cast<OutpostAction>(action), static_cast<OutpostOccupier>(occupier)};
    };
    const std::pair<Status, Status> cases[]{
        {Refusal(CmdHackMe{.what = "tickle_me"}), Status::INVALID_ARGUMENT},
        {Refusal(CmdHackMe{.what = "attack_my_mine"}), Status::ARMY_NOT_FOUND},
        {Refusal(CmdHackMe{.what = "reinforce_my_outpost"}), Status::ARMY_NOT_FOUND},
        {Refusal(CmdHackArmies{.warp_to_target = false}), Status::INVALID_ARGUMENT},
        {Refusal(CmdHackArmies{.warp_to_target = true}), Status::ARMY_NOT_GOING_OUT},
        {Refusal(outposts(0, 3)), Status::INVALID_ARGUMENT},
        {Refusal(outposts(4, 0)), Status::INVALID_ARGUMENT},
        {Refusal(outposts(4, 1)), Status::ARMY_NOT_FOUND},
        {Refusal(outposts(2, 3)), Status::NO_COMBAT_IN_POI},
    };
    for (const auto& [refusal, expected] : cases) EXPECT_EQ(refusal, expected);
    EXPECT_TRUE(world.TakeChanges().IsEmpty());
}

TEST_F(CommandsTest, AnOutpostThatIsClosedDuringAFightStaysClosedToTheWinner) {
    POI* outpost = nullptr;
    for (const auto [position, poi] : world.Map().POIs())
        if (poi.Type() == POIType::Outpost) outpost = &poi;
    Send(outpost->HexPos(), "u_test.1", 10);
    while (!outpost->IsContestActive()) Live(1s);
    UnitList units;
    units.Emplace(world.Config().GetArmyUnit("u_test.1"), 5);
    Marches::Send(world, ben, outpost->HexPos(), units, std::array<std::string, 1>{"u_rambo.1"});
    while (!outpost->CombatId()) Live(1s);

    Run(CmdHackOutposts{OutpostAction::Close, OutpostOccupier::Self});
    EXPECT_TRUE(outpost->HasEffect(POI::POIEffect::Shield));
    while (outpost->CombatId()) Live(1s);
    EXPECT_FALSE(outpost->IsContested());
    Live(3600s);
    EXPECT_TRUE(world.State().Armies().Empty());
}

TEST_F(CommandsTest, RecallsAnArmyHalfWay) {
    OutArmy& army = Send(ben.BaseHexPos(), "u_test.1", 5);
    ASSERT_GT(army.TravelDuration().Value, 3u);
    Live(2s);
    Run(CmdRecallArmy{.army_id = ToText(army.Id()), .item = "t_recall_turnback"});
    EXPECT_EQ(Has("t_recall_turnback"), 0);
    Live(1s);
    EXPECT_EQ(AtHome("u_test.1"), 5);
    Live(1s);
    EXPECT_EQ(AtHome("u_test.1"), 10);
}

TEST_F(CommandsTest, TestersNeedNotWaitForWhoComesHome) {
    const OutArmy& army = Send(ben.BaseHexPos(), "u_test.1", 5);
    Live(2s);
    Run(CmdRecallArmy{.army_id = ToText(army.Id()), .item = "t_recall_turnback"});
    Run(CmdHackArmies{.warp_to_target = true});
    Live(1s);
    EXPECT_EQ(AtHome("u_test.1"), 10);
}

TEST_F(CommandsTest, RetreatsFromACombat) {
    OutArmy& army = Send(ben.BaseHexPos(), "u_test.1", 10);
    while (!army.IsInCombat()) Live(1s);
    CmdWithdrawArmy command{.hex_pos = HexPosExt::ToTransport(ben.BaseHexPos()), .item = "", .purchase = false};
    EXPECT_EQ(Refusal(command), Status::POI_UNDER_COMBAT);
    command.item = "t_recall_retreat";
    EXPECT_EQ(Refusal(command), Status::RETREAT_ITEM_CANNOT_BE_USED_YET);
    Live(25s);
    const auto instant = Run(CmdWithdrawArmy{.hex_pos = command.hex_pos, .item = "t_recall_retreat_instant"});
    EXPECT_FALSE(instant.army->combat_id);
    EXPECT_EQ(Has("t_recall_retreat_instant"), 0);

    const std::int32_t survivors = ArmyExt::CountUnits(army.Units());
    EXPECT_GT(survivors, 0);
    EXPECT_EQ(world.TakeNotifications().back().Text,
              FormatText("Your army has left the fight. {0} units fell.", 10 - survivors));
    Live(3600s);
    EXPECT_EQ(AtHome("u_test.1"), survivors);
    EXPECT_TRUE(world.Map().ActiveCombats().Empty());

    // With the slower item the army leaves with the next round.
    OutArmy& second = Send(ben.BaseHexPos(), "u_rocket.1", 5);
    while (!second.IsInCombat()) Live(1s);
    Live(25s);
    Run(command);
    EXPECT_TRUE(second.IsInCombat());
    Live(5s);
    EXPECT_TRUE(second.IsReturning());
}

TEST_F(CommandsTest, WhoGuardsABaseGoesHomeWhenItMoves) {
    const Player& amy = world.AddPlayer("Amy", world.State().Guilds().At(1));
    const OutArmy& army = Send(amy.BaseHexPos(), "u_test.1", 5);
    while (!army.IsInPoi()) Live(1s);
    const HexPos free = MapOps::FindFreeHexPos(world.Map(), world.Drawing());
    world.TakeNotifications();
    Commands::Run(Turn{world, *world.FindPlayer(amy.Id()), configs},
                  CmdTeleport{.hex_pos = HexPosExt::ToTransport(free), .item = "t_teleport_universal"});
    const auto heard = world.TakeNotifications();
    ASSERT_EQ(heard.size(), 1u);
    EXPECT_EQ(heard[0].PlayerId, ann.Id());
    EXPECT_THAT(heard[0].Text, testing::HasSubstr("base has moved"));
    EXPECT_EQ(amy.BaseHexPos(), free);
    Live(3600s);
    EXPECT_EQ(AtHome("u_test.1"), 10);
    EXPECT_EQ(ArmyOps::TotalArmiesOut(world.State(), ann.Id()), 0);
}

TEST_F(CommandsTest, FinishesAtOnceForHardCurrency) {
    const Structure& hospital = *ann.GetFirstStructureWithRootId("b_hospital");
    EXPECT_EQ(Refusal(CmdGetNow{.upgrade_id = ToText(hospital.Id()), .max_hc = 0}), Status::CANT_AFFORD_GETNOW);
    Run(CmdGetNow{.upgrade_id = ToText(hospital.Id()), .max_hc = 1000});
    EXPECT_EQ(hospital.Level(), 1);

    const Text barracks = ToText(ann.GetFirstStructureWithRootId("b_barracks_unit2")->Id());
    Run(CmdGetNowBuildUnits{.army_units = UnitsOf("u_test.1", 10), .max_hc = 1000, .structure_id = barracks});
    EXPECT_EQ(AtHome("u_test.1"), 20);

    ann.Armies().Add(PlayerArmy::NewHospitalized(ann.Id())).Units().Emplace(world.Config().GetArmyUnit("u_test.1"), 8);
    const std::int32_t before = Has("t_hc");
    Run(CmdGetNowHealUnits{.army_units = UnitsOf("u_test.1", 5), .max_hc = 1000});
    EXPECT_EQ(AtHome("u_test.1"), 25);
    EXPECT_LT(Has("t_hc"), before);
    EXPECT_EQ(ArmyExt::CountUnits(ann.GetHospitalizedArmy()->Units()), 3);

    // Who dismisses more than is healthy dismisses wounded, too. All give something back.
    const std::int32_t resources = Has("t_rss_a");
    Run(CmdDismissUnits{.army_units = UnitsOf("u_test.1", 27)});
    EXPECT_EQ(AtHome("u_test.1"), 0);
    EXPECT_EQ(ArmyExt::CountUnits(ann.GetHospitalizedArmy()->Units()), 1);
    EXPECT_GT(Has("t_rss_a"), resources);
    EXPECT_EQ(Refusal(CmdDismissUnits{.army_units = UnitsOf("u_test.1", 2)}), Status::CANT_DISMISS_UNITS);

    // Who is being healed can't be dismissed, to come back all the same.
    Run(CmdHealUnits{.army_units = UnitsOf("u_test.1", 1)});
    EXPECT_EQ(Refusal(CmdDismissUnits{.army_units = UnitsOf("u_test.1", 1)}), Status::CANT_DISMISS_UNITS);
}

TEST_F(CommandsTest, AnUpgradeIsPaidOnce) {
    const CmdUpgrade command{.upgrade_id = ToText(ann.GetFirstStructureWithRootId("b_town_hall")->Id())};
    Run(command);
    const std::int32_t left = Has("t_rss_a");
    EXPECT_EQ(Refusal(command), Status::STRUCTURE_IS_BEING_UPGRADED);
    EXPECT_EQ(Has("t_rss_a"), left);
    EXPECT_EQ(Refusal(CmdGetNow{.upgrade_id = command.upgrade_id, .max_hc = 1000}), Status::UPGRADE_NOT_FINISHED);
}

TEST_F(CommandsTest, AGrownBarracksTrainsItsNextUnit) {
    const auto set = [&](const char* kind, std::int32_t level) {
        const std::string id = FormatText("{0}.{1}", kind, level);
        ann.GetStructureWithGuid(ann.GetFirstStructureWithRootId(kind)->Id())
            ->SetConfig(id, world.Config().GetStructure(id));
    };
    set("b_town_hall", 9);
    ann.Inventory().Add("t_hc", 100'000);
    const Text barracks = ToText(ann.GetFirstStructureWithRootId("b_barracks_unit2")->Id());
    const std::pair<std::int32_t, const char*> cases[]{{2, "u_test.2"}, {4, "u_sniper.1"}, {6, "u_sniper.2"}};
    for (const auto& [level, unit] : cases) {
        const CmdBuildUnits order{.army_units = UnitsOf(unit, 1), .structure_id = barracks};
        set("b_barracks_unit2", level - 1);
        EXPECT_EQ(Refusal(order), Status::CANT_BUILD_UNITS) << unit;
        const ReplyGetNow reply = Run(CmdGetNow{.upgrade_id = barracks, .max_hc = 100'000});
        EXPECT_TRUE(std::ranges::any_of(reply.army_unit_skills, [&](const auto& skill) {
            return skill.config_id == unit;
        })) << unit;
        Run(CmdGetNowBuildUnits{.army_units = UnitsOf(unit, 1), .max_hc = 1000, .structure_id = barracks});
        EXPECT_EQ(AtHome(unit), 1);
    }
    EXPECT_EQ(ann.ArmyUnitSkills().Count(), 5);  // one for each kind of unit that she can train
}

TEST_F(CommandsTest, SkipsTimeWithItemsHeldOrBought) {
    const Structure& hospital = *ann.GetFirstStructureWithRootId("b_hospital");
    Run(CmdUpgrade{.upgrade_id = ToText(hospital.Id())});
    ann.Inventory().Remove("t_time_skip");
    CmdSkipTime command{.upgrade_id = ToText(hospital.Id()), .time_skip_item = "t_time_skip", .amount = 1};
    EXPECT_EQ(Refusal(command), Status::CANT_AFFORD_SKIPTIME);
    const std::int32_t before = Has("t_hc");
    command.purchase = true;
    Run(command);
    EXPECT_LT(Has("t_hc"), before);
    EXPECT_EQ(Refusal(CmdCollectUpgrade{.upgrade_id = ToText(hospital.Id())}), Status::OK);
}

TEST_F(CommandsTest, ADismissalTellsOfTheHospitalEvenIfNobodyWasEverThere) {
    const ReplyDismissUnits reply = Run(CmdDismissUnits{.army_units = UnitsOf("u_test.1", 1)});
    EXPECT_TRUE(reply.hospitalized_army && reply.hospitalized_army->army_units.empty());
    EXPECT_EQ(AtHome("u_test.1"), 9);
}

// At another speed than 1 the work behind a second is not a second.
TEST_F(CommandsTest, TimeThatWasSkippedDoesNotComeBack) {
    ann.Skills().Emplace(world.Config().GetSkill("sk_structure_upgrade_speed_1.5"), UpgradeTimes{});
    Structure& hall = *ann.GetStructureWithGuid(ann.GetFirstStructureWithRootId("b_town_hall")->Id());
    Run(CmdUpgrade{.upgrade_id = ToText(hall.Id())});
    hall.SetUpgradeEffort(10'000);
    UpgradeOps::UpdateUpgradeTime(hall, world.Config(), ann, 0, world.NowSeconds());
    const std::int64_t end = hall.UpgradeFinishedAt();
    Run(CmdSkipTime{.upgrade_id = ToText(hall.Id()), .time_skip_item = "t_time_skip", .amount = 1});
    const std::int64_t newEnd = hall.UpgradeFinishedAt();
    EXPECT_LT(newEnd, end);
    EXPECT_GT(newEnd, world.NowSeconds());
    Run(CmdGetNow{.upgrade_id = ToText(ann.GetFirstStructureWithRootId("b_hospital")->Id()), .max_hc = 1000});
    EXPECT_NEAR(static_cast<double>(hall.UpgradeFinishedAt()), static_cast<double>(newEnd), 1);
}

TEST_F(CommandsTest, HealingTakesAsLongAsTheHospitalSays) {
    Structure& hospital = *ann.GetStructureWithGuid(ann.GetFirstStructureWithRootId("b_hospital")->Id());
    hospital.SetConfig("b_hospital.5", world.Config().GetStructure("b_hospital.5"));
    ann.Armies().Add(PlayerArmy::NewHospitalized(ann.Id())).Units().Emplace(world.Config().GetArmyUnit("u_test.1"), 8);
    const UnitList& wounded = ann.GetHospitalizedArmy()->Units();
    const Duration said =
        UnitOps::UnitsEffortComplete(world.Config(), ann, CapabilityEffect::UnitHealSpeed, hospital.Id(),
                                     UnitOps::UnitsHealTime(wounded), TimePoint(world.NowSeconds()));
    EXPECT_LT(said, UnitOps::UnitsHealTime(wounded));
    Run(CmdHealUnits{.army_units = UnitsOf("u_test.1", 8)});
    EXPECT_EQ(UnitOps::EffortTimeLeft(*ann.GetHealedArmy(), TimePoint(world.NowSeconds())), said);
}

TEST_F(CommandsTest, ANewProducerBeginsWhenItIsFinished) {
    Live(3h);
    const auto unbuilt = [&] {
        return ann.Structures().Find([](const Structure& each) { return each.ConfigId() == "b_resource_a.0"; });
    };
    const Structure* const bought = unbuilt();
    Run(CmdGetNow{.upgrade_id = ToText(bought->Id()), .max_hc = 1000});
    EXPECT_EQ(bought->Produced(), 0);

    const Structure* const built = unbuilt();
    Run(CmdUpgrade{.upgrade_id = ToText(built->Id())});
    Live(std::chrono::seconds(built->UpgradeFinishedAt() - world.NowSeconds()) + 30min);
    Run(CmdCollectUpgrade{.upgrade_id = ToText(built->Id())});
    EXPECT_EQ(built->Produced(), StructureOps::ProductionSpeed(world.Config(), ann, *built) / 2);
}

// What was mined before a new level or a boost counts at the old speed.
TEST_F(CommandsTest, ANewSpeedCountsFromNowOn) {
    POI* mine = nullptr;
    for (const auto [position, poi] : world.Map().POIs())
        if (poi.Type() == POIType::MiningSpot) mine = &poi;
    OutArmy& army = Send(mine->HexPos(), "u_truck.1", 10);
    while (!mine->PlayerId()) Live(1s);
    const std::uint32_t slow = mine->MinedPerHour();
    Live(100s);

    Skill& skill = *ann.GetSkillWithConfigId("sk_mining_speed_1.1");
    skill.SetTimes({.UpgradeTime = 1, .UpgradeStart = world.NowSeconds() - 1, .UpgradeFinishedAt = world.NowSeconds()});
    Run(CmdCollectUpgrade{.upgrade_id = "sk_mining_speed_1.1", .type = UpgradableType::Skill});
    EXPECT_EQ(army.Cargo().SumOfAllItems(), static_cast<std::int32_t>(slow * 100 / 3600));
    const std::uint32_t faster = mine->MinedPerHour();
    EXPECT_GT(faster, slow);
    Run(CmdUseItem{.item = "t_boost_mining_speed", .amount = 1});
    EXPECT_GT(mine->MinedPerHour(), faster);
}

// ---- items, names and promotions ----

TEST_F(CommandsTest, WhatIsRefusedCostsNothing) {
    const Text barracks = ToText(ann.GetFirstStructureWithRootId("b_barracks_unit2")->Id());
    const Text army = ToText(Send(ben.BaseHexPos(), "u_test.1", 5).Id()), unknown = ToText(Guid());
    const Text ofBen = ToText(Marches::SendScout(world, ben, ann.BaseHexPos()).Id());
    ann.Inventory().SetTo(ItemCollection("(t_hc=100,t_set_name=1,t_teleport_universal=1,t_boost_army_speed=1)"));
    const auto all = [&] { return ToText(ann.Inventory()) + ToText(ann.PlayerName()) + ann.GetBaseArmy()->ToString(); };
    const std::string before = all();
    constexpr std::int32_t shop = 1;

    EXPECT_EQ(Refusal(CmdBuyItem{.item = "t_set_name", .amount = 2, .shop_type = shop}), Status::CANT_AFFORD_ITEMS);
    EXPECT_EQ(Refusal(CmdBuyItem{.item = "t_set_name", .amount = 2'000'000'000, .shop_type = shop}),
              Status::CANT_AFFORD_ITEMS);
    EXPECT_EQ(Refusal(CmdBuyItem{.item = "t_set_name", .amount = -1, .shop_type = shop}), Status::INVALID_ARGUMENT);
    EXPECT_EQ(Refusal(CmdBuyItem{.item = "t_teleport_friendly", .amount = 1, .shop_type = shop}),
              Status::CANT_AFFORD_ITEMS);
    EXPECT_EQ(Refusal(CmdBuyItem{.item = "t_set_name", .amount = 1, .shop_type = 77}), Status::CANT_AFFORD_ITEMS);

    EXPECT_EQ(Refusal(CmdUseItem{.item = "t_boost_army_speed", .amount = 2}), Status::ITEM_CANNOT_BE_USED);
    EXPECT_EQ(Refusal(CmdUseItem{.item = "t_boost_army_speed", .amount = -1}), Status::ITEM_CANNOT_BE_USED);
    EXPECT_EQ(Refusal(CmdUseItem{.item = "t_teleport_universal", .amount = 1}), Status::ITEM_CANNOT_BE_USED);

    const Text speedup = "t_army_speedup_50";
    EXPECT_EQ(Refusal(CmdSpeedupArmy{.army_id = army, .item = speedup}), Status::ITEM_NOT_AVAILABLE);
    EXPECT_EQ(Refusal(CmdSpeedupArmy{.army_id = army, .item = "t_set_name"}), Status::ITEM_CANNOT_BE_USED);
    EXPECT_EQ(Refusal(CmdSpeedupArmy{.army_id = ofBen, .item = speedup, .purchase = true}),
              Status::OPERATION_NOT_PERMITTED);
    EXPECT_EQ(Refusal(CmdSpeedupArmy{.army_id = unknown, .item = speedup, .purchase = true}), Status::ARMY_NOT_FOUND);
    EXPECT_NE(Run(CmdSpeedupArmy{.army_id = army, .item = speedup, .purchase = true, .direction = Direction::In}).error,
              0);

    EXPECT_EQ(Refusal(CmdSetName{.name = "Ben", .name_discriminant = 2}), Status::PLAYER_NAME_IN_USE);
    for (const std::string& name : {std::string(), std::string("A n n"), std::string(1000, 'A')})
        EXPECT_EQ(Refusal(CmdSetName{.name = name}), Status::INVALID_PLAYER_NAME);

    const CmdPromoteUnits promotion{.army_units = UnitsOf("u_test.1", 5), .structure_id = barracks};
    EXPECT_EQ(Refusal(promotion), Status::CANT_AFFORD_UNITS);
    ann.Inventory().Add("t_rss_b", 50);
    EXPECT_EQ(Refusal(promotion), Status::CANT_PROMOTE_UNITS) << "she can't train the better ones";
    ann.Inventory().Remove("t_rss_b");
    EXPECT_EQ(all(), before);
}

// They would fall there, and live on as better ones.
TEST_F(CommandsTest, NobodyIsPromotedInAFight) {
    ann.ArmyUnitSkills().Emplace(world.Config().GetArmyUnit("u_test.2"));
    const std::vector<std::string> leader{"u_rambo.1"};
    UnitList raiders;
    raiders.Emplace(world.Config().GetArmyUnit("u_test.1"), 5);
    const OutArmy& raid = Marches::Send(world, ben, ann.BaseHexPos(), raiders, leader);
    while (!raid.IsInCombat()) Live(1s);
    const CmdGetNowPromoteUnits promotion{
        .army_units = UnitsOf("u_test.1", 1),
        .max_hc = 1000,
        .structure_id = ToText(ann.GetFirstStructureWithRootId("b_barracks_unit2")->Id())};
    EXPECT_EQ(Refusal(promotion), Status::POI_UNDER_COMBAT);
    Live(3600s);
    EXPECT_EQ(Refusal(promotion), Status::OK);
}

TEST_F(CommandsTest, ABoostCountsForItsTime) {
    const auto way = [&] {
        return ArmyOps::CalculateTravelTime(world.Config(), ann, ann.BaseHexPos(), ben.BaseHexPos(),
                                            ann.GetBaseArmy()->Units(), ann.GetBaseArmy()->Heroes(),
                                            OutArmyType::Traveling);
    };
    const CmdUseItem command{.item = "t_boost_army_speed", .amount = 1};
    const Duration before = way();
    ann.Inventory().Add("t_boost_army_speed", 2);
    Run(command);
    EXPECT_LT(way(), before);
    Live(59min);
    Run(command);  // an hour more
    Live(60min);
    EXPECT_LT(way(), before);
    Live(1min);
    EXPECT_EQ(way(), before);
}

TEST_F(CommandsTest, ANameThatIsTakenGetsAnotherNumber) {
    ann.Inventory().Add("t_set_name", 3);
    Run(CmdSetName{.name = "Cleo", .name_discriminant = 2});
    EXPECT_EQ(ToText(ann.PlayerName()), "Cleo#2");
    world.Rename(ben, {.Name = "Cleo"});
    EXPECT_EQ(ToText(ben.PlayerName()), "Cleo#3");
    EXPECT_EQ(ToText(world.AddPlayer("Cleo").PlayerName()), "Cleo#4");
    Run(CmdSetName{.name = "Cleo"});
    EXPECT_EQ(ToText(ann.PlayerName()), "Cleo#2") << "it is hers already";
    EXPECT_EQ(Has("t_set_name"), 1);
}

}  // namespace
}  // namespace Korrin::LocalServer

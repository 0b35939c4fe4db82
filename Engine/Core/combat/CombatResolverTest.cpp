/*
 * Checks the rounds of a combat in three ways: against numbers worked out elsewhere, in small
 * staged fights for single rules, and in fights drawn by chance. TestAttack sets up the staged
 * fights and moves them on with NextRound. ChanceCombat does the same for the drawn ones, and
 * Fight runs these to their end. Picture and Outcome turn the state into text, so that two combats
 * can be compared as strings, round by round.
 */
#include "Engine/Core/combat/CombatResolver.h"

#include <map>
#include <random>

#include "Engine/Core/TestWorld.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/HeroOps.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/combat/CombatAdditionalUnits.h"
#include "Engine/Core/combat/CombatArmy.h"
#include "Engine/Core/combat/CombatOps.h"
#include "Engine/Core/combat/CombatReplay.h"
#include "Engine/Core/combat/CombatReport.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/combat/CombatSide.h"
#include "Engine/Core/combat/TestAttack.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core {
namespace {

// What a round has left: a line for each army, with the damage that has not killed anybody yet.
std::string Picture(Combat& combat) {
    // DamageTaken is printed raw, so that a difference in the last bit shows. One point of health
    // is 2^32: 469647389213 stands for about 109.35. An army without stacks still gets its line,
    // an empty one.
    std::string text;
    for (const CombatSide& side : CombatSide::Of(combat)) {
        for (const CombatRoundArmy& army : side.RoundArmies()) {
            text += '\n';
            for (const CombatArmyUnits& stack : army.CombatUnits)
                text += FormatText(" {0}={1}-{2}", stack.Config->ID, stack.Amount, stack.DamageTaken.Raw());
        }
    }
    return text;
}

// Survivors and kills.
std::string Outcome(Combat& combat) {
    // Goes through the results and not the last round, so armies that fell or withdrew have a line
    // as well. Survivors stand as id=amount, kills with a plus before them.
    std::string text = ToText(combat.Result().Status());
    for (const CombatSide& side : CombatSide::Of(combat)) {
        for (const auto& [id, army] : side.Results) {
            text += '\n';
            for (const ArmyUnits& left : army.ArmyUnits())
                text += FormatText(" {0}={1}", left.ConfigId(), left.Amount());
            for (const ArmyUnits& kill : army.Kills()) text += FormatText(" +{0}={1}", kill.ConfigId(), kill.Amount());
        }
    }
    return text;
}

// Goes on for the given number of rounds even when NextRound answers that a side is beaten.
void FightOn(TestAttack& attack, int rounds) {
    for (int i = 0; i != rounds; ++i) attack.NextRound();
}

// Computed apart from this code, by a model in numbers without a limit.
TEST(CombatResolverTest, EveryMachineComesToTheSameNumbers) {
    TestAttack attack({{"u_tank.2", 12}, {"u_test.1", 40}}, {{"u_rocket.1", 30}, {"u_truck.1", 20}});
    const OutArmy& ally = attack.Arrive(attack.World.Cleo, {{"u_sniper.2", 15}, {"u_tank.2", 3}});
    CombatOps::ReinforceCombat(attack.World.State, attack.Base, *attack.Combat, ally, attack.Now);

    FightOn(attack, 8);
    // A look into the middle of the fight, where the damage not yet turned into deaths would give
    // away a wrong rounding.
    EXPECT_EQ(Picture(*attack.Combat),
              "\n u_tank.2=11-469647389213 u_test.1=35-279875662060"
              "\n u_rocket.1=28-140501047219 u_truck.1=19-242532482153"
              "\n u_sniper.2=13-77287673514 u_tank.2=3-194334839002");
    while (attack.NextRound()) {
    }
    attack.End();
    EXPECT_EQ(attack.Combat->Result().RoundTimes().Count(), 68);
    // The defenders' kills add up to the whole attacking force: 28 + 12 = 40 u_test.1 and 8 + 4 =
    // 12 u_tank.2.
    EXPECT_EQ(Outcome(*attack.Combat),
              "DefendersWon"
              "\n +u_tank.2=2 +u_truck.1=9 +u_rocket.1=14 +u_sniper.2=11"
              "\n u_rocket.1=17 u_truck.1=11 +u_test.1=28 +u_tank.2=8"
              "\n u_sniper.2=4 u_tank.2=1 +u_test.1=12 +u_tank.2=4");
    // The real army at home must have lost the same as the one in the combat.
    EXPECT_EQ(MapOf(attack.Home.Units()), (Units{{"u_rocket.1", 17}, {"u_truck.1", 11}}));
    EXPECT_TRUE(attack.Attacker.Units().Empty());
}

// Computed in the same way. In the third round an army falls, one of its stacks before the other.
TEST(CombatResolverTest, OthersTakeTheDamageThatTheFallenLeave) {
    TestAttack attack({{"u_tank.2", 300}, {"u_test.1", 200}}, {{"u_rocket.1", 20}, {"u_truck.1", 40}});
    const OutArmy& ally = attack.Arrive(attack.World.Cleo, {{"u_sniper.2", 1}, {"u_tank.2", 1}});
    CombatOps::ReinforceCombat(attack.World.State, attack.Base, *attack.Combat, ally, attack.Now);
    FightOn(attack, 3);
    // The empty last line is Cleo's army. It has lost its last units in this round and stays in
    // the list until the next one clears it away.
    EXPECT_EQ(Picture(*attack.Combat),
              "\n u_tank.2=299-272113021521 u_test.1=200-407270273744"
              "\n u_rocket.1=18-68192832139 u_truck.1=36-120865224078"
              "\n");
}

// The hero raises the attack to 1.1.
TEST(CombatResolverTest, WhoIsProtectedAsWellAsAttackedTakesNoDamage) {
    // The damage is multiplied by attack minus protection, but by no less than 0. At 1.0999999 a
    // sliver above 0 is left, and that is enough to hurt; at 1.1 and at 2 nothing is.
    const struct {
        const char* protection;
        bool isHurt;
    } cases[] = {{"[0.5]", true}, {"[1.0999999]", true}, {"[1.1]", false}, {"[2]", false}};
    for (const auto& [protection, isHurt] : cases) {
        TestAttack attack({{"u_test.1", 1000}}, {{"u_test.1", 1000}});
        ConfigCapability record = *attack.World.Config.GetCapability(CapabilityEffect::UnitHealthBonus);
        record.Value = protection;
        PutRecord(attack.World.Config.Capabilities, record);
        attack.World.Config.ClearCaches();
        EXPECT_TRUE(attack.NextRound());
        // There is an entry even when no damage was done, because a stack is listed as soon as it
        // is aimed at.
        const FixedPoint damage = attack.Combat->Data().DamageDealt.At(attack.Attacker.Id()).At("u_test.1");
        EXPECT_EQ(damage > 0, isHurt) << protection;
    }
}

TEST(CombatResolverTest, AHeroMayProtectAgainstOneClassOfUnitsOnly) {
    // Answers how much damage the attackers do in one round to defenders whose protection of 9
    // holds against Mechanized units alone.
    const auto damageOf = [](const Units& attackers) {
        TestAttack attack(attackers, {{"u_test.1", 1000}});
        PutRecord(attack.World.Config.Skills, {.ID = "sk_hero_health.[$x=0-5]",
                                               .Effect = CapabilityEffect::UnitHealthBonus,
                                               .EffectDetail = "Mechanized",
                                               .ValueFormula = "[9]",
                                               .Type = SkillType::Hero});
        attack.World.Config.ClearCaches();
        attack.NextRound();
        return attack.Combat->Data().DamageDealt.At(attack.Attacker.Id()).At("u_test.1");
    };
    EXPECT_EQ(damageOf({{"u_tank.1", 100}}), 0);
    // The tanks are stopped but leave their attack modifier behind for the class they aimed at.
    // Protection is kept for each attacking class, so theirs must not be used for the u_test.1
    // that strike after them.
    EXPECT_GT(damageOf({{"u_tank.1", 100}, {"u_test.1", 100}}), 0) << "the tanks strike first";
}

TEST(CombatResolverTest, UnitsWithoutHealthDieAtOnce) {
    TestAttack attack({{"u_tank.1", 10}}, {{"u_test.1", 10}, {"u_rocket.1", 10}});
    // A changed copy, so that the config and the other defenders keep their health.
    ConfigArmyUnit ghost = *attack.World.Config.GetArmyUnit("u_test.1");
    ghost.Health = 0;
    // Takes the place of the u_rocket.1. The first round has not been fought yet, so the army
    // enters it with this stack.
    attack.Combat->Input().Defenders()[0].StartingArmyUnits().Set(
        1, std::make_shared<ArmyUnits>(std::make_shared<const ConfigArmyUnit>(ghost), 10));
    EXPECT_TRUE(attack.NextRound());
    // Of the 20 defenders just the 10 without health are gone.
    EXPECT_EQ(attack.Combat->DefendersCount(), 10);
}

TEST(CombatResolverTest, WhoIsReinforcedCanBeHitAgain) {
    TestAttack attack({{"u_tank.1", 100}}, {{"u_test.1", 1}});
    // Keeps the defenders in the combat after the only unit at home has died.
    const OutArmy& ally = attack.Arrive(attack.World.Cleo, {{"u_truck.2", 100}});
    CombatOps::ReinforceCombat(attack.World.State, attack.Base, *attack.Combat, ally, attack.Now);
    const CombatRoundArmy* home = nullptr;
    // Stops in the very round in which the army falls. One round later it would have been cleared
    // from the list, and reinforcements would no longer find it. The pointer is fetched anew each
    // time, since a round may move the armies in memory.
    do {
        attack.NextRound();
        home = &attack.Combat->Data().LastRound->Defenders.front();
    } while (home->HasUnits());
    EXPECT_FALSE(home->Alive);

    CombatOps::AddUnitsToCombat(*attack.Combat, attack.Now, attack.Home.Id(),
                                ListOf(attack.World.Config, {{"u_test.1", 10}}));
    attack.NextRound();
    home = &attack.Combat->Data().LastRound->Defenders.front();
    // Being alive is not enough: the damage shows that the army gets its share of the hits again.
    EXPECT_TRUE(home->Alive);
    EXPECT_GT(home->CombatUnits.at(0).DamageTaken, 0);
}

TEST(CombatResolverTest, ReinforcementsWaitForTheirTimeAndAreLostWithTheirArmy) {
    TestAttack attack({{"u_test.1", 50}}, {{"u_test.1", 50}});
    const auto add = [&](const Guid& army, std::int64_t time) {
        CombatOps::AddUnitsToCombat(*attack.Combat, time, army, ListOf(attack.World.Config, {{"u_tank.1", 7}}));
    };
    const auto tanks = [&] {
        return MapOf(attack.Combat->Result().ResultingDefenders().At(attack.Home.Id()).TotalArmyUnits())["u_tank.1"];
    };
    // Due exactly at the time of the second round, which is early enough.
    add(attack.Home.Id(), attack.Now + 2 * attack.World.Config.Consts.CombatRoundDuration);
    attack.NextRound();
    EXPECT_EQ(tanks(), 0);
    attack.NextRound();
    EXPECT_EQ(tanks(), 7);
    // The 50 from the start and the 7 that came later.
    EXPECT_EQ(attack.Combat->Data().TotalDefenderUnits, 57U);

    // Somebody has to go on defending when Ben's army leaves, or there would be no further round
    // to look at.
    const OutArmy& ally = attack.Arrive(attack.World.Cleo, {{"u_truck.2", 100}});
    CombatOps::ReinforceCombat(attack.World.State, attack.Base, *attack.Combat, ally, attack.Now);
    CombatOps::InstantWithdrawPlayerFromCombat(*attack.Combat, attack.World.Ben, attack.Now);
    add(attack.Home.Id(), attack.Now);
    attack.NextRound();
    // The second 7 do not count towards the total, as their army fights no more. They are marked
    // as added all the same, so that no later round tries them again.
    EXPECT_EQ(tanks(), 7);
    EXPECT_TRUE(attack.Combat->Input().Defenders()[0].AdditionalUnits()[1].AddedToCombat());
}

TEST(CombatResolverTest, AnArmyLeavesRightBeforeTheRoundOfItsTime) {
    TestAttack attack({{"u_test.1", 50}}, {{"u_test.1", 50}});
    attack.NextRound();
    // Two rounds' notice: the army still fights in the next one and is gone before the one after
    // that.
    CombatOps::WithdrawPlayerFromCombat(attack.World.Config, *attack.Combat, attack.World.Ann, 2, attack.Now);
    const CombatResultArmy& result = attack.Combat->Result().ResultingAttackers().At(attack.Attacker.Id());
    EXPECT_TRUE(attack.NextRound());
    EXPECT_FALSE(result.Withdrawn());
    EXPECT_TRUE(attack.Combat->Data().Withdrawn.empty());

    // With the only attacker gone there is nobody left to fight.
    EXPECT_FALSE(attack.NextRound());
    EXPECT_TRUE(result.Withdrawn());
    EXPECT_EQ(result.TimeAtPOI(), TestWorld::NowSeconds);
    EXPECT_THAT(attack.Combat->Data().Withdrawn, testing::ElementsAre(&attack.Combat->Input().Attackers()[0]));
    // The combat has not been ended, so this round still begins, and beginning it empties the
    // list.
    attack.NextRound();
    EXPECT_TRUE(attack.Combat->Data().Withdrawn.empty()) << "it goes home once";
}

// Whoever had it withdrawn knows that already.
TEST(CombatResolverTest, AnArmyThatLeftAtOnceIsNotReportedAgain) {
    TestAttack attack({{"u_test.1", 50}}, {{"u_test.1", 50}});
    CombatOps::InstantWithdrawPlayerFromCombat(*attack.Combat, attack.World.Ann, attack.Now);
    // The army was marked when it withdrew, so HasLeft finds the mark and does not put it into the
    // list.
    EXPECT_FALSE(attack.NextRound());
    EXPECT_TRUE(attack.Combat->Data().Withdrawn.empty());
    EXPECT_EQ(attack.Combat->Input().Attackers()[0].JoinTime(), 0) << "it has never fought";
}

// They are promoted, for instance, while the base is under attack.
TEST(CombatResolverTest, UnitsThatLeftHomeInTheMeantimeCannotDieThere) {
    TestAttack attack({{"u_tank.2", 1000}}, {{"u_test.1", 100}});
    // 100 units fight while only 2 are still at home.
    attack.Home.Units()[0].SetAmount(2);
    while (attack.NextRound()) {
    }
    // More die in the combat than home holds. What is taken away is capped at what is there, so
    // the list ends up empty and not below zero.
    EXPECT_TRUE(attack.Home.Units().Empty());
}

TEST(CombatResolverTest, ADecidedCombatIsNotFoughtOn) {
    TestAttack attack({{"u_test.1", 50}}, {{"u_test.1", 50}});
    attack.NextRound();
    // Sets the winner, and with a winner ResolveCombatRound returns before it notes the time of a
    // round.
    attack.End();
    EXPECT_FALSE(attack.NextRound());
    EXPECT_EQ(attack.Combat->Result().RoundTimes().Count(), 1);
}

TEST(CombatResolverTest, PrecisionIsCutTowardsMinusInfinity) {
    const auto sixteenths = [](float value) {
        // Times 16, a value cut to four fractional bits is a whole number: 1.999 becomes 31/16.
        // The negative case shows the direction, as -0.001 goes to -1/16 and not to 0.
        return (CombatResolver::RoundToPrecision(FixedPoint::FromFloat(value), 4) * 16).FloorToInt();
    };
    EXPECT_EQ(sixteenths(1.999f), 31);
    EXPECT_EQ(sixteenths(0.0624f), 0);
    EXPECT_EQ(sixteenths(-0.001f), -1);
}

// ======== any combat ========

// Armies of two guilds fight over Ben's base. They come, come home and withdraw as chance has it; the same seed gives
// the same combat. Some are protected as well as they are attacked.
class ChanceCombat {
    // Has to stay the first member: the IDs of combat and home are drawn from it while the members
    // are being initialised.
    std::mt19937 m_random;

public:
    explicit ChanceCombat(std::uint32_t seed) : m_random(seed) {
        PutRecord(world.Config.Skills, {.ID = "sk_armour.[$x=0-20]",
                                        .Effect = CapabilityEffect::UnitHealthBonus,
                                        .EffectDetail = std::string(Strings::CONFIG_ALL),
                                        .ValueFormula = "[$x*0.1]",
                                        .Type = SkillType::Player});
        world.Config.ClearCaches();

        // What the home army starts with is noted at once, since its units die during the fight.
        home.Units().CopyFrom(SomeUnits());
        brought[home.Id()] = MapOf(home.Units());
        const ArmyBase* const defender = &home;
        CombatOps::SetOriginators(world.State, world.Config, *combat, base, NewArmy(TestWorld::FirstGuild),
                                  {&defender, 1}, now);
    }

    // Answers whether there is another one.
    bool NextRound() {
        // Whatever happens between two rounds happens one second after the last. The rest is added
        // below, so rounds stay exactly one round duration apart.
        now += 1;
        // The order of the draws belongs to the combat: one draw more or less here changes all
        // that follows for the same seed. The guild is 1 or 2, so either side can get help.
        if (world.State.Armies().Count() < 10 && Chance(3))
            CombatOps::ReinforceCombat(world.State, base, *combat, NewArmy(1 + Below(2)), now);
        if (Chance(20)) ComeHome();
        if (Chance(100) && CombatOps::TestWithdrawPlayerFromCombat(*combat, world.Ben, 2) == Status::OK)
            CombatOps::WithdrawPlayerFromCombat(world.Config, *combat, world.Ben, Below(4), now);
        now += world.Config.Consts.CombatRoundDuration - 1;
        return CombatOps::ResolveCombatRound(world.State, world.Config, *combat, now);
    }

    TestWorld world;
    std::int64_t now = TestWorld::NowSeconds;
    // Uses now and, through NewId, m_random, so both have to be declared before it.
    std::shared_ptr<Combat> combat =
        std::make_shared<Combat>(NewId(), CombatInput::Values{.POIType = POI::POIType::PlayerBase, .StartTime = now});
    const POI& base = *world.Map.TryGetPOI(TestWorld::BensBase);
    PlayerArmy& home = world.Ben.Armies().Emplace(NewId(), TestWorld::BenId, PlayerArmyType::Base);
    // Counted apart from the combat, to hold its dead and its survivors against.
    std::map<Guid, Units> brought;  // by the armies, in all

private:
    // Uses the generator's raw output, which the standard fixes, and not a library distribution,
    // whose results may differ from one implementation to another.
    std::int32_t Below(std::uint32_t end) { return static_cast<std::int32_t>(m_random() % end); }
    bool Chance(std::uint32_t oneIn) { return Below(oneIn) == 0; }
    Guid NewId() {
        Guid::Bytes bytes{};
        for (std::uint8_t& byte : bytes) byte = static_cast<std::uint8_t>(m_random());
        return Guid(bytes);
    }

    // Each of the twelve types is in with a chance of one in three, mostly with 1 to 30 units and
    // now and then with up to 300. An army without units would be no use, so one tank stands in.
    UnitList SomeUnits() {
        UnitList units;
        for (const char* const type : {"u_test", "u_sniper", "u_rocket", "u_tank", "u_buggy", "u_truck"})
            for (const char* const level : {".1", ".2"})
                if (Chance(3))
                    units.Emplace(world.Config.GetArmyUnit(std::string(type) + level), 1 + Below(Chance(5) ? 300 : 30));
        if (units.Empty()) units.Emplace(world.Config.GetArmyUnit("u_tank.1"), 1);
        return units;
    }
    OutArmy& NewArmy(std::int64_t guildId) {
        // Each new army brings a player of its own, so the count has grown by the next call and
        // gives a new id.
        const std::int64_t id = 100 + world.State.Players().Count();
        Player& player =
            world.State.Players().Add(id, std::make_shared<Player>(id, Player::Values{.GuildId = guildId}));
        // One in three players draws a level from 0 to 14, which is a protection of 0 to 1.4; the
        // others have none.
        player.Skills().Emplace(world.Config.GetSkill(FormatText("sk_armour.{0}", Chance(3) ? Below(15) : 0)));
        return NewArmyOf(id);
    }
    OutArmy& NewArmyOf(std::int64_t playerId) {
        const auto army = std::make_shared<OutArmy>(
            NewId(), playerId, OutArmy::SettingOut(OutArmyType::Traveling, TestWorld::Now, Duration(60)));
        army->Units().CopyFrom(SomeUnits());
        army->Heroes().Add(HeroOps::CreateHero(world.Config, Chance(2) ? "u_general.1" : "u_rambo.1"));
        brought[army->Id()] = MapOf(army->Units());
        return world.State.Armies().Add(army->Id(), army);
    }
    // The units are at home at once, and fight from the next round on.
    void ComeHome() {
        // Ben's units join his home army in the combat, in the real list and in brought alike. The
        // army itself is removed last, because its units are read until then.
        const OutArmy& army = NewArmyOf(world.Ben.Id());
        CombatOps::ReinforceCombat(world.State, base, *combat, army, now);
        ArmyExt::AddUnits(home.Units(), army.Units());
        for (const auto& [id, amount] : MapOf(army.Units())) brought[home.Id()][id] += amount;
        world.State.Armies().Remove(army.Id());
    }
};

// Taken before and after a replay, to show that the replay has left the real armies alone.
std::string RealArmies(const ChanceCombat& fight) {
    std::string text = fight.home.ToString();
    for (const auto& [id, army] : fight.world.State.Armies()) text += "\n" + army.ToString();
    return text;
}

// Fights to the end and answers what each round has left. Few combats last longer than this.
std::vector<std::string> Fight(
    ChanceCombat& fight, const std::function<void()>& afterEachRound = [] {}) {
    std::vector<std::string> pictures;
    for (bool goesOn = true; goesOn;) {
        // A fight that is still undecided is cut off after 101 rounds, as the size is 100 by then.
        // It is ended below like the others, so the last string is the outcome in either case.
        goesOn = fight.NextRound() && pictures.size() < 100;
        // Called before the next round can clear away armies that have just fallen.
        afterEachRound();
        pictures.push_back(Picture(*fight.combat));
    }
    CombatOps::EndCombat(fight.world.State, fight.world.Config, *fight.combat, TimePoint::FromVal(fight.now));
    pictures.push_back(Outcome(*fight.combat));
    return pictures;
}

class AnyCombatTest : public testing::TestWithParam<std::uint32_t> {};
// The seeds are 0 to 24.
INSTANTIATE_TEST_SUITE_P(Seeds, AnyCombatTest, testing::Range(0U, 25U));

TEST_P(AnyCombatTest, NoUnitIsLostOrWonOnTheWay) {
    ChanceCombat fight(GetParam());
    std::map<Guid, Units> dead;
    // Casualties are those of a single round, so they are added up here. An army's dead and its
    // living must then give the total in its result: of 30 units brought, 4 dead leave 26.
    Fight(fight, [&] {
        for (const CombatSide& side : CombatSide::Of(*fight.combat)) {
            std::uint32_t alive = 0;
            for (const CombatRoundArmy& army : side.RoundArmies()) {
                const Guid& id = army.CombatArmy->ArmyId();
                for (const auto& [unitId, deaths] : army.Casualties) dead[id][unitId] += deaths;
                // A copy, so that the living are not counted among the dead.
                Units accounted = dead[id];
                for (const CombatArmyUnits& stack : army.CombatUnits) {
                    EXPECT_GT(stack.Amount, 0);
                    accounted[stack.Config->ID] += stack.Amount;
                    alive += static_cast<std::uint32_t>(stack.Amount);
                }
                EXPECT_EQ(accounted, MapOf(side.Results.At(id).TotalArmyUnits()));
            }
            EXPECT_EQ(side.TotalUnitsAlive, alive);
        }
    });

    // The real armies have lost just the same.
    for (const auto& [id, units] : fight.brought) {
        const OutArmy* const out = fight.world.State.Armies().Find(id);
        if (!out && id != fight.home.Id()) continue;  // it came home
        Units left = dead[id];
        for (const auto& [unitId, amount] : MapOf(out ? out->Units() : fight.home.Units())) {
            // A type whose last unit has died must be gone from the list, not stand there with 0.
            EXPECT_GT(amount, 0);
            left[unitId] += amount;
        }
        // Dead and left over together are what the army brought, including units that came home
        // later.
        EXPECT_EQ(left, units);
    }
}

TEST_P(AnyCombatTest, IsTheSameForTheSameSeedAndWhenItIsReplayed) {
    ChanceCombat fight(GetParam());
    const std::vector<std::string> pictures = Fight(fight);
    ChanceCombat again(GetParam());
    EXPECT_EQ(Fight(again), pictures);

    // The replay starts from the stored report and shares no state with the fight that has just
    // ended.
    Combat replay(*fight.world.Map.TryGetCombatReport(fight.combat->Input().Id()));
    const std::string armies = RealArmies(fight);
    CombatOps::PrepareCombatSimulation(replay);
    bool goesOn = true;
    // The last string is the outcome and not a round, so the loop stops before it.
    for (std::size_t round = 0; round + 1 != pictures.size(); ++round) {
        ASSERT_TRUE(goesOn);
        goesOn = CombatOps::RunSingleCombatSimulationRound(fight.world.State, fight.world.Config, replay);
        ASSERT_EQ(Picture(replay), pictures[round]) << "round " << round;
    }
    // If the fight was cut off, the replay would still go on here and has no outcome of its own to
    // compare.
    if (!goesOn) {
        EXPECT_EQ(Outcome(replay), pictures.back());
    }
    EXPECT_EQ(RealArmies(fight), armies);
}

}  // namespace
}  // namespace Korrin::Engine::Core

/*
 * Checks how a combat counts its units, finds its players, takes reinforcements, resolves config
 * records and is copied for a replay. Most cases start from the CombatTest fixture, whose input
 * and result differ on purpose, so that a count shows which of the two it came from. The tests
 * change the combat directly and resolve no rounds.
 */
#include "Engine/Core/combat/Combat.h"

#include "Base/Errors.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/combat/CombatAdditionalUnits.h"
#include "Engine/Core/combat/CombatArmy.h"
#include "Engine/Core/combat/CombatReport.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Skill.h"

namespace Korrin::Engine::Core {
namespace {

using CombatStatus = CombatResult::CombatStatus;

const Guid AttackerId = Guid::Parse("00000000-0000-0000-0000-000000000001");
const Guid DefenderId = Guid::Parse("00000000-0000-0000-0000-000000000002");

// A list with a single entry, so the tests can read the amount back at index 0.
UnitList Units(std::int32_t amount) {
    UnitList units;
    units.Emplace("u_test.1", amount);
    return units;
}

// Ten attackers against twenty defenders; three and none are left.
struct CombatTest : testing::Test {
    // Only the attackers get an entry in the result. The defenders have none, so a count taken
    // from the result gives 3 against 0, and one taken from the input gives 10 against 20.
    CombatTest() {
        combat->Input().Attackers().Emplace(CombatArmy::Values{.PlayerId = 7, .ArmyId = AttackerId}, Units(10),
                                            HeroList());
        combat->Input().Defenders().Emplace(CombatArmy::Values{.PlayerId = 8, .ArmyId = DefenderId}, Units(20),
                                            HeroList());
        auto& left = combat->Result().ResultingAttackers().Add(
            AttackerId, std::make_shared<CombatResultArmy>(AttackerId, CombatResultArmy::Values{.PlayerId = 7}));
        left.ArmyUnits().Emplace("u_test.1", 3);
    }

    std::shared_ptr<Combat> combat = std::make_shared<Combat>(Guid::Random(), CombatInput::Values{});
};

// Until a side has won, the counts come from the input, and after that from the survivors in the
// result. Unresolved and RoundsMismatch therefore still give 10 and 20. AttackersWon is expected
// to be true for both finished statuses here, as the survivors are 3 to 0 in either case.
TEST_F(CombatTest, UnitsAreCountedWhereTheyStand) {
    const struct {
        CombatStatus status;
        std::int32_t attackers, defenders;
        bool won;
    } cases[] = {
        {CombatStatus::NotStarted, 10, 20, false},     {CombatStatus::Unresolved, 10, 20, false},
        {CombatStatus::RoundsMismatch, 10, 20, false}, {CombatStatus::AttackersWon, 3, 0, true},
        {CombatStatus::DefendersWon, 3, 0, true},
    };
    for (const auto& at : cases) {
        combat->Result().SetStatus(at.status);
        EXPECT_EQ(combat->AttackersCount(), at.attackers) << ToText(at.status);
        EXPECT_EQ(combat->DefendersCount(), at.defenders) << ToText(at.status);
        EXPECT_EQ(combat->AttackersWon(), at.won) << ToText(at.status);
    }
    // The new round has no armies in it, so no attacker counts as alive, although the result still
    // lists three survivors.
    combat->Data().LastRound.emplace();
    EXPECT_FALSE(combat->AttackersAlive());
}

TEST_F(CombatTest, WhoTakesPart) {
    EXPECT_TRUE(combat->IsPlayerInCombat(7));
    EXPECT_TRUE(combat->IsPlayerInCombat(8));
    EXPECT_FALSE(combat->IsPlayerInCombat(9));
    EXPECT_TRUE(combat->GetHeroes(AttackerId).empty());
}

// The second call names an army that isn't in the combat. It must neither throw nor change
// anything, so the defender ends up with one addition and the attacker with none.
TEST_F(CombatTest, ReinforcementsAreCopies) {
    const UnitList sent = Units(5);
    combat->ReinforceArmy(DefenderId, 100, sent);
    combat->ReinforceArmy(Guid::Random(), 100, sent);
    const CombatArmy& defender = combat->Input().Defenders()[0];
    ASSERT_EQ(defender.AdditionalUnits().Count(), 1);
    EXPECT_EQ(defender.AdditionalUnits()[0].TimeAdded(), 100);
    EXPECT_EQ(defender.AdditionalUnits()[0].ArmyUnits()[0].Amount(), 5);
    // The list that was sent must keep its five units after being added.
    EXPECT_EQ(sent[0].Amount(), 5);
    EXPECT_TRUE(combat->Input().Attackers()[0].AdditionalUnits().Empty());
}

// Without a chosen hero the whole list fights. With one, only the hero of that id is kept, so an
// id that isn't on the list, such as h_c.1, leaves the army with no hero at all.
TEST(CombatArmyTest, AtHomeOnlyTheChosenHeroFights) {
    HeroList heroes;
    heroes.Emplace("h_a.1");
    heroes.Emplace("h_b.1");
    const auto heroesWith = [&](std::optional<std::string_view> defenceHero) {
        const CombatArmy army({}, UnitList(), heroes, defenceHero);
        std::string ids;
        for (const Hero& hero : army.Heroes()) ids += hero.ConfigId() + " ";
        return ids;
    };
    EXPECT_EQ(heroesWith({}), "h_a.1 h_b.1 ");
    EXPECT_EQ(heroesWith("h_b.1"), "h_b.1 ");
    EXPECT_EQ(heroesWith("h_c.1"), "");
    EXPECT_EQ(heroesWith(""), "");
}

// As a store gives it back.
TEST_F(CombatTest, FindsTheRecordsOfAllThatTookPart) {
    const Config config = Config::TestConfig();
    HeroList heroes;
    heroes.Emplace("u_rambo.1", std::vector{HeroSkill("hs_ra.1", 0)});
    CombatArmy& army = combat->Input().Defenders().Emplace(CombatArmy::Values{}, Units(5), heroes);
    army.Skills().Emplace("sk_army_load_1.1");
    army.Boosts().Emplace("bu_army_speed_3600", 0, 3600);
    army.AdditionalUnits().Emplace(100, Units(3));
    // The fixture has already put survivors into this entry. Adding total units and kills gives
    // each of the three lists a first element for the loop at the end to look at.
    CombatResultArmy& result = combat->Result().ResultingAttackers().At(AttackerId);
    result.TotalArmyUnits().Emplace("u_test.1", 3);
    result.Kills().Emplace("u_test.1", 3);

    combat->Input().ResolveConfig(config);
    combat->Result().ResolveConfig(config);
    // The config keeps one record for each id, so the checks below compare pointers: each list
    // must hold this very record, not an equal one.
    const auto unit = config.GetArmyUnit("u_test.1");
    EXPECT_EQ(combat->Input().Attackers()[0].StartingArmyUnits()[0].Config(), unit);
    EXPECT_EQ(army.StartingArmyUnits()[0].Config(), unit);
    EXPECT_EQ(army.AdditionalUnits()[0].ArmyUnits()[0].Config(), unit);
    EXPECT_EQ(army.Heroes()[0].Skills()[0].Config, config.GetHeroSkill("hs_ra.1"));
    EXPECT_TRUE(army.Skills()[0].Config() && army.Boosts()[0].Config());
    for (const UnitList* const units : {&result.ArmyUnits(), &result.TotalArmyUnits(), &result.Kills()})
        EXPECT_EQ((*units)[0].Config(), unit);
}

TEST_F(CombatTest, AReplayWorksOnACopyOfTheReport) {
    CombatResultArmy& recorded = combat->Result().ResultingAttackers().At(AttackerId);
    recorded.Cargo().Add("t_rss_a", 5);
    Combat replay(CombatReport{Share(combat->Input()), Share(combat->Result())});
    const CombatResultArmy& copy = replay.Result().ResultingAttackers().At(AttackerId);
    EXPECT_EQ(copy.Cargo(), recorded.Cargo());
    // Emptying the replay's containers shows that they are its own. The combat isn't finished, so
    // its defenders are still counted from the input and must remain 20.
    replay.Result().ResultingAttackers().Clear();
    replay.Input().Defenders().Clear();
    EXPECT_EQ(combat->DefendersCount(), 20);
    EXPECT_EQ(recorded.ArmyUnits()[0].Amount(), 3);
}

// Either part being null must be refused at construction, whichever of the two it is.
TEST_F(CombatTest, NeedsBothOfItsParts) {
    EXPECT_THROW(Combat(nullptr, std::make_shared<CombatResult>(Guid())), ArgumentError);
    EXPECT_THROW(Combat(std::make_shared<CombatInput>(Guid(), CombatInput::Values{}), nullptr), ArgumentError);
}

}  // namespace
}  // namespace Korrin::Engine::Core

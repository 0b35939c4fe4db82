#include "Engine/Core/combat/Combat.h"

#include "Base/Errors.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/combat/CombatAdditionalUnits.h"
#include "Engine/Core/combat/CombatArmy.h"
#include "Engine/Core/combat/CombatResultArmy.h"

namespace Korrin::Engine::Core {
namespace {

using CombatStatus = CombatResult::CombatStatus;

const Guid AttackerId = Guid::Parse("00000000-0000-0000-0000-000000000001");
const Guid DefenderId = Guid::Parse("00000000-0000-0000-0000-000000000002");

UnitList Units(std::int32_t amount) {
    UnitList units;
    units.Emplace("u_test.1", amount);
    return units;
}

// Ten attackers against twenty defenders; three and none are left.
struct CombatTest : testing::Test {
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
    combat->Data().LastRound.emplace();
    EXPECT_FALSE(combat->AttackersAlive());
}

TEST_F(CombatTest, WhoTakesPart) {
    EXPECT_TRUE(combat->IsPlayerInCombat(7));
    EXPECT_TRUE(combat->IsPlayerInCombat(8));
    EXPECT_FALSE(combat->IsPlayerInCombat(9));
    EXPECT_TRUE(combat->GetHeroes(AttackerId).empty());
}

TEST_F(CombatTest, ReinforcementsAreCopies) {
    const UnitList sent = Units(5);
    combat->ReinforceArmy(DefenderId, 100, sent);
    combat->ReinforceArmy(Guid::Random(), 100, sent);
    const CombatArmy& defender = combat->Input().Defenders()[0];
    ASSERT_EQ(defender.AdditionalUnits().Count(), 1);
    EXPECT_EQ(defender.AdditionalUnits()[0].TimeAdded(), 100);
    EXPECT_EQ(defender.AdditionalUnits()[0].ArmyUnits()[0].Amount(), 5);
    EXPECT_EQ(sent[0].Amount(), 5);
    EXPECT_TRUE(combat->Input().Attackers()[0].AdditionalUnits().Empty());
}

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

TEST_F(CombatTest, NeedsBothOfItsParts) {
    EXPECT_THROW(Combat(nullptr, std::make_shared<CombatResult>(Guid())), ArgumentError);
    EXPECT_THROW(Combat(std::make_shared<CombatInput>(Guid(), CombatInput::Values{}), nullptr), ArgumentError);
}

}  // namespace
}  // namespace Korrin::Engine::Core

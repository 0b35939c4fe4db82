#include "Engine/Core/combat/CombatKills.h"

#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/config/Config.h"

namespace Korrin::Engine::Core {
namespace {

const Guid FirstComesFirst = Guid::Parse("00000000-0000-0000-0000-000000000000");
const Guid SecondComesFirst = Guid::Parse("00000001-0000-0000-0000-000000000000");

// Two armies have dealt damage to one with ten units of 100 health each.
struct KillsTest : testing::Test {
    // "3+7": the kills of the first and of the second dealer.
    std::string KillsFor(FixedPoint first, FixedPoint second, const Guid& combatId = FirstComesFirst,
                         const char* hitUnit = "u_test.1") {
        const auto combat = std::make_shared<Combat>(combatId, CombatInput::Values{});
        auto& dealers = combat->Result().ResultingAttackers();
        auto& takers = combat->Result().ResultingDefenders();
        const FixedPoint damage[] = {first, second};
        for (std::uint8_t i = 0; i != 2; ++i) {
            const Guid id({i});
            dealers.Add(id, std::make_shared<CombatResultArmy>(id, CombatResultArmy::Values{}))
                .Kills()
                .Emplace(config.GetArmyUnit("u_tank.1"), 99);
            auto& dealt = combat->Data().DamageDealt[id];
            if (damage[i] != 0) dealt.Add(hitUnit, damage[i]);
        }
        takers.Add(Guid(), std::make_shared<CombatResultArmy>(Guid(), CombatResultArmy::Values{}))
            .TotalArmyUnits()
            .Emplace(config.GetArmyUnit("u_test.1"), 10);

        CombatResolver::CalculateKills(config, *combat, dealers, takers);
        const auto kills = [&](std::uint8_t i) {
            const UnitList& units = dealers.At(Guid({i})).Kills();
            return units.Empty() ? 0 : units[0].Amount();
        };
        return FormatText("{0}+{1}", kills(0), kills(1));
    }

    Config config = Config::TestConfig();
};

TEST_F(KillsTest, AreSharedByTheDamage) {
    EXPECT_EQ(KillsFor(0, 0), "0+0");
    EXPECT_EQ(KillsFor(300, 700), "3+7");
    EXPECT_EQ(KillsFor(40, 0), "0+0");
    EXPECT_EQ(KillsFor(5000, 0), "10+0");
    // The half of a unit that the first does not get counts as half a point of damage for the second.
    EXPECT_EQ(KillsFor(FixedPoint::FromFloat(249.7F), FixedPoint::FromFloat(249.6F)), "2+3");
    EXPECT_EQ(KillsFor(300, 700, FirstComesFirst, "u_tank.1"), "0+0") << "nobody had any";
}

// Half a unit is rounded up for the first, and taken off the next.
TEST_F(KillsTest, TheCombatsIdDecidesWhoComesFirst) {
    EXPECT_EQ(KillsFor(250, 750, FirstComesFirst), "3+7");
    EXPECT_EQ(KillsFor(250, 750, SecondComesFirst), "2+8");
    EXPECT_EQ(KillsFor(5000, 5000, FirstComesFirst), "10+0");
    EXPECT_EQ(KillsFor(5000, 5000, SecondComesFirst), "0+10");
}

}  // namespace
}  // namespace Korrin::Engine::Core

/*
 * Checks the order, the limits and the counting of boosts against a small economy built anew in
 * each test. The first test is about time: ties, and ends that fall exactly on a limit. The second
 * is about one boost whose skills differ in detail and type, before and after its record is
 * resolved.
 */
#include "Engine/Core/economy/BoostOps.h"

#include "Engine/Core/economy/TestEconomy.h"
#include "Engine/Core/values/CoreError.h"

namespace Korrin::Engine::Core {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr auto Mining = CapabilityEffect::MiningSpeed;
constexpr auto Army = CapabilityEffect::ArmySpeed;

TEST(BoostOpsTest, TheFirstToEndComesFirst) {
    TestEconomy world;
    // The numbers are start and end, as the ends expected below show: 200, 100 and 100. `early`
    // and `equallyEarly` differ only in their start, so their order can come from nothing but the
    // list.
    const Boost& late = world.AddBoost(Army, 0, 200);
    const Boost& early = world.AddBoost(Army, 50, 100);
    const Boost& equallyEarly = world.AddBoost(Army, 0, 100);
    EXPECT_EQ(BoostOps::GetFirstToExpire(world.Player.Boosts()), &early);
    EXPECT_EQ(BoostOps::GetFirstToExpire(ObjectModel::ChildEntityList<Boost>()), nullptr);

    // Added only now, because its end at 70 would make it the first to expire above. From here on
    // it shows that other effects are left out.
    world.AddBoost(Mining, 0, 70);
    const auto expiring = [&](std::optional<std::int64_t> until) {
        return BoostOps::GetExpiringBoosts(world.Config, world.Player, Army, {}, until);
    };
    EXPECT_THAT(expiring({}), ElementsAre(&early, &equallyEarly, &late));
    EXPECT_THAT(expiring(101), ElementsAre(&early, &equallyEarly));
    // The limit is strict: an end at 100 is before 101 but not before 100.
    EXPECT_THAT(expiring(100), IsEmpty());
    EXPECT_THAT(BoostOps::RunningExpiries(world.Config, world.Player, Army, {}, 99), ElementsAre(100, 100, 200));
    EXPECT_THAT(BoostOps::RunningExpiries(world.Config, world.Player, Army, {}, 100), ElementsAre(200));

    // The first in the player's list is wanted here, not the first to end.
    EXPECT_EQ(BoostOps::GetFirstBoostForEffect(world.Config, world.Player, Army, {}), &late);
    EXPECT_EQ(BoostOps::GetFirstBoostForEffect(world.Config, world.Player, CapabilityEffect::ArmyLoad, {}), nullptr);
}

TEST(BoostOpsTest, ABoostWithSeveralSkills) {
    TestEconomy world;
    PutRecord(world.Config.Skills,
              {.ID = "sk_a.1", .Effect = Mining, .EffectDetail = "t_rss_a,t_rss_b", .Type = SkillType::Boost});
    PutRecord(world.Config.Skills, {.ID = "sk_b.1", .Effect = Mining, .EffectDetail = "*", .Type = SkillType::Boost});
    PutRecord(world.Config.Skills, {.ID = "sk_c.1", .Effect = Army, .EffectDetail = "*", .Type = SkillType::Player});
    PutRecord(world.Config.Boosts, {.ID = "bu_a", .Skills = "sk_a.1,sk_b.1,sk_c.1"});

    // A new boost knows just the ID of its record, so asking for its effects has to throw until
    // ResolveConfig has run.
    Boost& boost = world.Player.Boosts().Emplace("bu_a", 0, 100);
    EXPECT_THROW(BoostOps::GetBoostEffects(world.Config, boost), CoreError);
    boost.ResolveConfig(world.Config);
    EXPECT_THAT(BoostOps::GetBoostEffects(world.Config, boost), ElementsAre(Mining, Army));
    EXPECT_THAT(BoostOps::GetBoostEffects(world.Config, *boost.Config()), ElementsAre(Mining, Mining, Army));

    const auto count = [&](CapabilityEffect effect, std::string_view detail) {
        return BoostOps::GetExpiringBoosts(world.Config, world.Player, effect, detail).size();
    };
    // Both mining skills fit: one lists this resource, the other takes any detail through "*". For
    // a resource that is not listed, or for no detail, only the "*" skill is left.
    EXPECT_EQ(count(Mining, "t_rss_b"), 2);
    EXPECT_EQ(count(Mining, "t_rss_c"), 1);
    EXPECT_EQ(count(Mining, ""), 1);
    EXPECT_EQ(count(Army, ""), 0);  // a player's skill
}

}  // namespace
}  // namespace Korrin::Engine::Core

/*
 * Checks, against the test configuration, that heroes get their record and skills, that lists are
 * made whole or not at all, and that stars follow the level.
 */
#include "Engine/Core/army/HeroOps.h"

#include "Engine/Core/army/Hero.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/values/CoreError.h"

namespace Korrin::Engine::Core {
namespace {

using Ids = std::vector<std::string>;

struct HeroOpsTest : testing::Test {
    const Config config = Config::TestConfig();
};

TEST_F(HeroOpsTest, AHeroBeginsWithTheSkillsOfItsRecord) {
    const auto hero = HeroOps::CreateHero(config, "u_rambo.3");
    EXPECT_EQ(hero->ConfigId(), "u_rambo.3");
    ASSERT_EQ(hero->Skills().Count(), 2);
    EXPECT_EQ(hero->Skills()[0].ConfigId, "hs_ra.1");
    EXPECT_EQ(hero->Skills()[1].ConfigId, "hs_rb.0");
    EXPECT_EQ(hero->Skills()[1].Config, config.GetHeroSkill("hs_rb.0"));
    EXPECT_EQ(hero->Skills()[1].Order, 1);

    // Cloned before the original is cleared: the two skills left in the copy show that it has a
    // list of its own.
    const auto copy = hero->DeepClone();
    hero->Skills().Clear();
    EXPECT_EQ(copy->Skills().Count(), 2);

    // As it comes from a message.
    Hero bare("u_rambo.3", {HeroSkill("hs_rb.0", 7)});
    // Made from ids alone, so the records are looked up here; the order 7 has to survive that.
    bare.ResolveConfig(config);
    EXPECT_EQ(bare.Config(), config.GetHero("u_rambo.3"));
    EXPECT_EQ(bare.Skills()[0].Config, config.GetHeroSkill("hs_rb.0"));
    EXPECT_EQ(bare.Skills()[0].Order, 7);
    EXPECT_THROW(Hero("u_nobody").ResolveConfig(config), CoreError);
}

TEST_F(HeroOpsTest, OneUnknownHeroSpoilsTheList) {
    const Ids known{"u_rambo.1", "u_pilot.2"};
    const auto heroes = HeroOps::GetHeroes(config, known);
    ASSERT_TRUE(heroes);
    EXPECT_EQ(HeroOps::GetHeroIds(*heroes), known);
    EXPECT_EQ(HeroOps::HeroPower(*heroes), 20 + 40);
    // No ids give an empty list, which is not the same as none.
    EXPECT_TRUE(HeroOps::GetHeroes(config, {})->Empty());
    EXPECT_FALSE(HeroOps::GetHeroes(config, Ids{"u_rambo.1", "u_nobody.1"}));
}

TEST_F(HeroOpsTest, OneStarMoreForEveryTenLevels) {
    for (const auto& [level, stars] :
         {std::pair(0, 1), {9, 1}, {10, 2}, {20, 3}, {39, 4}, {40, 5}, {50, 5}, {200, 5}}) {
        // The record gets nothing but an id, so the level has to come from there: u_rambo.39 has
        // level 39.
        const auto record = std::make_shared<const ConfigHero>(ConfigHero{.ID = FormatText("u_rambo.{0}", level)});
        EXPECT_EQ(HeroOps::HeroStars(Hero(record)), stars) << level;
    }
}

}  // namespace
}  // namespace Korrin::Engine::Core

/*
 * Builds a small world per test, gives one effect a formula and checks the numbers that come out
 * for players, structures, heroes, fights and spans of work. Two of the tests weigh their sources
 * by powers of ten, so that a single result shows by its digits which source counted and with how
 * much. Contributions are added to the world first and the query then picks among them by detail,
 * structure, heroes and time. Expected values are exact, because client and server have to agree
 * on them.
 */
#include "Engine/Core/economy/CapabilityOps.h"

#include "Engine/Core/army/Hero.h"
#include "Engine/Core/combat/CombatHero.h"
#include "Engine/Core/economy/TestEconomy.h"
#include "Engine/Core/player/Skill.h"

namespace Korrin::Engine::Core {
namespace {

using CapabilityOps::CapabilityAux;
using CapabilityOps::Query;

// The last test hands this to SecondsForWork, so it has to stay a speed effect.
constexpr auto Effect = CapabilityEffect::ArmySpeed;

// Skills whose value is their level and one more, so that one at level 0 would show.
void AddSkills(Config& config, std::string_view baseId, SkillType type, std::string detail) {
    // One record with a range in its id yields six skills: "sk_player.0" is worth 1 and
    // "sk_player.5" is worth 6.
    PutRecord(config.Skills, {.ID = std::string(baseId) + ".[$x=0-5]",
                              .Effect = Effect,
                              .EffectDetail = std::move(detail),
                              .ValueFormula = "[$x+1]",
                              .Type = type});
}
// Ties a hero skill to the skill that its formula names. The record has to be in the config before
// GetHeroSkill can look it up.
HeroSkill MakeHeroSkill(Config& config, std::string_view id, std::string_view skill) {
    PutRecord(config.HeroSkills, {.ID = std::string(id), .SkillsFormula = std::string(skill)});
    return {config.GetHeroSkill(id), 0};
}

// Each digit of the result belongs to one source: ones to the player's skills, tens to boosts,
// hundreds to heroes, thousands to the structure. A source that leaks into a query it does not
// belong to changes its own digit.
TEST(CapabilityOpsTest, AddsUpWhatContributes) {
    TestEconomy world;
    PutRecord(world.Config.Structures, {.ID = "b_wall.[$x=0-9]"});
    world.SetCapability(Effect, "[$SKILLS+10*$BOOSTS+100*$HEROSKILLS+1000*$STRUCTURE]", "b_wall");
    AddSkills(world.Config, "sk_player", SkillType::Player, "t_rss_a");
    AddSkills(world.Config, "sk_hero", SkillType::Hero, "*");
    world.Player.Skills().Emplace(world.Config.GetSkill("sk_player.1"));
    // At level 0 this skill must add nothing. Were it counted, the row for "t_rss_a" would give 13
    // instead of 12.
    world.Player.Skills().Emplace(world.Config.GetSkill("sk_player.0"));
    world.AddBoost(Effect, 50, 100);
    const Guid wall = world.AddStructure("b_wall.4").Id();

    // The level of the hero's own skill decides, not that of the skill behind it.
    HeroList heroes;
    // "hs_a.1" brings the 3 of "sk_hero.2", while "hs_b.0" is at level 0 and brings nothing
    // although the same skill stands behind it.
    heroes.Emplace("u_ann.1", std::vector{MakeHeroSkill(world.Config, "hs_a.1", "sk_hero.2"),
                                          MakeHeroSkill(world.Config, "hs_b.0", "sk_hero.2")});
    // This one brings the 1 of "sk_hero.0", for its own level is 1. Together the heroes make 3 + 1
    // = 4, hence 400 on top of the boost's 10.
    heroes.Emplace("u_bob.1", std::vector{MakeHeroSkill(world.Config, "hs_c.1", "sk_hero.0")});

    // Without a time the boost counts as 1 and gives 10. With one, it counts from its first second
    // up to but not including its end: 50 is in, 100 is out. The wall adds its level, 4, times
    // 1000; a given level of 0 replaces that 4, and an id that the player does not own adds
    // nothing instead of raising an error.
    const std::tuple<const char*, Query, float> cases[] = {
        {"every boost", {}, 10},
        {"skills for a resource", {.Detail = "t_rss_a"}, 12},
        {"heroes", {.Heroes = &heroes}, 410},
        {"a structure", {.Structure = wall}, 4010},
        {"a structure at another level", {.Structure = wall, .StructureLevel = 0}, 10},
        {"an unknown structure", {.Structure = Guid({99})}, 10},
        {"before the boost", {.Time = 49}, 0},
        {"at its first second", {.Time = 50}, 10},
        {"at its end", {.Time = 100}, 0},
    };
    for (const auto& [what, query, value] : cases)
        EXPECT_EQ(CapabilityOps::GetCapabilityFloatValue(world.Config, world.Player, Effect, query), value) << what;
}

// The structure's formula can ask which resource the query's detail names. The first resource has
// index 0, so a detail that is no resource gives -1 to stay distinct from it.
TEST(CapabilityOpsTest, AStructureKnowsTheResource) {
    TestEconomy world;
    PutRecord(world.Config.Structures, {.ID = "b_wall.[$x=0-9]"});
    PutRecord(
        world.Config.Capabilities,
        {.ID = "c", .Effect = Effect, .StructureBaseID = "b_wall", .StructureValue = "$RSS", .Value = "$STRUCTURE"});
    const Guid wall = world.AddStructure("b_wall.4").Id();
    for (const auto& [detail, index] : {std::pair("t_rss_a", 0), {"t_rss_d", 3}, {"Assault", -1}, {"", -1}})
        EXPECT_EQ(CapabilityOps::GetCapabilityIntValue(world.Config, world.Player, Effect,
                                                       {.Detail = detail, .Structure = wall}),
                  index);
}

// The raw value has 32 fraction bits: 1.5 * 2^32 = 6442450944. Whole numbers are cut towards zero,
// so -0.25 gives 0 and not -1. At 2^31 the two kinds differ: the int32 becomes 0, while the fixed
// point stops at its largest value.
TEST(CapabilityOpsTest, OneValueAsEachKindOfNumber) {
    struct {
        std::string formula;
        float asFloat;
        std::int32_t asInt;
        std::int64_t raw;
    } const cases[] = {
        {"[3/2]", 1.5F, 1, 6442450944},
        {"0.9", 0.9F, 0, 3865470464},  // the float is a little less
        {"-0.25", -0.25F, 0, -1073741824},
        {"[2^31]", 2147483648.0F, 0, std::numeric_limits<std::int64_t>::max()},
        {"-", 0, 0, 0},
    };
    for (const auto& [formula, asFloat, asInt, raw] : cases) {
        TestEconomy world;
        world.SetCapability(Effect, formula);
        EXPECT_EQ(CapabilityOps::GetCapabilityFloatValue(world.Config, world.Player, Effect), asFloat) << formula;
        EXPECT_EQ(CapabilityOps::GetCapabilityIntValue(world.Config, world.Player, Effect), asInt) << formula;
        // The flag follows the whole number and not the fraction, so 0.9 is false.
        EXPECT_EQ(CapabilityOps::GetCapabilityBoolValue(world.Config, world.Player, Effect), asInt > 0) << formula;
        EXPECT_EQ(CapabilityOps::GetCapabilityFixedPointValue(world.Config, world.Player, Effect, {}, {}, {}, {}).Raw(),
                  raw)
            << formula;
    }
}

// The first result, 4132, is 2 from the player's skill, 30 from the unit's "sk_unit.2", 100 from
// the boost and 4000 from the hero's "sk_hero.3". The unit's level 0 skill is left out, or the
// tens would show 4.
TEST(CapabilityOpsTest, InCombatHeroesFaceTheAggressorsClass) {
    TestEconomy world;
    world.SetCapability(Effect, "[$SKILLS+10*$COMPLEMENTARYSKILLS+100*$BOOSTS+1000*$HEROSKILLS]");
    AddSkills(world.Config, "sk_player", SkillType::Player, "Assault");
    AddSkills(world.Config, "sk_unit", SkillType::ArmyUnit, "Assault");
    AddSkills(world.Config, "sk_hero", SkillType::Hero, "Cargo");
    world.Player.Skills().Emplace(world.Config.GetSkill("sk_player.1"));
    world.AddBoost(Effect, 0, 100);
    const std::vector heroes{CombatHero{.ActiveSkills = {MakeHeroSkill(world.Config, "hs_a.1", "sk_hero.3")}}};
    const std::vector unitSkills{world.Config.GetSkill("sk_unit.2"), world.Config.GetSkill("sk_unit.0")};

    const auto value = [&](std::string_view detail, std::string_view aggressor) {
        return CapabilityOps::GetCapabilityFixedPointValue(world.Config, world.Player, Effect, detail, aggressor,
                                                           heroes, unitSkills)
            .FloorToInt();
    };
    EXPECT_EQ(value("Assault", "Cargo"), 4132);
    // With the classes swapped no skill fits any more. The boost remains, since no detail narrows
    // it here.
    EXPECT_EQ(value("Cargo", "Assault"), 100);
}

// Without a boost the value is 1.5: 100 / 1.5 is cut to 66, and 100 * 1.5 is 150. The boost raises
// it to 2.5, but only for a query whose time lies before its end.
TEST(CapabilityOpsTest, FurtherFormulasKnowTheValue) {
    TestEconomy world;
    PutRecord(world.Config.Capabilities, {.ID = ToText(Effect),
                                          .Effect = Effect,
                                          .StructureBaseID = "-",
                                          .Value = "[1.5+$BOOSTS]",
                                          .Aux0 = "[$DISTANCE/$VALUE]",
                                          .Aux1 = "[$DISTANCE*$VALUE]"});
    const auto asInt = [&](CapabilityAux aux, const Query& query = {}) {
        return CapabilityOps::GetCapabilityAuxAsInt(world.Config, world.Player, Effect, query, aux,
                                                    {{"$DISTANCE", 100}});
    };
    EXPECT_EQ(asInt(CapabilityAux::Aux0), 66);
    EXPECT_EQ(asInt(CapabilityAux::Aux1), 150);
    EXPECT_EQ(CapabilityOps::GetCapabilityAuxAsFloat(world.Config, world.Player, Effect, {}, CapabilityAux::Aux0,
                                                     {{"$DISTANCE", 3}}),
              2);
    world.AddBoost(Effect, 0, 100);
    EXPECT_EQ(asInt(CapabilityAux::Aux1, {.Time = 99}), 250);
    EXPECT_EQ(asInt(CapabilityAux::Aux1, {.Time = 100}), 150);
}

// Speed is 1 and grows by 1 with each running boost. Work starts at second 1000, so a boost until
// 1030 does 60 of 100 in 30 seconds and the other 40 take 40 more, 70 in all. A boost that ends
// exactly at 1000 has no effect.
TEST(CapabilityOpsTest, WorkIsFasterWhileABoostRuns) {
    struct {
        std::vector<std::pair<int, int>> boosts;  // from, to
        int work, seconds;
    } const cases[] = {
        {{}, 100, 100},
        {{}, 0, 0},
        {{{900, 1030}}, 100, 70},             // 60 of it in the first 30 seconds
        {{{900, 1050}}, 100, 50},             // ends together with the work
        {{{0, 900}, {1000, 1030}}, 100, 70},  // one that has ended changes nothing
        {{{0, 1000}}, 100, 100},
        {{{900, 1010}, {900, 1030}}, 100, 60},  // 30, then 40, then 30
    };
    for (const auto& [boosts, work, seconds] : cases) {
        TestEconomy world;
        for (const auto& [from, to] : boosts) world.AddBoost(Effect, from, to);
        EXPECT_EQ(CapabilityOps::SecondsForWork(world.Config, world.Player, Effect, {}, work, 1000), seconds)
            << work << " with " << testing::PrintToString(boosts);
    }
}

}  // namespace
}  // namespace Korrin::Engine::Core

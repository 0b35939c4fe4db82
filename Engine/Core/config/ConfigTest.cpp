/*
 * Checks a configuration from its single records up to the whole built-in set. Small tests put
 * master records into an empty Config and ask for levels, which makes the level records on demand
 * and keeps them, so several tests compare addresses as well as values. Others send a
 * configuration through JSON, files, bytes and its hash, mostly comparing the JSON text before and
 * after. The last group walks through the built-in configuration and follows the ids that its
 * records name, so a wrong id or formula in the data fails here.
 */
#include "Engine/Core/config/Config.h"

#include <gtest/gtest.h>

#include <fstream>

#include "Base/Json.h"
#include "Base/TestFolder.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/config/TableBytes.h"
#include "Engine/Core/formula/ExpressionEvaluator.h"
#include "Engine/Core/values/CoreError.h"
#include "Engine/Core/values/ItemCollection.h"

namespace Korrin::Engine::Core {
namespace {

using testing::ElementsAre;
using testing::ThrowsMessage;

// ---- records of a level ----

TEST(ConfigTest, MakesTheRecordOfALevelOnce) {
    const Config config = Config::TestConfig();
    // This is a reference to the pointer that the configuration itself keeps, not a copy, so that
    // its address can be compared below.
    const auto& townHall = config.GetStructure("b_town_hall.3");
    EXPECT_EQ(townHall->ID, "b_town_hall.3");
    EXPECT_EQ(townHall->MasterID, "b_town_hall.[$x=0-9]");
    EXPECT_EQ(townHall->IndexRange(), std::pair(0, 9));
    EXPECT_EQ(townHall->Level(), 3);
    EXPECT_EQ(townHall->BaseID(), "b_town_hall");
    EXPECT_EQ(townHall->Power, 30);
    EXPECT_EQ(townHall->UpgradeTime, 80);
    EXPECT_EQ(townHall->UpgradeCost, "(t_rss_a=300,t_rss_b=150)");
    EXPECT_EQ(townHall->Prereqs, "b_base_tech.2");
    // The same formula gives other prerequisites at each level: none at level 0, "b_base_tech.2"
    // at level 3.
    EXPECT_EQ(config.GetStructure("b_town_hall.0")->Prereqs, "");

    // Ten more records go into the store before the address is compared. Callers hold such
    // references, so adding records must not move the ones already there.
    for (int level = 0; level != 10; ++level) config.GetStructure("b_hospital." + std::to_string(level));
    EXPECT_EQ(&townHall, &config.GetStructure("b_town_hall.3"));
    // Formulas are worked out for level records only, so the master's own time stays 0 although
    // level 3 takes 80.
    EXPECT_EQ(config.GetStructureWithRootID("b_town_hall")->UpgradeTime, 0);  // the master
    // An unknown base id gives null here, whereas the lookups by full id raise an error.
    EXPECT_EQ(config.GetStructureWithRootID("b_none"), nullptr);
}

// The member's type decides how a result is stored. An integer loses its fraction, so 7.99 becomes
// a Power of 7, while the float Value keeps 7 + 0.99 = 7.99.
TEST(ConfigTest, FormulasBecomeTheTypeOfTheirMember) {
    Config config;
    PutRecord(config.Skills, {.ID = "sk_a.[$x=0-9]", .PowerFormula = "[7.99]", .ValueFormula = "[$x+0.99]"});
    PutRecord(config.Mines, {.ID = "m_a.[$x=1-5]", .OutputFormula = "(t_a=1)", .ExpirationFormula = "[3600]"});
    // This formula is malformed, but putting the record in does not evaluate it. The error comes
    // only when a level is asked for.
    PutRecord(config.Skills, {.ID = "sk_b.[$x=0-9]", .PowerFormula = "[1+]"});
    EXPECT_EQ(config.GetSkill("sk_a.7")->Power, 7);
    EXPECT_EQ(config.GetSkill("sk_a.7")->Value, 7.99f);
    EXPECT_EQ(config.GetMine("m_a.1")->Expiration, 3600);
    // A text of items is not a number and counts as 0 without an error.
    EXPECT_EQ(config.GetMine("m_a.1")->Output, 0);
    EXPECT_THROW(config.GetSkill("sk_b.1"), CoreError);
}

// Covers the ways in which an id finds its master: by its own level, by a range, or, for units, by
// falling back to another level's record.
TEST(ConfigTest, FindsTheMasterRecord) {
    Config config;
    // Makes two masters with one base id, "u_test.1/2" and "u_test.2/2". The number before the
    // slash says whose record it is, the one behind it how far the levels run.
    for (const int level : {1, 2})
        PutRecord(config.ArmyUnits,
                  {.ID = FormatText("u_test.{0}/2", level), .Power = level, .BuildTimeFormula = "[$x]"});
    PutRecord(config.Heroes, {.ID = "u_rambo.[$x=1-50]"});
    for (const char* id : {"u_twin.1", "u_twin.2"}) PutRecord(config.Heroes, {.ID = id});
    PutRecord(config.Skills, {.ID = "sk_boost.1", .ValueFormula = "[$x]"});

    EXPECT_EQ(config.GetArmyUnit("u_test.2")->MasterID, "u_test.2/2");
    EXPECT_EQ(config.GetArmyUnit("u_test.9")->MasterID, "u_test.1/2");  // units have any level
    // The formula gets the level that was asked for, 9, and not the 1 of the master that stands
    // in.
    EXPECT_EQ(config.GetArmyUnit("u_test.9")->BuildTime, 9);
    EXPECT_TRUE(config.HasArmyUnit("u_test.2"));
    // Has is stricter than Get for units: level 9 lies outside 0 to 2, so it is denied although a
    // record can be made for it.
    EXPECT_FALSE(config.HasArmyUnit("u_test.9"));
    // A master without a range stands for its own level alone, and its formulas are still
    // evaluated, here with $x = 1.
    EXPECT_EQ(config.GetSkill("sk_boost.1")->Value, 1);

    EXPECT_EQ(config.GetHero("u_rambo.7")->Level(), 7);
    EXPECT_TRUE(config.HasHero("u_rambo.7"));
    EXPECT_TRUE(config.HasHero("u_twin.2"));
    // The range is 1 to 50, so 0 and 60 fall outside it. The bare "u_rambo" has no level at all,
    // which a master with a range does not accept.
    for (const std::string id : {"u_rambo.0", "u_rambo.60", "u_rambo"}) {
        EXPECT_THAT([&] { config.GetHero(id); }, ThrowsMessage<CoreError>("Core failure: Invalid config ID: " + id));
        EXPECT_FALSE(config.HasHero(id)) << id;
    }
    // The id exists, but as a unit; each kind of record is looked up in its own table.
    EXPECT_FALSE(config.HasHero("u_test.1"));
}

// Ids come from peers: "u_test.1", "u_test.01", "u_test.001" and so on are all well-formed.
TEST(ConfigTest, APeerCannotFillTheMemoryWithIds) {
    Config config;
    PutRecord(config.ArmyUnits, {.ID = "u_test.1/2"});
    // These 2001 levels are more than the limit on odd ids that is measured below, so the test can
    // show that levels within a master's range are not held to it.
    PutRecord(config.Structures, {.ID = "b_a.[$x=0-2000]"});

    // "u_test.01" means level 1 but is spelled differently, so it gets a record of its own under
    // exactly that id.
    const auto& odd = config.GetArmyUnit("u_test.01");
    EXPECT_EQ(odd->ID, "u_test.01");
    // Starts at 1 because "u_test.01" already takes one of the places.
    int made = 1;
    const auto makeAll = [&] {
        // Has no end condition: the error ends it. Levels 3 to 1001 succeed, which brings the
        // count from 1 to 1000, and level 1002 is refused.
        for (int level = 3;; ++level, ++made) config.GetArmyUnit("u_test." + std::to_string(level));
    };
    EXPECT_THAT(makeAll, ThrowsMessage<CoreError>(testing::StartsWith("Core failure: Invalid config ID: u_test.")));
    EXPECT_EQ(made, 1000);

    // What players have by playing is still there.
    EXPECT_EQ(&odd, &config.GetArmyUnit("u_test.01"));
    // Level 2 is asked for here for the first time. It lies within 0 to 2, so it can still be made
    // after the limit is reached.
    EXPECT_EQ(config.GetArmyUnit("u_test.2")->Level(), 2);
    for (int level = 0; level <= 2000; ++level) EXPECT_NO_THROW(config.GetStructure("b_a." + std::to_string(level)));
    // An odd spelling is still refused, even though level 1 itself has just been given.
    EXPECT_THROW(config.GetStructure("b_a.+1"), CoreError);
}

// ---- other lookups ----

TEST(ConfigTest, NamesWhatIsMissing) {
    const Config config;
    // Builds the expected message, in which the type's full name is written with points between
    // its parts.
    const auto text = [](const std::string& type, const std::string& id) {
        return "Core failure: No config 'Korrin.Engine.Core." + type + "' for: '" + id + "'";
    };
    EXPECT_THAT([&] { config.GetItem("t_unknown"); }, ThrowsMessage<CoreError>(text("ConfigItem", "t_unknown")));
    EXPECT_THAT([&] { config.GetMap("map_1"); }, ThrowsMessage<CoreError>(text("ConfigMap", "map_1")));
    // Without a master the message is "No config"; "Invalid config ID" is kept for a master that
    // lacks the level.
    EXPECT_THAT([&] { config.GetHero("u_a.1"); }, ThrowsMessage<CoreError>(text("ConfigHero", "u_a.1")));
    // Capabilities are looked up by effect and not by id, so the message names the effect.
    EXPECT_THAT([&] { config.GetCapability(CapabilityEffect::ArmyLoad); },
                ThrowsMessage<CoreError>("Core failure: No ConfigCapability for effect: ArmyLoad"));
}

TEST(ConfigTest, TheLaterCapabilityOfAnEffectCounts) {
    Config config;
    PutRecord(config.Capabilities, {.ID = "c_1", .Effect = CapabilityEffect::ArmyLoad});
    PutRecord(config.Capabilities, {.ID = "c_2", .Effect = CapabilityEffect::ArmyLoad});
    // This lookup also fills the cache of `config`, which the copy below depends on for its
    // meaning.
    EXPECT_EQ(config.GetCapability(CapabilityEffect::ArmyLoad)->ID, "c_2");

    // If the copy took the filled cache along, it would go on answering "c_2" after "c_3" has been
    // put in.
    Config changed = config;  // has no cache yet
    PutRecord(changed.Capabilities, {.ID = "c_3", .Effect = CapabilityEffect::ArmyLoad});
    EXPECT_EQ(changed.GetCapability(CapabilityEffect::ArmyLoad)->ID, "c_3");
}

// A text that cannot be given falls back to its key, so players see something and no error is
// raised.
TEST(ConfigTest, TextsByLanguage) {
    Config config = Config::TestConfig();
    config.LangItalian.Set("hello", "ciao");
    config.LangItalian.Set("price", "costa {0:N0}");
    EXPECT_EQ(config.FormatString("English", "test.string", 1, 2), "Test 1 = 2");
    // The pattern needs two values and gets one, so the key comes back instead of a half-filled
    // text.
    EXPECT_EQ(config.FormatString("English", "test.string", 1), "test.string");
    // Without values nothing is formatted, and the braces stay as they are.
    EXPECT_EQ(config.FormatString("English", "test.string"), "Test {0} = {1}");
    // This key is in no table. It comes back as it is, without the value being put into its
    // braces.
    EXPECT_EQ(config.FormatString("English", "no {0}", 1), "no {0}");
    EXPECT_EQ(config.GetString("Italian", "hello"), "ciao");
    EXPECT_EQ(config.FormatString("Italian", "price", 7), "costa 7");
    // Neither German nor English has this key, and the Italian "ciao" is not used in their place.
    EXPECT_EQ(config.GetString("German", "hello"), "hello");
    // An unknown language gives the English table itself, not a copy of it.
    EXPECT_EQ(&config.GetLanguage("Klingon"), &config.LangEnglish);
    EXPECT_TRUE(config.HasLocalizationKey("Italian", "hello"));
    EXPECT_FALSE(config.HasLocalizationKey("English", "hello"));
}

TEST(ConfigTest, IdentifierForUrls) {
    Config config;
    // The hash holds the characters that are awkward in a URL: "+" becomes "-", "/" becomes "_",
    // and the "=" at the end are dropped. The language code is put in lower case.
    config.Hash = "ab+/cd==";
    EXPECT_EQ(ConfigUtils::MakeConfigIdentifier(config, "EN"), "0.1.0/en/ab-_cd");
}

// ---- stored forms ----

TEST(ConfigTest, JsonKeepsEverything) {
    const Config config = Config::TestConfig();
    const std::string json = ToText(ToJson(config));
    const Config read = Config::FromJson(json);
    // Comparing the texts covers every member of the field list at once.
    EXPECT_EQ(ToText(ToJson(read)), json);
    // A level record is made from the configuration that was read, so the formulas have to survive
    // as well as the plain values.
    EXPECT_EQ(read.GetHero("u_rambo.7")->Power, 140);
}

TEST(ConfigTest, JsonThatIsIncomplete) {
    const std::string json = ToText(ToJson(Config()));
    EXPECT_NO_THROW(Config::FromJson(ReplaceAll(json, R"("LangItalian":{},)", "")));
    EXPECT_NO_THROW(Config::FromJson(ReplaceAll(json, R"("Language":{})", R"("Language":null)")));

    // Each pair has the part to cut out and the cause to expect. Hash is the last member, so it
    // takes the comma before it along; the others take the one behind, and what remains is valid
    // JSON.
    const std::pair<std::string, std::string> faults[]{
        {R"(,"Hash":"")", R"(line 1: "Hash" is missing)"},
        {R"("Items":{},)", R"(line 1: "Items" is missing)"},
        {R"("MapTileWidth":16,)", R"(line 1, "Consts": "MapTileWidth" is missing)"},
    };
    for (const auto& [part, cause] : faults) {
        try {
            Config::FromJson(ReplaceAll(json, part, ""));
            // Reached only when nothing was raised; it names the part whose absence went
            // unnoticed.
            ADD_FAILURE() << part;
        } catch (const CoreError& error) {
            EXPECT_STREQ(error.what(), "Core failure: Config deserialization failed.");
            // The outer message is the same for every fault. The cause travels as a nested error,
            // so it has to be raised again to be looked at.
            EXPECT_THAT([&] { std::rethrow_if_nested(error); }, ThrowsMessage<FormatError>(cause));
        }
    }
}

TEST(ConfigTest, ReadsTheFilesOfAnEnvironment) {
    const TestFolder folder;
    // The version serves as a mark by which the files can be told apart after reading.
    const auto write = [&](const std::string& name, const std::string& version) {
        Config config;
        config.Consts.ConfigVersion = version;
        // The stream is a temporary, so the file is closed at the end of this statement and is
        // complete before the folder is read.
        std::ofstream(folder / name) << ToText(ToJson(config));
    };
    write("live_b.json", "2");
    write("live_a.json", "1");
    // This file and the next must be left out: one belongs to another environment, the other does
    // not end in ".json".
    write("test_a.json", "3");
    write("live_a.json.old", "4");
    const auto configs = Config::FromDirectory(folder.Path(), "live");
    ASSERT_EQ(configs.size(), 2u);
    // "12" also checks the order: live_a comes before live_b although it was written later.
    EXPECT_EQ(configs[0].Consts.ConfigVersion + configs[1].Consts.ConfigVersion, "12");

    // One file without its tables fails the whole reading; it is not passed over.
    std::ofstream(folder / "live_c.json") << "{}";
    EXPECT_THROW(Config::FromDirectory(folder.Path(), "live"), CoreError);
    EXPECT_THAT([&] { Config::FromDirectory("/no/such", "live"); },
                ThrowsMessage<ArgumentError>("'/no/such' is not a directory"));
}

TEST(ConfigTest, TablesAsBytes) {
    const Config config = Config::TestConfig();
    // Starts as a full copy so that the tables not passed through bytes are equal anyway. Those
    // that are passed get cleared first, so their content can only come from the bytes.
    Config read = config;
    const auto pass = [](const auto& from, auto& to) {
        to.Clear();
        TableFromBytes(TableToBytes(from), to);
    };
    pass(config.Maps, read.Maps);
    pass(config.Structures, read.Structures);
    pass(config.LangEnglish, read.LangEnglish);
    EXPECT_EQ(ToText(ToJson(read)), ToText(ToJson(config)));

    TableFromBytes(std::string_view("\x0A\x03\x0A\x01x", 5), read.HQs);  // a key alone
    // The record exists with its members at their defaults, since no value came with the key.
    EXPECT_EQ(read.HQs.At("x")->Prefab, "");
    EXPECT_THROW(TableFromBytes(std::string_view("\x0A\x09\x0A\x01x", 5), read.HQs), FormatError);
    // The failed reading has left the earlier record in place.
    EXPECT_EQ(read.HQs.Size(), 1u);
    // No bytes at all mean an empty table and not an error, and reading replaces what was there.
    TableFromBytes({}, read.HQs);
    EXPECT_TRUE(read.HQs.Empty());
}

TEST(ConfigTest, HashOfTheContent) {
    Config config;
    config.LangEnglish.Set("k", "zł");
    config.SetConfigHash();
    const std::string first = config.Hash;
    EXPECT_EQ(first.size(), 28u);
    // Has to be emptied before the second round, because the text that is hashed includes it.
    config.Hash = "";
    // The "ł" takes two bytes in UTF-8 but counts as a single "?", so both texts give the same
    // hash.
    config.LangEnglish.Set("k", "z?");  // what is not ASCII counts as "?"
    config.SetConfigHash();
    EXPECT_EQ(config.Hash, first);
    config.SetConfigHash();  // the old hash is part of the text
    EXPECT_NE(config.Hash, first);
}

// ---- the built-in configuration ----

TEST(TestConfigTest, HasAllRecords) {
    const Config c = Config::TestConfig();
    // All sizes are compared as one list, so a failure shows the whole list and not just the first
    // difference. A change to the built-in records has to be repeated in these numbers.
    EXPECT_THAT(
        (std::vector{c.PlayerSetup.Size(), c.Maps.Size(), c.Items.Size(), c.Structures.Size(), c.Capabilities.Size(),
                     c.Boosts.Size(), c.Skills.Size(), c.HQs.Size(), c.Mines.Size(), c.ArmyUnits.Size(),
                     c.Heroes.Size(), c.HeroSkills.Size(), c.ShopItems.Size(), c.Bundles.Size(), c.Outposts.Size()}),
        ElementsAre(55, 1, 22, 15, 33, 3, 23, 1, 4, 13, 5, 7, 13, 1, 1));
    EXPECT_EQ(c.Hash.size(), 28u);
    EXPECT_EQ(c.GetShopItem("si_halloween_2020")->GetItems(c),
              ImmutableItemCollection("(t_teleport_neutral=1,t_hc=500)"));
    // Goes through the enum and not the table, so an effect added without a capability is noticed.
    for (const auto& [name, number] : EnumMembers<CapabilityEffect>()) {
        const auto effect = static_cast<CapabilityEffect>(number);
        if (effect == CapabilityEffect::None || effect == CapabilityEffect::Shield) continue;
        EXPECT_NO_THROW(c.GetCapability(effect)) << name;
    }
}

// Every level of everything can be made, and names only what exists.
TEST(TestConfigTest, IsConsistent) {
    const Config c = Config::TestConfig();
    // Visits the id of every level that each master stands for: "b_town_hall.[$x=0-9]" gives
    // "b_town_hall.0" to "b_town_hall.9". The ids must limit their levels, because one that says
    // nothing about them would run up to 2147483647.
    const auto forEachLevel = [](const auto& table, auto visit) {
        for (const auto& [id, master] : table) {
            const auto [min, max] = ConfigUtils::GetIndexRange(id);
            for (int level = min; level <= max; ++level) visit(ConfigUtils::GetSpecificLevel(id, level));
        }
    };
    const auto expectItems = [&](const std::string& text) {
        for (const auto& [item, amount] : ItemCollection(text)) EXPECT_TRUE(c.Items.Contains(item)) << item;
    };
    // Prerequisites are structures, also those of skills and units.
    const auto expectPrereqs = [&](const std::string& prereqs) {
        for (const std::string_view id : IdList(prereqs)) EXPECT_NO_THROW(c.GetStructure(id)) << id;
    };
    const auto expectSkills = [&](IdList skills) {
        for (const std::string_view id : skills) EXPECT_NO_THROW(c.GetSkill(id)) << id;
    };

    forEachLevel(c.Structures, [&](const std::string& id) {
        // Asking for the record evaluates all its formulas, so a malformed one shows up here even
        // when its result is not looked at.
        expectItems(c.GetStructure(id)->UpgradeCost);
        expectPrereqs(c.GetStructure(id)->Prereqs);
    });
    forEachLevel(c.Skills, [&](const std::string& id) {
        expectItems(c.GetSkill(id)->UpgradeCost);
        expectPrereqs(c.GetSkill(id)->Prereqs);
    });
    forEachLevel(c.ArmyUnits, [&](const std::string& id) {
        const ConfigArmyUnit& unit = *c.GetArmyUnit(id);
        for (const auto& cost : {unit.UpgradeCost, unit.BuildCost, unit.HealCost, unit.PromotionCost, unit.Refund})
            expectItems(cost);
        expectPrereqs(unit.Prereqs);
        expectSkills(unit.GetSkills());
    });
    forEachLevel(c.Heroes, [&](const std::string& id) {
        // IdList only looks at the text, which stays alive because the configuration keeps the
        // record. Heroes name hero skills, and these in turn name the plain skills that are
        // checked below.
        for (const std::string_view skill : IdList(c.GetHero(id)->InitialSkills))
            EXPECT_NO_THROW(c.GetHeroSkill(skill));
    });
    forEachLevel(c.HeroSkills, [&](const std::string& id) { expectSkills(IdList(c.GetHeroSkill(id)->Skills)); });
    forEachLevel(c.Mines, [&](const std::string& id) { EXPECT_GT(c.GetMine(id)->Reserves, 0); });
    // Boosts and shop items have no levels to go through, so their tables are read directly.
    for (const auto& [id, boost] : c.Boosts) expectSkills(boost->GetSkills());
    for (const auto& [id, entry] : c.ShopItems) {
        expectItems(entry->GetItems(c).ToString());
        expectItems(entry->CostAsItems().ToString());
    }
    for (const std::string& mine : c.GetMap("map_0")->GetMineTypes()) EXPECT_NO_THROW(c.GetMine(mine));
}

// With the parameters that the rules give them.
TEST(TestConfigTest, FormulasOfCapabilities) {
    const Config c = Config::TestConfig();
    const auto expectNumber = [](const std::string& formula, const std::vector<ExpressionParam>& parameters) {
        EXPECT_GT(ExpressionEvaluator::EvaluateCompoundToDouble(formula, parameters), 0) << formula;
    };
    for (const auto& [id, capability] : c.Capabilities) {
        // The two combat effects are given the complementary skills where all others are given a
        // structure's value.
        const bool isCombat = capability->Effect == CapabilityEffect::UnitAttackBonus ||
                              capability->Effect == CapabilityEffect::UnitHealthBonus;
        expectNumber(capability->Value, {{"$SKILLS", 0.1f},
                                         {isCombat ? "$COMPLEMENTARYSKILLS" : "$STRUCTURE", 0.5f},
                                         {"$BOOSTS", 0.2f},
                                         {"$HEROSKILLS", 0.3f}});
        // Only a capability that is tied to a structure has a formula for that structure's level.
        if (capability->StructureBaseID != Strings::CONFIG_EMPTY)
            expectNumber(capability->StructureValue, {{"$LEVEL", 3}, {"$RSS", -1}});
        // Both formulas get the full set of parameters, whichever of them they use.
        for (const std::string& aux : {capability->Aux0, capability->Aux1})
            expectNumber(aux, {{"$VALUE", 1.5f},
                               {"$SECONDS", 100},
                               {"$OUTPUT", 3600},
                               {"$RESERVES", 1000},
                               {"$SPEED", 5.0f},
                               {"$DISTANCE", 12},
                               {"$TOTALLOAD", 100},
                               {"$COST", 100}});
    }
}

}  // namespace
}  // namespace Korrin::Engine::Core

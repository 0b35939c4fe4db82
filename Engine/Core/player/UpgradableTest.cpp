/*
 * Tests what structures, skills and boosts share: reading values from a configuration record,
 * refusing records of another kind, converting a running upgrade to its stored form, taking over a
 * newer copy, and the JSON form of a boost.
 */
#include "Base/Errors.h"
#include "Base/Json.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"

namespace Korrin::Engine::Core {
namespace {

using ObjectModel::EntityState;

// The level goes into the ID alone: Vault(3) gives "b_vault.3". The other values are the same for
// any level.
std::shared_ptr<const ConfigStructure> Vault(std::int32_t level) {
    ConfigStructure record;
    record.ID = "b_vault." + std::to_string(level);
    record.MasterID = "b_vault.[$x=0-9]";
    record.UpgradeTime = 60;
    record.UpgradeCost = "(t_rss_a=100),(t_rss_b=50)";
    record.Prereqs = "b_town_hall.2";
    return std::make_shared<const ConfigStructure>(record);
}

TEST(UpgradableTest, KnowsWhatItsRecordSays) {
    const Structure vault(Guid({1}), Vault(3), {});
    EXPECT_EQ(vault.Kind(), UpgradableKind::Structure);
    EXPECT_EQ(vault.ConfigId(), "b_vault.3");
    EXPECT_EQ(vault.Level(), 3);
    // The bounds come from the "[$x=0-9]" in MasterID, not from the level.
    EXPECT_EQ(vault.ConfigIndexRange(), std::pair(0, 9));
    EXPECT_EQ(vault.Prereqs(), "b_town_hall.2");
    EXPECT_EQ(vault.DefaultUpgradeTime(), 60);
    EXPECT_EQ(vault.DefaultUpgradeCost(), ImmutableItemCollection("(t_rss_a=100),(t_rss_b=50)"));
    // Neither of these two has a record, so the kind must be known without one.
    EXPECT_EQ(Skill("sk_a.1").Kind(), UpgradableKind::Skill);
    EXPECT_EQ(ArmyUnitSkill("u_a.1").Kind(), UpgradableKind::ArmyUnitSkill);
}

TEST(UpgradableTest, TakesOnlyRecordsOfItsKind) {
    Skill skill("sk_a.1");
    EXPECT_THROW(skill.SetConfig("b_vault.3", Vault(3)), ArgumentError);
    // The refused call must leave the old id in place, not just throw.
    EXPECT_EQ(skill.ConfigId(), "sk_a.1");

    Structure vault(Guid({1}), "b_vault.3");
    vault.SetConfig("b_vault.4", Vault(4));
    EXPECT_EQ(vault.Config()->ID, "b_vault.4");
}

TEST(UpgradableTest, ItsUpgradeInTheFormThatIsStored) {
    Skill skill("sk_a.1", {.UpgradeTime = 100, .UpgradeEffort = 40, .UpgradeStart = 1000});
    EXPECT_EQ(skill.GetUpgradeState(), std::nullopt);  // it has no end, so it does not run

    const UpgradeState state{.OriginalDuration = Duration(100),
                             .EffortRemaining = Duration(40),
                             .StartedAt = TimePoint(1000),
                             .EndedAt = TimePoint(1100)};
    // Sets all the times at once: start 1000 and duration 100 give the end 1100, which is what
    // makes the upgrade count as running.
    skill.SetUpgradeState(state);
    EXPECT_TRUE(skill.IsUpgradeInProgress());
    EXPECT_EQ(skill.UpgradeFinishedAt(), 1100);
    EXPECT_EQ(skill.GetUpgradeState(), state);
    EXPECT_EQ(state.ToDbRow().ToCore(), state);

    // The end is still 1100, so the upgrade still counts as running, and its start of -1 lies
    // before 1970 and cannot be converted.
    skill.SetUpgradeStart(-1);
    EXPECT_THROW(skill.GetUpgradeState(), InvalidTimeException);
    // No state means that all the times go back to their defaults, the invalid start included.
    skill.SetUpgradeState(std::nullopt);
    EXPECT_EQ(skill.Times(), UpgradeTimes());
}

TEST(UpgradableTest, TakesOverANewerCopy) {
    Structure held(Guid({1}), "b_vault.3");
    // The id equals that of held, as Update requires. The four numbers differ, so a mix-up of two
    // fields would show.
    const Structure newer(Guid({1}), Vault(4),
                          {.Times = {.UpgradeFinishedAt = 7}, .StructureSlot = 2, .Produced = 5, .CollectedAt = 6});
    held.SetClean();
    held.Update(newer);
    EXPECT_EQ(held.State(), EntityState::Modified);

    const auto clone = newer.DeepClone();
    // Update and DeepClone must give the same result, so both copies go through the same checks.
    for (const Structure* copy : {&std::as_const(held), &std::as_const(*clone)}) {
        EXPECT_EQ(copy->Id(), Guid({1}));
        EXPECT_EQ(copy->ConfigId(), "b_vault.4");
        // Compares pointers: the record is shared, not copied.
        EXPECT_EQ(copy->Config(), newer.Config());
        EXPECT_EQ(copy->UpgradeFinishedAt(), 7);
        EXPECT_EQ(copy->StructureSlot(), 2);
        EXPECT_EQ(copy->Produced(), 5);
        EXPECT_EQ(copy->CollectedAt(), 6);
    }
}

TEST(BoostTest, ItsJsonForm) {
    const std::string text = R"({"ConfigId":"bu_a","StartTime":100,"Duration":50})";
    const auto boost = BoostFromJson(Json::Parse(text));
    // Compares the text itself, so the names and order of the fields are part of the form.
    EXPECT_EQ(ToText(ToJson(*boost)), text);
    EXPECT_EQ(ToText(ToJson(*boost->DeepClone())), text);
    EXPECT_THROW(BoostFromJson(Json::Parse(R"({"ConfigId":"bu_a","StartTime":100})")), FormatError);
}

}  // namespace
}  // namespace Korrin::Engine::Core

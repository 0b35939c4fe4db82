/*
 * Tests the player object by itself, without map or game state. The first tests look things up by
 * root id, base id, configuration id or Guid. The middle ones take over newer data and compare
 * addresses, because merging has to keep the objects that others may already refer to. The last
 * ones hand out a boost and follow a name reservation from its start to its end.
 */
#include "Engine/Core/player/Player.h"

#include "Base/Errors.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/army/ScoutReportInfo.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"

namespace Korrin::Engine::Core {
namespace {

// The helpers build single parts from the test configuration. They add nothing to the player; each
// test does that itself.
struct PlayerTest : testing::Test {
    // `id` becomes the first byte of the Guid, so 3 reads "{03000000-0000-0000-0000-000000000000}"
    // as text.
    std::shared_ptr<Structure> NewStructure(std::uint8_t id, std::string_view configId, std::int32_t produced = 0) {
        return std::make_shared<Structure>(Guid({id}), config.GetStructure(configId),
                                           Structure::Values{.Produced = produced});
    }
    std::shared_ptr<Skill> NewSkill(std::string_view configId, std::int64_t finishedAt = 0) {
        return std::make_shared<Skill>(config.GetSkill(configId), UpgradeTimes{.UpgradeFinishedAt = finishedAt});
    }
    std::shared_ptr<ArmyUnitSkill> NewUnitSkill(std::string_view configId) {
        return std::make_shared<ArmyUnitSkill>(config.GetArmyUnit(configId));
    }

    const Config config = Config::TestConfig();
    Player player{7};
};

TEST_F(PlayerTest, SaysWhoItIs) {
    // The text holds the id, the base position and the guild. Without a guild nothing follows the
    // last colon.
    EXPECT_EQ(player.ToString(), "Korrin.Engine.Core.Player[7:0,1:]");
    EXPECT_EQ(Player(7, {.BaseHexPos = {4, -2}, .GuildId = 12}).ToString(), "Korrin.Engine.Core.Player[7:4,-2:12]");
    EXPECT_EQ(player.Language(), "English");
}

TEST_F(PlayerTest, FindsStructures) {
    player.Structures().Add(NewStructure(1, "b_hospital.1"));
    player.Structures().Add(NewStructure(2, "b_hospital.3"));
    player.Structures().Add(NewStructure(3, "b_hospital.3"));

    // "First" goes by the order of adding, so the hospital of level 1 is found although higher
    // ones exist.
    EXPECT_EQ(player.GetFirstStructureWithRootId("b_hospital")->Id(), Guid({1}));
    // The structures 2 and 3 are both of level 3; the earlier one wins.
    EXPECT_EQ(player.GetHighestLevelStructureWithRootId("b_hospital")->Id(), Guid({2}));
    EXPECT_EQ(player.GetHighestLevelStructureWithConfigBaseId("b_hospital")->Id(), Guid({2}));
    EXPECT_EQ(player.GetStructureWithId("{03000000-0000-0000-0000-000000000000}")->Id(), Guid({3}));

    EXPECT_EQ(player.GetStructureWithId(ToText(Guid({4}))), nullptr);
    // A text that is no Guid finds nothing and raises nothing.
    EXPECT_EQ(player.GetStructureWithId("b_hospital.1"), nullptr);
    // The root id must match as a whole; a mere beginning of it is not enough.
    EXPECT_EQ(player.GetFirstStructureWithRootId("b_hosp"), nullptr);
    EXPECT_EQ(player.GetHighestLevelStructureWithRootId("b_town_hall"), nullptr);
}

TEST_F(PlayerTest, FindsSkills) {
    // The levels 1, 4 and 3 stand in no order, so that the first, the highest and the last entry
    // are three different ones.
    for (const char* id : {"sk_army_load_1.2", "sk_mining_speed_1.1", "sk_mining_speed_1.4", "sk_mining_speed_1.3"})
        player.Skills().Add(NewSkill(id));
    for (const char* id : {"u_truck.1", "u_test.1", "u_test.2"}) player.ArmyUnitSkills().Add(NewUnitSkill(id));

    EXPECT_EQ(player.GetSkillWithConfigId("sk_mining_speed_1.3"), &player.Skills()[3]);
    // The base id is the id without its level. This search takes the first match, here level 1,
    // while the next one compares the levels and finds 4.
    EXPECT_EQ(player.GetSkillWithConfigBaseId("sk_mining_speed_1"), &player.Skills()[1]);
    EXPECT_EQ(player.GetHighestLevelSkillWithConfigBaseId("sk_mining_speed_1"), &player.Skills()[2]);
    // A search by configuration id needs the level too; the base id alone does not match.
    EXPECT_EQ(player.GetSkillWithConfigId("sk_mining_speed_1"), nullptr);

    EXPECT_EQ(player.GetArmyUnitSkillWithConfigId("u_test.2"), &player.ArmyUnitSkills()[2]);
    EXPECT_EQ(player.GetArmyUnitSkillWithConfigBaseId("u_test"), &player.ArmyUnitSkills()[1]);
    EXPECT_EQ(player.GetHighestlevelArmyUnitSkillWithConfigBaseId("u_test"), &player.ArmyUnitSkills()[2]);
}

TEST_F(PlayerTest, EveryHospitalWorksOnTheHealedArmy) {
    player.Structures().Add(NewStructure(1, "b_hospital.1"));
    player.Structures().Add(NewStructure(2, "b_barracks_unit1.1"));
    player.Structures().Add(NewStructure(3, "b_barracks_unit2.1"));
    PlayerArmy& built = player.Armies().Add(PlayerArmy::NewBuilt(7));
    built.SetStructureId(Guid({2}));
    // There is a built army, but it belongs to the structure 2, so the hospital has nothing to
    // work on yet.
    EXPECT_EQ(player.GetArmyOperatedByStructure(Guid({1})), nullptr);

    PlayerArmy& healed = player.Armies().Add(PlayerArmy::NewHealed(7));
    // The healed army was given no structure. It is found through the kind of the structure,
    // unlike the built one, which is found through its structure id.
    EXPECT_EQ(player.GetArmyOperatedByStructure(Guid({1})), &healed);
    EXPECT_EQ(player.GetArmyOperatedByStructure(Guid({2})), &built);
    // A barracks without an army of its own gets neither that of the other barracks nor the healed
    // one.
    EXPECT_EQ(player.GetArmyOperatedByStructure(Guid({3})), nullptr);
    EXPECT_EQ(player.GetArmyOperatedByStructure(Guid({9})), nullptr);  // somebody else's
}

TEST_F(PlayerTest, TakesOverANewerCopy) {
    player.Inventory().Add("t_hc", 5);
    player.Structures().Add(NewStructure(1, "b_town_hall.1"));
    player.Boosts().Emplace(config.GetBoost("bu_army_speed_3600"), 1, 10);
    player.Settings().Set(PlayerSetting::PNBaseScout, 1);
    player.ScoutReportInfos().Add({.Id = Guid({1})});

    // Differs from `player` in its simple values and lists, but has no items or structures. That
    // shows below which parts Update leaves alone.
    Player newer(7, {.PlayerName = {.Name = "Ann"}, .GuildId = 12, .Tier = 3, .LanguageCode = "de"});
    newer.Boosts().Emplace(config.GetBoost("bu_mining_speed_3600"), 20, 3600);
    newer.Settings().Set(PlayerSetting::PNBaseAttack, 1);
    newer.Settings().Set(PlayerSetting::PNArmyAttack, 0);
    newer.ScoutReportInfos().Add({.Id = Guid({2})});

    // Update returns the player itself, so calls can be chained. The second call passes the player
    // to itself, which must not empty its lists.
    EXPECT_EQ(&player.Update(newer).Update(player), &player);
    EXPECT_EQ(player.PlayerName().Name, "Ann");
    EXPECT_EQ(player.GuildId(), 12);
    EXPECT_EQ(player.Tier(), 3);
    EXPECT_EQ(player.Language(), "German");
    ASSERT_EQ(player.Boosts().Count(), 1);
    EXPECT_EQ(player.Boosts()[0].ConfigId(), "bu_mining_speed_3600");
    // The newer copy keeps its boost; taking over does not move it out.
    EXPECT_EQ(newer.Boosts().Count(), 1);
    ASSERT_EQ(player.ScoutReportInfos().Count(), 1);
    EXPECT_EQ(player.ScoutReportInfos()[0].Id, Guid({2}));
    EXPECT_TRUE(PlayerSettingsExt::PNEnabled(player, PlayerSetting::PNBaseAttack));
    EXPECT_FALSE(PlayerSettingsExt::PNEnabled(player, PlayerSetting::PNArmyAttack));
    // It was on before and is missing in the newer copy. The settings are replaced as a whole, not
    // merged, so it is off now.
    EXPECT_FALSE(PlayerSettingsExt::PNEnabled(player, PlayerSetting::PNBaseScout));

    // Inventory and structures are not part of Update; the newer copy has none, and the old ones
    // are still here.
    EXPECT_EQ(player.Inventory().Num("t_hc"), 5);
    EXPECT_EQ(player.Structures().Count(), 1);
}

TEST_F(PlayerTest, MergesStructuresInPlace) {
    player.Structures().Add(NewStructure(1, "b_town_hall.1"));
    Structure& kept = player.Structures().Add(NewStructure(2, "b_hospital.1"));

    // The structure 2 is in both lists, 1 only in the old and 3 only in the new one. The new list
    // has another order on purpose.
    const std::vector newer{NewStructure(3, "b_embassy.1"), NewStructure(2, "b_hospital.2", 40)};
    player.UpdateStructures(newer);
    ASSERT_EQ(player.Structures().Count(), 2);
    // Structure 1 is gone, and the kept one moves to the front as the same object with new values.
    // The order of the newer list is not taken over.
    EXPECT_EQ(&player.Structures()[0], &kept);
    EXPECT_EQ(kept.Level(), 2);
    EXPECT_EQ(kept.Produced(), 40);
    // A structure that was not there before is added as the very object from the list, not as a
    // copy.
    EXPECT_EQ(&player.Structures()[1], newer[0].get());

    // The list is taken as complete, so an empty one removes everything.
    player.UpdateStructures({});
    EXPECT_TRUE(player.Structures().Empty());
}

TEST_F(PlayerTest, MergesSkillsAndReplacesThoseOfAnotherLevel) {
    Skill& kept = player.Skills().Add(NewSkill("sk_army_load_1.1"));
    player.Skills().Add(NewSkill("sk_mining_speed_1.2"));
    // Skills are matched by the whole configuration id, level included. "sk_mining_speed_1.3" is
    // therefore not an update of level 2 but another skill that takes its place.
    const std::vector newer{NewSkill("sk_mining_speed_1.3"), NewSkill("sk_army_load_1.1", 90)};
    player.UpdateSkills(newer);
    ASSERT_EQ(player.Skills().Count(), 2);
    EXPECT_EQ(&player.Skills()[0], &kept);
    // The same level keeps its object, and the time of the upgrade is copied into it.
    EXPECT_EQ(kept.UpgradeFinishedAt(), 90);
    EXPECT_EQ(&player.Skills()[1], newer[0].get());

    player.ArmyUnitSkills().Add(NewUnitSkill("u_test.1"));
    const std::vector newerUnitSkills{NewUnitSkill("u_test.1"), NewUnitSkill("u_test.2")};
    player.UpdateArmyUnitSkills(newerUnitSkills);
    ASSERT_EQ(player.ArmyUnitSkills().Count(), 2);
    // For "u_test.1" the old object stays, so its address differs from that in the list;
    // "u_test.2" is new and is taken as it is.
    EXPECT_NE(&player.ArmyUnitSkills()[0], newerUnitSkills[0].get());
    EXPECT_EQ(&player.ArmyUnitSkills()[1], newerUnitSkills[1].get());
}

TEST_F(PlayerTest, MergesArmies) {
    PlayerArmy& army = player.Armies().Add(PlayerArmy::NewBase(7));
    // The clone stands for the same army, so its units must end up in the existing object, and the
    // reference `army` stays good.
    const auto newer = ArmyExt::DeepClone(army);
    newer->Units().Emplace(config.GetArmyUnit("u_test.1"), 10);
    player.UpdateArmy(newer);
    EXPECT_EQ(player.GetBaseArmy(), &army);
    EXPECT_EQ(ArmyExt::CountUnits(army.Units()), 10);

    // The player has no such army yet, so this object itself is added beside the base army.
    const auto hospitalized = PlayerArmy::NewHospitalized(7);
    player.UpdateArmy(hospitalized);
    EXPECT_EQ(player.GetHospitalizedArmy(), hospitalized.get());
}

TEST_F(PlayerTest, GivesABoostAway) {
    player.Boosts().Emplace(config.GetBoost("bu_army_speed_3600"), 1, 10);
    player.Boosts().Emplace(config.GetBoost("bu_army_speed_3600"), 2, 10);
    EXPECT_EQ(player.RemoveBoost("bu_mining_speed_3600"), nullptr);
    // Of two boosts with the same id the one added first is removed. It is handed to the caller,
    // who can still read it.
    EXPECT_EQ(player.RemoveBoost("bu_army_speed_3600")->StartTime(), 1);
    ASSERT_EQ(player.Boosts().Count(), 1);
    EXPECT_EQ(player.Boosts()[0].StartTime(), 2);
}

TEST_F(PlayerTest, ChangesItsNameByReservation) {
    // Without a reservation there is nothing to apply, which is answered with false and not with
    // an exception.
    EXPECT_FALSE(player.TryApplyNameReservation());

    player.SetNameReservation(NameReservation{.ReservedName = {.Name = "Ann"}});
    // Forgets the change made by setting the reservation, so that the Modified below can come from
    // the cancel alone.
    player.SetClean();
    EXPECT_TRUE(player.TryCancelNameReservation());
    // The qualified name is needed because the State of Player, the state of the account, hides
    // that of the entity.
    EXPECT_EQ(player.ObjectModel::Entity::State(), ObjectModel::EntityState::Modified);
    // A canceled reservation can't be applied any more, and the name stays empty.
    EXPECT_FALSE(player.TryApplyNameReservation());
    EXPECT_EQ(player.PlayerName().Name, "");

    // A finished one is in the way as well.
    const NameReservation reservation{.ReservedName = {.Name = "Ben"}};
    EXPECT_THROW(player.SetNameReservation(reservation), InvalidOperation);
    // Clearing it is what makes room for the next one.
    player.SetNameReservation(std::nullopt);
    player.SetNameReservation(reservation);
    EXPECT_TRUE(player.TryApplyNameReservation());
    // The reservation is finished by the first call, so neither a second apply nor a cancel has
    // any effect.
    EXPECT_FALSE(player.TryApplyNameReservation());
    EXPECT_FALSE(player.TryCancelNameReservation());
    EXPECT_EQ(player.PlayerName().Name, "Ben");
    EXPECT_TRUE(player.HasSetName());
    // The finished reservation is kept with its result until it is cleared.
    EXPECT_EQ(player.NameReservation()->State, NameReservationState::Applied);
}

}  // namespace
}  // namespace Korrin::Engine::Core

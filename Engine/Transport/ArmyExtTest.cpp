/*
 * Checks which reader learns what about an army, and what messages turn into when they are read.
 * The tests of the views build an army, describe the expected messages as differences from one
 * another and hand both to ExpectViews, which gives the army its forces and compares all the
 * outputs. The other tests read sparse or mixed messages to pin down what zeros, absent fields and
 * other kinds of army lead to. Times in the view tests are distinct small numbers, so that two
 * swapped fields show.
 */
#include "Engine/Transport/ArmyExt.h"

#include "Base/records/Codec.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/DestroyedArmy.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/Config.h"

namespace Korrin::Transport {
namespace {

using Core::Duration;
using Core::TimePoint;

// Spelled just as the converters write a Guid, because the expected messages are compared with
// theirs as bytes.
const std::string ArmyId = "0f8fad5b-d9cb-469f-a165-70867728950e";
const std::string OtherId = "7c9e6679-7425-40de-944b-e07fc1f90ae7";

// Owner, guild and others see the army as expected; `army` gets units and a hero.
struct Views {
    Objects::Army full{}, guild{}, partial{};
};
// Changes the army, so call it once for each army and after all that needs the army without
// forces. The army must have ArmyId and player 7, which the last check expects.
void ExpectViews(Core::ArmyBase& army, const Views& expected) {
    army.Units().Emplace("u_a.1", 3);
    army.Heroes().Emplace("u_b.1", std::vector<Core::HeroSkill>{{"hs_c.1", 4}});
    // Comparing the encoded messages covers them as a whole, not just the fields that a test
    // thinks of.
    EXPECT_EQ(Records::ToBytes(ArmyExt::ArmyToTransportFull(army)), Records::ToBytes(expected.full));
    EXPECT_EQ(Records::ToBytes(ArmyExt::ArmyToTransportGuild(army)), Records::ToBytes(expected.guild));
    EXPECT_EQ(Records::ToBytes(ArmyExt::ArmyToTransportPartial(army)), Records::ToBytes(expected.partial));
    // The army has forces by now, yet this form leaves them out and gives 999 whatever the class.
    EXPECT_EQ(Records::ToBytes(ArmyExt::ArmyToTransportAsDestroyed(army)),
              Records::ToBytes(Objects::Army{.army_id = ArmyId, .player_id = 7, .army_type = 999}));
}

// Has to match what ExpectViews adds to the army: 3 of u_a.1, and the hero u_b.1 with hs_c.1 at 4.
// A change in one place needs the same change in the other.
Objects::Army WithForces(std::int32_t type) {
    return {.army_id = ArmyId,
            .player_id = 7,
            .army_type = type,
            .army_units = {{.config_id = "u_a.1", .amount = 3}},
            .heroes = {{.config_id = "u_b.1", .skills = {{.config_id = "hs_c.1", .order = 4}}}}};
}

TEST(ArmyExt, OnlyTheOwnerSeesTheWorkOnUnits) {
    const auto army = std::make_shared<Core::PlayerArmy>(Guid::Parse(ArmyId), 7, Core::PlayerArmyType::Healed);
    army->SetStructureId(Guid::Parse(OtherId));
    // The message takes its four effort fields from this state: 11 and 12 are durations, 13 and 14
    // points in time.
    army->SetUpgradeState(Core::UpgradeState{Duration(11), Duration(12), TimePoint(13), TimePoint(14)});
    Views views;
    views.partial = WithForces(3);
    // Each view starts as a copy of the narrower one, so the assignments show just what the guild,
    // and then the owner, learns in addition.
    views.guild = views.partial;
    views.guild.structure_id = OtherId;
    views.full = views.guild;
    views.full.effort_time = 11;
    views.full.effort = 12;
    views.full.effort_start = 13;
    views.full.effort_end = 14;
    ExpectViews(*army, views);
}

TEST(ArmyExt, OnlyTheOwnerSeesTheCargo) {
    // No type is given, so the army has the default one, which travels as 10.
    const auto army = std::make_shared<Core::OutArmy>(Guid::Parse(ArmyId), 7,
                                                      Core::OutArmy::Values{.OriginHexPos = {1, 3},
                                                                            .TargetHexPos = {2, 4},
                                                                            .TravelStarted = TimePoint(11),
                                                                            .InitialTravelStarted = TimePoint(12),
                                                                            .TravelDuration = Duration(13),
                                                                            .InitialTravelDuration = Duration(14),
                                                                            .Arrived = TimePoint(15),
                                                                            .Recalled = TimePoint(16),
                                                                            .InitialRecalled = TimePoint(17),
                                                                            .ProjectedRecall = TimePoint(18),
                                                                            .SpeedupAmount = 19,
                                                                            .HasArrivedAtPoi = true,
                                                                            .CombatId = Guid::Parse(OtherId)});
    // Uses the guild form because it has both the initial start and the initial recall, which the
    // full form leaves out.
    const auto told =
        ArmyExt::OutArmyFromTransport(ArmyExt::ArmyToTransportGuild(*army), Core::Config::TestConfig())->GetValues();
    Core::OutArmy::Values known = army->GetValues();
    known.Arrived = {};  // which no message tells
    EXPECT_EQ(told, known);

    army->Cargo().Add("t_a", 20);
    Views views;
    views.partial = WithForces(10);
    views.partial.origin_hex_pos = Objects::HexPos{.x = 1, .y = 3};
    views.partial.target_hex_pos = Objects::HexPos{.x = 2, .y = 4};
    views.partial.origin_time = 11;
    views.partial.travel_time = 13;
    views.partial.initial_travel_duration = 14;
    views.partial.recall_time = 16;
    views.partial.has_arrived_at_poi = true;
    views.partial.combat_id = OtherId;
    views.full = views.partial;
    views.full.projected_recall_time = 18;
    views.full.speedup_amount = 19;
    // Must stay between the fields that owner and guild share and the cargo: copied later, the
    // guild would be expected to see the cargo too.
    views.guild = views.full;
    views.guild.initial_travel_started = 12;
    views.guild.initial_recalled = 17;
    views.full.cargo = Objects::ItemCollection{.items = {{.item_id = "t_a", .amount = 20}}};
    ExpectViews(*army, views);
}

TEST(ArmyExt, TheGuildSeesWhatADestroyedArmyWas) {
    const auto army = std::make_shared<Core::DestroyedArmy>(Guid::Parse(ArmyId), 7);
    const Objects::Army destroyed{.army_id = ArmyId, .player_id = 7, .army_type = 999};
    // The owner gets the same bare notice as everybody else; the guild form adds the forces but
    // still has type 999.
    ExpectViews(*army, {.full = destroyed, .guild = WithForces(999), .partial = destroyed});
}

TEST(ArmyExt, ZeroAndAbsentMeanNone) {
    const Core::Config config = Core::Config::TestConfig();
    // Type 4 is a kind of PlayerArmy. The effort times and the structure aren't given and have to
    // come back as nullopt, not as a time of 0.
    const auto home = std::dynamic_pointer_cast<Core::PlayerArmy>(
        ArmyExt::FromTransport({.army_id = ArmyId, .player_id = 7, .army_type = 4}, config));
    ASSERT_TRUE(home);
    EXPECT_EQ(home->Type(), Core::PlayerArmyType::Promoted);
    EXPECT_EQ(home->EffortTime(), std::nullopt);
    EXPECT_EQ(home->UpgradeState(), std::nullopt);
    EXPECT_EQ(home->StructureId(), std::nullopt);

    // Both positions are given, if only with default values, because OutArmyFromTransport requires
    // them.
    const Objects::Army scout{
        .army_id = ArmyId, .origin_hex_pos = Objects::HexPos{}, .target_hex_pos = Objects::HexPos{}, .army_type = 11};
    const auto out = ArmyExt::OutArmyFromTransport(scout, config);
    // Comparing with values that have just the type set shows that each field left out of the
    // message ends up at its default.
    EXPECT_EQ(out->GetValues(), Core::OutArmy::Values{.Type = Core::OutArmyType::Scout});
    EXPECT_TRUE(out->Cargo().IsEmpty());

    // Whatever else the message holds.
    const auto destroyed = ArmyExt::FromTransport(WithForces(999), config);
    EXPECT_TRUE(std::dynamic_pointer_cast<Core::DestroyedArmy>(destroyed));
    EXPECT_EQ(destroyed->PlayerId(), 7);
    // The message did hold 3 of u_a.1, which FromTransport passes over for this type.
    EXPECT_TRUE(destroyed->Units().Empty());
}

TEST(ArmyExt, OutArmiesAreChosenFromAll) {
    const Core::Config config = Core::Config::TestConfig();
    std::vector<Objects::Army> armies;
    // Only 10 and 11 are types of an OutArmy. Others stand before and between them, so the result
    // shows both the skipping and the kept order.
    for (const std::int32_t type : {0, 10, 999, 12, 11}) {
        Objects::Army& army = armies.emplace_back(Objects::Army{.army_id = ArmyId, .army_type = type});
        army.origin_hex_pos = army.target_hex_pos = Objects::HexPos{};
    }
    std::vector<Core::OutArmyType> types;
    // Each army is converted when the loop reaches it, through references to `armies` and
    // `config`, so both have to outlive the loop.
    for (const auto army : ArmyExt::OutArmiesFromTransport(armies, config)) types.push_back(army->Type());
    EXPECT_EQ(types, (std::vector{Core::OutArmyType::Traveling, Core::OutArmyType::Scout}));
}

}  // namespace
}  // namespace Korrin::Transport

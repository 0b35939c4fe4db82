#include "Engine/Transport/CombatExt.h"

#include "Base/records/Codec.h"
#include "Engine/Core/combat/CombatArmy.h"
#include "Engine/Core/combat/CombatInput.h"
#include "Engine/Core/combat/CombatResult.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/Skill.h"

namespace Korrin::Transport {
namespace {

const std::string CombatId = "0f8fad5b-d9cb-469f-a165-70867728950e";
const std::string ArmyId = "7c9e6679-7425-40de-944b-e07fc1f90ae7";

std::vector<Objects::ArmyUnits> Trucks(std::int32_t amount) { return {{.config_id = "u_truck.1", .amount = amount}}; }

// A report with every member set, each to a value of its own.
Objects::CombatReport FullReport() {
    const Objects::CombatArmy attacker{
        .starting_army_units = Trucks(11),
        .player_id = 12,
        .time_at_poi = 13,
        .army_id = ArmyId,
        .originator = true,
        .join_time = 14,
        .withdraw_time = 15,
        .skills = "sk_damage_cargo.1,sk_damage_assault.1",
        .boosts = {{.config_id = "bu_army_speed_3600", .start_time = 16, .duration = 17}},
        .additional_units = {{.join_time = 18, .army_units = Trucks(19)}, {.join_time = 20}},
        .Heroes = {{.config_id = "u_rambo.1", .skills = {{.config_id = "hs_ra.1", .order = 1}}}}};
    const Objects::CombatResultingArmy outcome{
        .id = ArmyId,
        .player_id = 21,
        .army_units = Trucks(22),
        .cargo = Objects::ItemCollection{.items = {{.item_id = "t_rss_a", .amount = 23}}},
        .time_at_poi = 24,
        .withdrawn = true,
        .total_casualties = 25,
        .units_hospitalized = 26,
        .units_lost = 27,
        .total_army_units = Trucks(28),
        .kills = Trucks(29)};
    return {.input = Objects::CombatInput{.combat_id = CombatId,
                                          .config_version = "0.1.0",
                                          .hex_pos = Objects::HexPos{.x = 31, .y = 33},
                                          .poi_type = 3,
                                          .attackers = {attacker},
                                          .defenders = {{.army_id = CombatId, .skills = ""}},
                                          .start_time = 34,
                                          .attacker_guild_id = 35,
                                          .defender_guild_id = 36,
                                          .defender_player_id = 37,
                                          .attacker_guild_member_count = 38,
                                          .defender_guild_member_count = 39,
                                          .resolved = true},
            .result = Objects::CombatResult{
                .status = 2, .resulting_attackers = {outcome}, .end_time = 41, .round_times = {42, 43}}};
}

struct CombatExtTest : testing::Test {
    const Core::Config config = Core::Config::TestConfig();
};

TEST_F(CombatExtTest, CarriesAWholeReport) {
    const std::string sent = Records::ToBytes(FullReport());
    const auto report = CombatExt::FromTransport(Records::FromBytes<Objects::CombatReport>(sent), config);
    EXPECT_TRUE(Records::ToBytes(CombatExt::ToTransport(report)) == sent);

    // What is swapped on the way there would be swapped back.
    const Core::CombatInput& input = *report.Input;
    EXPECT_EQ(input.StartTime(), 34);
    EXPECT_EQ(input.AttackerGuildId(), 35);
    EXPECT_EQ(input.DefenderPlayerId(), 37);
    EXPECT_EQ(input.AttackerGuildMemberCount(), 38);
    const Core::CombatArmy& attacker = input.Attackers()[0];
    EXPECT_EQ(attacker.TimeAtPOI(), 13);
    EXPECT_EQ(attacker.JoinTime(), 14);
    EXPECT_EQ(attacker.WithdrawTime(), 15);
    EXPECT_EQ(attacker.Skills()[0].ConfigId(), "sk_damage_cargo.1");
    EXPECT_EQ(attacker.Skills()[0].Times(), Core::UpgradeTimes());
    const Core::CombatArmy& defender = input.Defenders()[0];
    EXPECT_EQ(defender.JoinTime(), std::nullopt);
    EXPECT_TRUE(defender.Skills().Empty());
    EXPECT_EQ(report.Result->Id(), input.Id());
    const Core::CombatResultArmy& outcome = report.Result->ResultingAttackers().At(Guid::Parse(ArmyId));
    EXPECT_EQ(outcome.UnitsHospitalized(), 26);
    EXPECT_EQ(outcome.UnitsLost(), 27);
}

TEST_F(CombatExtTest, PartsMayBeMissing) {
    Objects::CombatReport sent = FullReport();
    sent.result.reset();
    EXPECT_EQ(CombatExt::FromTransport(sent, config).Result, nullptr);
    sent.input.reset();
    EXPECT_EQ(CombatExt::FromTransport(sent, config).Input, nullptr);
    EXPECT_TRUE(Records::ToBytes(CombatExt::ToTransport(Core::CombatReport())).empty());
}

TEST_F(CombatExtTest, TheLaterOfTwoArmiesHolds) {
    Objects::CombatReport sent = FullReport();
    auto& armies = sent.result->resulting_attackers;
    armies.push_back(armies[0]);
    armies[1].player_id = 99;
    const auto report = CombatExt::FromTransport(sent, config);
    ASSERT_EQ(report.Result->ResultingAttackers().Count(), 1);
    EXPECT_EQ(report.Result->ResultingAttackers().At(Guid::Parse(ArmyId)).PlayerId(), 99);
}

TEST_F(CombatExtTest, RefusesWhatMakesNoSense) {
    const struct {
        std::string error;
        std::function<void(Objects::CombatReport&)> spoil;
    } cases[] = {
        {"The message has no input", [](auto& report) { report.input.reset(); }},
        {"The message has no hex_pos", [](auto& report) { report.input->hex_pos.reset(); }},
        {"Not an id: \"\"", [](auto& report) { report.input->attackers[0].army_id.reset(); }},
        {"Core failure: No config 'Korrin.Engine.Core.ConfigSkill' for: 'sk_x.1'",
         [](auto& report) { report.input->attackers[0].skills = "sk_damage_cargo.1,sk_x.1"; }},
        {"Negative duration", [](auto& report) { report.result->end_time = -1; }},
    };
    for (const auto& [error, spoil] : cases) {
        Objects::CombatReport report = FullReport();
        spoil(report);
        try {
            CombatExt::FromTransport(report, config);
            ADD_FAILURE() << "accepted: " << error;
        } catch (const Failure& failure) {
            EXPECT_EQ(failure.what(), error);
        }
    }
}

TEST(CombatExt, CarriesHowCombatsStand) {
    const Objects::CombatUpdate sent{.timestamp = 1,
                                     .partial = true,
                                     .stats = {{.combat_id = CombatId,
                                                .defender_remaining = 2,
                                                .attacker_remaining = 3,
                                                .defender_total = 4,
                                                .attacker_total = 5},
                                               {.combat_id = ArmyId}}};
    const Core::CombatUpdate update = CombatExt::FromTransport(sent);
    EXPECT_EQ(Records::ToBytes(CombatExt::ToTransport(update)), Records::ToBytes(sent));
    const Core::CombatUpdateStats& stats = update.CombatStats.At(Guid::Parse(CombatId));
    EXPECT_EQ(stats.AttackerRemaining, 3u);
    EXPECT_EQ(stats.DefenderTotal, 4u);
}

}  // namespace
}  // namespace Korrin::Transport

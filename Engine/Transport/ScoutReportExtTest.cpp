/*
 * Sends a full report through bytes, contract, core and back, then tries contracts with almost
 * nothing in them.
 */
#include "Engine/Transport/ScoutReportExt.h"

#include "Base/records/Codec.h"
#include "Engine/Core/config/Config.h"

namespace Korrin::Transport {
namespace {

// Has to be readable by IdFrom, so that the last check below fails for the position and not for
// the id.
const std::string ReportId = "0f8fad5b-d9cb-469f-a165-70867728950e";

TEST(ScoutReportExt, CarriesAWholeReport) {
    const Core::Config config = Core::Config::TestConfig();
    // Every number in this report is different, so two members swapped by a conversion change the
    // bytes.
    const Objects::ScoutReport sent{
        .id = ReportId,
        .creation_time = 1,
        .hex_pos = Objects::HexPos{.x = 2, .y = 4},
        .poi_type = 3,
        .poi_creation_time = 5,
        .armies = {{.player_id = 6,
                    .army_units = {{.config_id = "u_truck.1", .amount = 7}},
                    .heroes = {{.config_id = "u_rambo.1"}}}},
        .resources = Objects::ItemCollection{.items = {{.item_id = "t_rss_a", .amount = 8}}},
        .players = {{.player_id = 9,
                     .guild_name = "guild",
                     .guild_short_name = "short",
                     .base_hex_pos = Objects::HexPos{.x = 10, .y = 12},
                     .skills = {"sk_a", "sk_b"},
                     .boosts = {"bu_c"},
                     .player_name = Objects::PlayerName{.name = "Ann", .discriminant = 11}}}};
    const std::string bytes = Records::ToBytes(sent);
    const auto report = ScoutReportExt::FromTransport(Records::FromBytes<Objects::ScoutReport>(bytes), config);
    // Comparing the bytes covers every member that was set, also those without a check of their
    // own. A member forgotten in one direction would be missing here.
    EXPECT_TRUE(Records::ToBytes(ScoutReportExt::ToTransport(report)) == bytes);
    EXPECT_EQ(report.CreationTime, 1);
    EXPECT_EQ(report.Players.at(0).GuildName, "guild");
    EXPECT_EQ(report.Players.at(0).Skills.size(), 2u);

    // The least that can be read: an id and a position, even a default one.
    const auto empty = ScoutReportExt::FromTransport({.id = ReportId, .hex_pos = Objects::HexPos{}}, config);
    EXPECT_TRUE(empty.Armies.empty());
    EXPECT_TRUE(empty.Resources.IsEmpty());
    EXPECT_THROW(ScoutReportExt::FromTransport({.id = ReportId}, config), FormatError);
}

}  // namespace
}  // namespace Korrin::Transport

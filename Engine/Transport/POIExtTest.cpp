#include "Engine/Transport/POIExt.h"

#include "Base/records/Codec.h"

namespace Korrin::Transport {
namespace {

using Core::Duration;
using Core::POI;
using Core::TimePoint;

TEST(POIExt, WhatTravelsDependsOnWhatStandsThere) {
    const auto sent = [](POI::Values values) {
        const auto poi = std::make_shared<POI>(std::move(values));
        poi->ContestProgress().Emplace(std::optional<std::int64_t>(8), std::nullopt, Duration(9));
        return Records::ToBytes(POIExt::ToTransport(*poi));
    };
    const auto as = [](POI::POIType type) {
        return POI::Values{.Type = type,
                           .ConfigID = "id",
                           .HexPos = {1, 1},
                           .CreationTime = TimePoint(2),
                           .Reserves = 3,
                           .ReservesTime = TimePoint(4),
                           .MinedPerHour = 5,
                           .ContesterId = 6,
                           .ShieldEndTime = TimePoint(7),
                           .Effects = POI::POIEffect::Shield};
    };
    const Objects::HexPos here{.x = 1, .y = 1};

    EXPECT_EQ(sent(as(POI::POIType::Outpost)),
              Records::ToBytes(Objects::Poi{.poi_type = 6,
                                            .hex_pos = here,
                                            .config_id = "id",
                                            .effects = 1,
                                            .contester_id = 6,
                                            .shield_end_time = 7,
                                            .contest_progress = {{.guild_id = 8, .remaining = 9}}}));
    EXPECT_EQ(sent(as(POI::POIType::MiningSpot)), Records::ToBytes(Objects::Poi{.poi_type = 3,
                                                                                .hex_pos = here,
                                                                                .config_id = "id",
                                                                                .creation_time = 2,
                                                                                .reserves = 3,
                                                                                .effects = 1,
                                                                                .reserves_time = 4,
                                                                                .mined_per_hour = 5}));
    EXPECT_EQ(sent(as(POI::POIType::GroupMiningSpot)),
              Records::ToBytes(Objects::Poi{.poi_type = 4, .hex_pos = here, .config_id = "id", .effects = 1}));

    // Zeros are sent where they mean something.
    EXPECT_EQ(sent({.Type = POI::POIType::MiningSpot, .HexPos = {1, 1}}),
              Records::ToBytes(Objects::Poi{.poi_type = 3,
                                            .hex_pos = here,
                                            .config_id = "",
                                            .creation_time = 0,
                                            .reserves = 0,
                                            .reserves_time = 0,
                                            .mined_per_hour = 0}));
    EXPECT_EQ(
        sent({.Type = POI::POIType::Outpost, .HexPos = {1, 1}}),
        Records::ToBytes(Objects::Poi{
            .poi_type = 6, .hex_pos = here, .config_id = "", .contest_progress = {{.guild_id = 8, .remaining = 9}}}));
}

}  // namespace
}  // namespace Korrin::Transport

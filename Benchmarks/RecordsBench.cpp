#include <memory>
#include <random>

#include "Base/records/Codec.h"
#include "Benchmarks/Bench.h"
#include "Benchmarks/LoadReply.pb.h"
#include "Engine/Transport/contracts/GameMessages.h"

namespace Korrin::Benchmarks {
namespace {

using Transport::ReplyLoad;

// What a full map comes to: mostly bases and mines, here and there a combat.
ReplyLoad MakeReply() {
    std::mt19937 random(1);
    const auto below = [&](std::uint32_t limit) { return static_cast<std::int32_t>(random() % limit); };
    ReplyLoad reply{.server_timestamp = 1'700'000'000};
    for (int i = 0; i != 20'000; ++i) {
        Objects::Poi poi{.poi_type = 2 + below(2),
                         .hex_pos = Objects::HexPos{.x = below(600) - 300, .y = below(600) - 300}};
        poi.creation_time = 1'690'000'000 + below(10'000'000);
        if (poi.poi_type == 2) {
            poi.player_id = below(100'000);
            poi.guild_id = below(900);
            poi.config_id = "";
        } else {
            poi.config_id = "m_rss_a.1";
            poi.reserves = below(100'000);
            poi.reserves_time = 1'690'000'000;
            poi.mined_per_hour = below(1000);
        }
        if (i % 50 == 0) poi.combat_id = "0f8fad5b-d9cb-469f-a165-70867728950e";
        reply.pois.push_back(std::move(poi));
    }
    return reply;
}

const Bench writing("records: writing 20,000 points", "official classes", [] {
    const auto ours = std::make_shared<ReplyLoad>(MakeReply());
    const std::string bytes = Records::ToBytes(*ours);
    const auto theirs = std::make_shared<Official::ReplyLoad>();
    theirs->ParseFromString(bytes);
    const auto window = std::make_shared<std::vector<std::uint8_t>>(bytes.size());
    return Sides([=] { return Records::Encode(*ours, *window) == std::ssize(*window); },
                 [=] { return theirs->SerializeToArray(window->data(), static_cast<int>(window->size())); });
});

const Bench reading("records: reading 20,000 points", "official classes", [] {
    const auto bytes = std::make_shared<std::string>(Records::ToBytes(MakeReply()));
    return Sides([=] { return Records::FromBytes<ReplyLoad>(*bytes).pois.size(); },
                 [=] {
                     Official::ReplyLoad reply;
                     reply.ParseFromString(*bytes);
                     return static_cast<std::size_t>(reply.pois_size());
                 });
});

}  // namespace
}  // namespace Korrin::Benchmarks

// What a player waits for between the server's answer and the game: the whole world out of one message.
#include <memory>
#include <random>

#include "Base/records/Codec.h"
#include "Benchmarks/Bench.h"
#include "Client/core/Core.h"
#include "Client/core/state/StateUpdate.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Transport/GuildExt.h"
#include "Engine/Transport/MapExt.h"
#include "Engine/Transport/POIExt.h"
#include "Engine/Transport/PlayerExt.h"
#include "Engine/Transport/contracts/GameMessages.h"

namespace Korrin::Benchmarks {
namespace {

using namespace Transport;

constexpr int Guilds = 200;

// Every player has a base, and most other points are mines. A combat runs at every fiftieth.
ReplyLoad MakeReply(int points, int players) {
    std::mt19937 random(1);
    const auto below = [&](std::uint32_t limit) { return static_cast<std::int32_t>(random() % limit); };
    ReplyLoad reply{.map = Objects::Map{.id = 1, .config_id = "map_0", .tier = 1}};
    for (int i = 0; i != Guilds; ++i)
        reply.guilds.push_back({.guild_id = i + 1, .guild_name = "Guild of the north", .guild_short_name = "GNO"});
    for (int i = 0; i != points; ++i) {
        const Objects::HexPos position{.x = i % 200, .y = i / 200 * 2 + i % 2};
        Objects::Poi poi{.poi_type = 3, .hex_pos = position, .config_id = "m_rss_a.1"};
        if (i % (points / players) == 0 && std::ssize(reply.players) < players) {
            const std::int64_t id = i + 1, guildId = below(Guilds) + 1;
            poi = {.poi_type = 2, .hex_pos = position, .player_id = id, .guild_id = guildId, .config_id = ""};
            reply.players.push_back(
                {.player_id = id,
                 .base_hex_pos = position,
                 .guild_id = guildId,
                 .tier = 1,
                 .creation_time = 1'690'000'000,
                 .player_name = Objects::PlayerName{.name = "Player " + std::to_string(i), .discriminant = 1}});
        } else {
            poi.creation_time = 1'690'000'000 + below(10'000'000);
            poi.reserves = below(100'000);
            poi.reserves_time = 1'690'000'000;
            poi.mined_per_hour = 0;
        }
        if (i % 50 == 0) poi.combat_id = "0f8fad5b-d9cb-469f-a165-70867728950e";
        reply.pois.push_back(std::move(poi));
    }
    return reply;
}

std::shared_ptr<Engine::Core::GameState> ToState(const ReplyLoad& reply, const Engine::Core::Config& config) {
    auto state = std::make_shared<Engine::Core::GameState>(MapExt::FromTransport(reply.map.value(), config));
    for (auto guild : GuildExt::GuildsFromTransport(reply.guilds)) state->Guilds().Add(guild->Id(), guild);
    for (auto player : PlayerExt::PlayersFromTransport(reply.players, config))
        state->Players().Add(player->Id(), player);
    for (auto poi : POIExt::FromTransport(reply.pois)) state->Map()->PutPOI(std::move(poi));
    return state;
}

// The ratio is the share of decoding in the whole.
const Bench loading("load reply: 20,000 points, 5,000 players", "its decoding alone", [] {
    const auto bytes = std::make_shared<std::string>(Records::ToBytes(MakeReply(20'000, 5'000)));
    const auto config = std::make_shared<Engine::Core::Config>(Engine::Core::Config::TestConfig());
    return Sides(
        [=] {
            const auto reply = Records::FromBytes<ReplyLoad>(*bytes);
            return ToState(reply, *config)->Map()->POIs().Count() + std::ssize(reply.players);
        },
        [=] {
            const auto reply = Records::FromBytes<ReplyLoad>(*bytes);
            return std::ssize(reply.pois) + std::ssize(reply.players);
        });
});

// In the client, where it happens within a frame.
const Bench state("core: the state of the game from a reply with 10,000 points and 3,000 players", "", [] {
    auto reply = std::make_shared<ReplyLoad>(MakeReply(10'000, 3'000));
    Client::Core::SetPlayer(std::make_shared<Engine::Core::Player>(1));
    return Sides([reply, config = Engine::Core::Config::TestConfig()] {
        Client::Core::BeginGame(config);
        Client::StateUpdate::TakeAll(*reply);
        return Client::Core::Map().POIs().Count();
    });
});

}  // namespace
}  // namespace Korrin::Benchmarks

// Batches of analytics events. Only servers exchange them.
#pragma once
#include "Engine/Transport/contracts/Contract.h"

namespace Korrin::Ostrel::Analytics {
using Records::Extra;
using Records::Text;

struct Parameter {
    Text key{};
    // Starts as monostate, so a parameter without a value differs from one that holds an empty
    // string, zero or false.
    std::variant<std::monostate, std::string, float, std::int64_t, bool> value{};
    Extra extra{};
};
KORRIN_RECORD(Parameter);

struct Event {
    Text type{};
    std::int64_t timestamp{};
    std::int32_t tz{};
    std::vector<Parameter> parameters{};
    Extra extra{};
};
KORRIN_RECORD(Event);

// The same three members that PlayerEvents has, but without events, so that several players can
// share one list of them.
struct Player {
    Text access_token{};
    Text app_env{};
    Text player_id{};
    Extra extra{};
};
KORRIN_RECORD(Player);

// Events of one player.
struct PlayerEvents {
    Text access_token{};
    Text app_env{};
    Text player_id{};
    std::vector<Event> events{};
    Extra extra{};
};
KORRIN_RECORD(PlayerEvents);

// One message for many players, each with a list of events of their own.
struct PlayerEventBatches {
    std::vector<PlayerEvents> batches{};
    Extra extra{};
};
KORRIN_RECORD(PlayerEventBatches);

// Events that concern all these players.
struct MultiPlayerEvents {
    // Each event counts for each player: 2 players and 3 events stand for 6 pairs.
    std::vector<Player> players{};
    std::vector<Event> events{};
    Extra extra{};
};
KORRIN_RECORD(MultiPlayerEvents);

struct MultiPlayerEventBatches {
    std::vector<MultiPlayerEvents> batches{};
    Extra extra{};
};
KORRIN_RECORD(MultiPlayerEventBatches);

// Events of the server itself.
struct ServerEvents {
    // No player is named here, neither beside the events nor within them.
    std::vector<Event> events{};
    Extra extra{};
};
KORRIN_RECORD(ServerEvents);

}  // namespace Korrin::Ostrel::Analytics

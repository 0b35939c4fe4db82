// What the server tells the client unasked.
#pragma once
#include "Engine/Transport/contracts/SharedMessages.h"
#include "Engine/Transport/contracts/objects/Armies.h"
#include "Engine/Transport/contracts/objects/Combats.h"
#include "Engine/Transport/contracts/objects/Items.h"
#include "Engine/Transport/contracts/objects/Players.h"
#include "Engine/Transport/contracts/objects/World.h"

namespace Korrin::Transport {
using Records::Extra;
using Records::Text;

struct MsgUpdatePlayer {
    static constexpr std::uint16_t Opcode = 1000;
    std::optional<Objects::Player> player{};  // who plays, or somebody else
    Extra extra{};
};
KORRIN_RECORD(MsgUpdatePlayer);

struct MsgUpdatePlayerName {
    static constexpr std::uint16_t Opcode = 1008;
    std::int64_t player_id{};
    std::optional<Objects::PlayerName> player_name{};
    Extra extra{};
};
KORRIN_RECORD(MsgUpdatePlayerName);

struct MsgUpdateInventory {
    static constexpr std::uint16_t Opcode = 1001;
    std::optional<Objects::Inventory> inventory{};
    Extra extra{};
};
KORRIN_RECORD(MsgUpdateInventory);

struct MsgUpdateMap {
    static constexpr std::uint16_t Opcode = 1002;
    std::optional<Objects::Map> map{};
    Extra extra{};
};
KORRIN_RECORD(MsgUpdateMap);

// This and the next two carry only what changed.
struct MsgUpdateGuilds {
    static constexpr std::uint16_t Opcode = 1003;
    std::vector<Objects::Guild> guilds{};
    Extra extra{};
};
KORRIN_RECORD(MsgUpdateGuilds);

struct MsgUpdatePOIs {
    static constexpr std::uint16_t Opcode = 1004;
    std::vector<Objects::Poi> pois{};
    Extra extra{};
};
KORRIN_RECORD(MsgUpdatePOIs);

struct MsgUpdateArmies {
    static constexpr std::uint16_t Opcode = 1005;
    std::vector<Objects::Army> armies{};
    Extra extra{};
};
KORRIN_RECORD(MsgUpdateArmies);

struct MsgCombatUpdate {
    static constexpr std::uint16_t Opcode = 1009;
    std::optional<Objects::CombatUpdate> combat_update{};
    Extra extra{};
};
KORRIN_RECORD(MsgCombatUpdate);

struct MsgPushMessage {
    static constexpr std::uint16_t Opcode = 1006;
    Text title{};
    Text message{};
    Extra extra{};
};
KORRIN_RECORD(MsgPushMessage);

// The server ends the connection; the client has to log in again.
struct MsgReload {
    static constexpr std::uint16_t Opcode = 1007;
    std::optional<Protobuf::Shared::SessionStatus> reason{};
    Extra extra{};
};
KORRIN_RECORD(MsgReload);

// No meaning is fixed for its codes, and the client does not listen to it.
struct Error {
    static constexpr std::uint16_t Opcode = 999;
    std::int32_t code{};
    Extra extra{};
};
KORRIN_RECORD(Error);

}  // namespace Korrin::Transport

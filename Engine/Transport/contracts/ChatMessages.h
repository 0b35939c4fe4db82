#pragma once
#include "Base/Enum.h"
#include "Engine/Transport/contracts/InboxPayload.h"
#include "Engine/Transport/contracts/Timestamp.h"

namespace Korrin::Transport {
using Records::Extra;
using Records::Text;

KORRIN_ENUM(TilloChannelType, Map = 1, Guild = 2, Private = 3, Admin = 4, GuildBoard = 5, PlayerInbox = 6)

KORRIN_ENUM(TilloUserType, Player = 1, System = 2, Moderator = 3, MapServer = 4, External = 5)

struct TilloChannel {
    TilloChannelType type = TilloChannelType::Map;
    Text id{};  // numbers as decimal text, also for users
    Extra extra{};
};
KORRIN_RECORD(TilloChannel);

struct TilloUser {
    TilloUserType type = TilloUserType::Player;
    Text id{};
    Text display_name{};
    Extra extra{};
};
KORRIN_RECORD(TilloUser);

struct MsgChatMessage {
    static constexpr std::uint16_t Opcode = 4000;
    std::optional<TilloUser> author{};
    std::optional<TilloChannel> channel{};
    Text text{};
    std::optional<Protobuf::Timestamp> timestamp{};
    std::optional<Engine::Messaging::Payload> payload{};  // a combat report or a reward that the message is about
    Extra extra{};
};
KORRIN_RECORD(MsgChatMessage);

struct CmdSendChat {
    static constexpr std::uint16_t Opcode = 4001;
    std::optional<TilloChannel> channel{};
    Text text{};
    Extra extra{};
};
KORRIN_RECORD(CmdSendChat);

}  // namespace Korrin::Transport

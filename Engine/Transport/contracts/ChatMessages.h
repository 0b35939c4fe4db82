// Chat: who writes, where, and what. Channels and authors also have a text form: "guild-77", "player-12", "map".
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
    Text id{};
    Extra extra{};

    // A blank id counts as none.
    static TilloChannel Of(TilloChannelType type, std::string_view id);
    static TilloChannel Of(TilloChannelType type, std::int64_t id);
    // None when the text begins with no type of channel.
    static std::optional<TilloChannel> TryParse(std::string_view text);
};
KORRIN_RECORD(TilloChannel);
std::string ToText(const TilloChannel& channel);

struct TilloUser {
    TilloUserType type = TilloUserType::Player;
    Text id{};
    Text display_name{};
    Extra extra{};

    static TilloUser Of(TilloUserType type, std::string_view id);
    static TilloUser Of(TilloUserType type, std::int64_t id);
    // Always finds a user: what begins with no type of user is External.
    static TilloUser TryParse(std::string_view text);
};
KORRIN_RECORD(TilloUser);
std::string ToText(const TilloUser& user);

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

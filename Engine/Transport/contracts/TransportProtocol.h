// What a game server tells its players without being asked. Protocol.h tells how it is used.
#pragma once
#include <utility>

#include "Engine/Transport/contracts/ChatMessages.h"
#include "Engine/Transport/contracts/Pushes.h"
#include "ServerFramework/Base/Protocol.h"

namespace Korrin::Transport {

using TransportProtocolMessages =
    ServerFramework::Protocol<MsgChatMessage, MsgCombatUpdate, MsgUpdatePlayerName, MsgReload, MsgPushMessage,
                              MsgUpdateArmies, MsgUpdatePOIs, MsgUpdateGuilds, MsgUpdateMap, MsgUpdateInventory,
                              MsgUpdatePlayer, Error>;

static_assert(TransportProtocolMessages::opcodes ==
              std::array{4000, 1009, 1008, 1007, 1006, 1005, 1004, 1003, 1002, 1001, 1000, 999});

using ITransportProtocolSend = TransportProtocolMessages::Sender;
template <class Context>
using ITransportProtocol = TransportProtocolMessages::IHandler<Context>;
template <class Context>
using TransportProtocol = TransportProtocolMessages::Stub<Context>;

inline constexpr auto AddTransportProtocol = []<class... Arguments>(Arguments&&... arguments) {
    return TransportProtocolMessages::Add(std::forward<Arguments>(arguments)...);
};

}  // namespace Korrin::Transport

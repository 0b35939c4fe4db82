// The messages between servers, sent without waiting for an answer. It takes nearly all that an AdminService and its
// client use as well, so it goes last in a chain.
#pragma once
#include <utility>

#include "Engine/Transport/contracts/SystemMessages.h"
#include "ServerFramework/Base/Protocol.h"

namespace Korrin::Transport::Sys {

using SysProtocolMessages =
    ServerFramework::Protocol<PlayersKicked, KickIdleRequest, EditInventoryItemResult, EditInventoryItemRequest,
                              DonationReceipt, DonationNotice, AddResourcesResult, AddResourcesRequest,
                              BlockClientsRequest, SetPlayerNameResult, SetPlayerNameRequest, SessionInitialized,
                              InitSessionRequest, PlayerKicked, KickPlayerRequest, NewPlayerCreated,
                              CreatePlayerRequest, MapOpResp, LoadMapRequest, CreateMapRequest, MapCreated, Result>;

static_assert(SysProtocolMessages::opcodes == std::array{3022, 3021, 3020, 3019, 3018, 3017, 3016, 3015,
                                                         3012, 3011, 3010, 3009, 3008, 3007, 3006, 3005,
                                                         3004, 3003, 3002, 3001, 3023, 3000});

using ISysProtocolSend = SysProtocolMessages::Sender;
template <class Context>
using ISysProtocol = SysProtocolMessages::IHandler<Context>;
template <class Context>
using SysProtocol = SysProtocolMessages::Stub<Context>;

inline constexpr auto AddSysProtocol = []<class... Arguments>(Arguments&&... arguments) {
    return SysProtocolMessages::Add(std::forward<Arguments>(arguments)...);
};

}  // namespace Korrin::Transport::Sys

// What servers ask of each other: maps, players and their sessions. The service asks nobody for a permission: never
// register it on a player's connection.
//
// Two operations have the same number in both directions, which is not that of their messages. So the client and the
// service belong on different connections, and a SysProtocol behind them in the chain.
#pragma once
#include <array>
#include <utility>

#include "Engine/Transport/contracts/SystemMessages.h"
#include "ServerFramework/Base/Service.h"

namespace Korrin::Transport::Sys {
using ServerFramework::Op;

// clang-format off
struct AdminTable : ServerFramework::OperationTable<
    Op<"CreateMap", CreateMapRequest, MapCreated, 3013, 3013>,
    Op<"LoadMap", LoadMapRequest, MapOpRespWithPlayers, 3014, 3014>,
    Op<"CreatePlayer", CreatePlayerRequest, NewPlayerCreated>,
    Op<"KickPlayer", KickPlayerRequest, PlayerKicked>,
    Op<"InitSession", InitSessionRequest, SessionInitialized>,
    Op<"SetPlayerName", SetPlayerNameRequest, SetPlayerNameResult>,
    Op<"BlockClients", BlockClientsRequest, MapOpResp>,
    Op<"AddResources", AddResourcesRequest, AddResourcesResult>,
    Op<"DonationNotification", DonationNotice, DonationReceipt>,
    Op<"EditInventoryItem", EditInventoryItemRequest, EditInventoryItemResult>,
    Op<"KickIdlePlayers", KickIdleRequest, PlayersKicked>> {};
// clang-format on
using AdminOperations = ServerFramework::Service<AdminTable>;

static_assert(AdminTable::requestOpcodes ==
              std::array{3013, 3014, 3004, 3006, 3008, 3010, 3012, 3015, 3017, 3019, 3021});
static_assert(AdminTable::replyOpcodes == std::array{3013, 3014, 3005, 3007, 3009, 3011, 3003, 3016, 3018, 3020, 3022});

using IAdminClient = AdminOperations::IClient;
template <class Context>
using IAdmin = AdminOperations::IHandler<Context>;
using AdminClient = AdminOperations::Client;
template <class Context>
using AdminService = AdminOperations::Dispatcher<Context>;
template <class Context>
using AdminServiceBase = AdminOperations::ServiceBase<Context>;
template <class Context>
using AdminForwarder = AdminOperations::HandlerAsClient<Context>;
template <class Context>
using AdminClientForwarder = AdminOperations::ClientAsHandler<Context>;

inline constexpr auto AddAdminClient = &AdminOperations::AddClient;
inline constexpr auto AddAdminService = []<class... Arguments>(Arguments&&... arguments) {
    return AdminOperations::AddService(std::forward<Arguments>(arguments)...);
};

}  // namespace Korrin::Transport::Sys

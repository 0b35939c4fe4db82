#include "Base/records/RecordTable.h"
#include "Engine/Transport/contracts/SystemMessages.h"

namespace Korrin::Transport::Sys {

// What makes the enumerations of this namespace closed: the tables refuse numbers that it doesn't know.
template <NamedEnum E>
static bool IsKnown(E value) {
    return !EnumNamesOf(value).NameOf(static_cast<std::int32_t>(value)).empty();
}

KORRIN_TABLE(Result, FIELD(1, error), FIELD(2, description))
KORRIN_TABLE(GuildInfo, FIELD(1, id), FIELD(2, capacity), FIELD(3, players))
KORRIN_TABLE(MapConfig, FIELD(1, config_version), FIELD(2, config_hash), FIELD(3, spawn_maps_timestamp_threshold_utc))
KORRIN_TABLE(CreateMapRequest, FIELD(1, tier))
KORRIN_TABLE(MapCreated, FIELD(1, id), FIELD(2, result), FIELD(3, guilds), FIELD(4, capacity),
             FIELD(5, creation_time_utc), FIELD(6, map_config))
KORRIN_TABLE(LoadMapRequest, FIELD(1, id), FIELD(2, force))
KORRIN_TABLE(MapOpResp, FIELD(1, id), FIELD(2, result), FIELD(3, guilds))
KORRIN_TABLE(PlayerIds, FIELD(1, player_id), FIELD(2, ostrel_id))
KORRIN_TABLE(MapOpRespWithPlayers, FIELD(1, resp), FIELD(2, player_ids), FIELD(3, capacity),
             FIELD(4, creation_time_utc), FIELD(5, tier), FIELD(6, map_config))
KORRIN_TABLE(CreatePlayerRequest, FIELD(1, player_id), FIELD(2, guild_id), FIELD(3, mapId), FIELD(4, accountState),
             FIELD(5, name))
KORRIN_TABLE(NewPlayerCreated, FIELD(1, id), FIELD(2, guild_id), FIELD(3, result))
KORRIN_TABLE(KickPlayerRequest, FIELD(1, player_id))
KORRIN_TABLE(PlayerKicked, FIELD(1, result))
KORRIN_TABLE(KickIdleRequest, FIELD(1, map_id))
KORRIN_TABLE(PlayersKicked, FIELD(1, map_id), FIELD(2, player_ids))
KORRIN_TABLE(InitSessionRequest, FIELD(1, player_id), FIELD(2, OstrelId))
KORRIN_TABLE(SessionInitialized, FIELD(1, result))
KORRIN_TABLE(SetPlayerNameRequest, FIELD(1, player_id), FIELD(2, new_name))
KORRIN_TABLE(SetPlayerNameResult, ONE_OF(result, 1, 2))
KORRIN_TABLE(SetPlayerNameResult::Success)
KORRIN_TABLE(SetPlayerNameResult::Error, FIELD(1, code))
KORRIN_TABLE(BlockClientsRequest, FIELD(1, block), FIELD(2, reason))
KORRIN_TABLE(AddResourcesRequest, FIELD(1, player_id), FIELD(2, resource_id), FIELD(3, count))
KORRIN_TABLE(AddResourcesResult, ONE_OF(result, 1, 2))
KORRIN_TABLE(EditInventoryItemRequest, FIELD(1, player_id), FIELD(2, item_id), FIELD(3, count))
KORRIN_TABLE(EditInventoryItemResult, ONE_OF(result, 1, 2))
KORRIN_TABLE(DonationNotice, FIELD(1, player_ids), FIELD(2, donation_id))
KORRIN_TABLE(DonationReceipt)

}  // namespace Korrin::Transport::Sys

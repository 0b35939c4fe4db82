// The administration protocol between the game's servers. The client sends none of these and listens to none, but they
// share its opcode table.
//
// The enumerations are closed: a message with a number that has no name is not decoded.
#pragma once
#include "Base/Enum.h"
#include "Engine/Transport/contracts/objects/PlayerName.h"

namespace Korrin::Transport::Sys {
using Records::Extra;
using Records::Text;

// How an operation ended. It stands in most replies.
struct Result {
    // The opcodes of this protocol are repeated in the static_assert of SysProtocol.h, so changing
    // one here stops the build until that list is changed too.
    static constexpr std::uint16_t Opcode = 3000;
    std::int32_t error{};
    Text description{};
    Extra extra{};
};
KORRIN_RECORD(Result);

// Without an opcode this can't be sent alone; it travels inside MapCreated and MapOpResp.
struct GuildInfo {
    std::int64_t id{};
    std::uint32_t capacity{};
    std::uint32_t players{};
    Extra extra{};
};
KORRIN_RECORD(GuildInfo);

struct MapConfig {
    Text config_version{};
    Text config_hash{};
    Text spawn_maps_timestamp_threshold_utc{};
    Extra extra{};
};
KORRIN_RECORD(MapConfig);

struct CreateMapRequest {
    static constexpr std::uint16_t Opcode = 3001;
    std::int32_t tier{};
    Extra extra{};
};
KORRIN_RECORD(CreateMapRequest);

// Its opcode is the highest here, so SystemMessageTypes() has it last, while SysProtocolMessages
// has it between CreateMapRequest and Result. The static_assert there fixes that place.
struct MapCreated {
    static constexpr std::uint16_t Opcode = 3023;
    std::int64_t id{};
    std::optional<Result> result{};
    std::vector<GuildInfo> guilds{};
    std::int32_t capacity{};
    Text creation_time_utc{};
    std::optional<MapConfig> map_config{};
    Extra extra{};
};
KORRIN_RECORD(MapCreated);

struct LoadMapRequest {
    static constexpr std::uint16_t Opcode = 3002;
    std::int64_t id{};
    // Being optional, this tells a missing value from an explicit false.
    std::optional<bool> force{};
    Extra extra{};
};
KORRIN_RECORD(LoadMapRequest);

struct MapOpResp {
    static constexpr std::uint16_t Opcode = 3003;
    std::int64_t id{};
    std::optional<Result> result{};
    std::vector<GuildInfo> guilds{};
    Extra extra{};
};
KORRIN_RECORD(MapOpResp);

// A player's id here and at the cloud services.
struct PlayerIds {
    std::int64_t player_id{};
    Text ostrel_id{};
    Extra extra{};
};
KORRIN_RECORD(PlayerIds);

// This wraps a whole MapOpResp and adds players and map data. It has no opcode, so it is in
// neither SystemMessageTypes() nor SysProtocolMessages, and the schema test has to name it
// separately.
struct MapOpRespWithPlayers {
    std::optional<MapOpResp> resp{};
    std::vector<PlayerIds> player_ids{};
    std::int32_t capacity{};
    Text creation_time_utc{};
    std::int32_t tier{};
    std::optional<MapConfig> map_config{};
    Extra extra{};
};
KORRIN_RECORD(MapOpRespWithPlayers);

struct CreatePlayerRequest {
    static constexpr std::uint16_t Opcode = 3004;
    std::int64_t player_id{};
    // A request without a guild differs from one with guild 0. NewPlayerCreated has a plain
    // guild_id and can't make that difference.
    std::optional<std::int64_t> guild_id{};
    std::int64_t mapId{};
    std::int32_t accountState{};
    std::optional<Objects::PlayerName> name{};
    Extra extra{};
};
KORRIN_RECORD(CreatePlayerRequest);

struct NewPlayerCreated {
    static constexpr std::uint16_t Opcode = 3005;
    std::int64_t id{};
    std::int64_t guild_id{};
    std::optional<Result> result{};
    Extra extra{};
};
KORRIN_RECORD(NewPlayerCreated);

struct KickPlayerRequest {
    static constexpr std::uint16_t Opcode = 3006;
    std::int64_t player_id{};
    Extra extra{};
};
KORRIN_RECORD(KickPlayerRequest);

// This carries only the outcome and no player id, unlike PlayersKicked, which names the map and
// the players.
struct PlayerKicked {
    static constexpr std::uint16_t Opcode = 3007;
    std::optional<Result> result{};
    Extra extra{};
};
KORRIN_RECORD(PlayerKicked);

struct KickIdleRequest {
    static constexpr std::uint16_t Opcode = 3021;
    std::int64_t map_id{};
    Extra extra{};
};
KORRIN_RECORD(KickIdleRequest);

struct PlayersKicked {
    static constexpr std::uint16_t Opcode = 3022;
    std::int64_t map_id{};
    std::vector<std::int64_t> player_ids{};
    Extra extra{};
};
KORRIN_RECORD(PlayersKicked);

struct InitSessionRequest {
    static constexpr std::uint16_t Opcode = 3008;
    std::int64_t player_id{};
    Text OstrelId{};
    Extra extra{};
};
KORRIN_RECORD(InitSessionRequest);

struct SessionInitialized {
    static constexpr std::uint16_t Opcode = 3009;
    std::optional<Result> result{};
    Extra extra{};
};
KORRIN_RECORD(SessionInitialized);

struct SetPlayerNameRequest {
    static constexpr std::uint16_t Opcode = 3010;
    std::int64_t player_id{};
    Text new_name{};
    Extra extra{};
};
KORRIN_RECORD(SetPlayerNameRequest);

struct SetPlayerNameResult {
    static constexpr std::uint16_t Opcode = 3011;

    // No member is 0. As the enumerations are closed, a message with code 0 or 6 would not be
    // decoded.
    KORRIN_MEMBER_ENUM(ErrorCode, PlayerNotFound = 1, InvalidName = 2, NameTaken = 3, InternalError = 4,
                       NameReservationPending = 5)

    struct Success {
        // An empty Success still says something: holding this alternative differs from holding no
        // result.
        Extra extra{};
    };

    // Inside this struct the name means this type, not the push Error with opcode 999.
    struct Error {
        // The default is a named member because zero has no name in this enumeration.
        ErrorCode code = ErrorCode::PlayerNotFound;
        Extra extra{};
    };

    // A new object holds monostate, which is neither success nor failure, so a reader has three
    // cases to handle.
    std::variant<std::monostate, Success, Error> result{};
    Extra extra{};
};
KORRIN_RECORD(SetPlayerNameResult);
// The nested structs are records of their own and need their own lines.
KORRIN_RECORD(SetPlayerNameResult::Success);
KORRIN_RECORD(SetPlayerNameResult::Error);

KORRIN_ENUM(ClientBlockReason, ArenaProgression = 1)

struct BlockClientsRequest {
    // The next opcode in use is 3015; 3013 and 3014 belong to no message here, and the list in
    // SysProtocol.h has the same gap.
    static constexpr std::uint16_t Opcode = 3012;
    bool block{};
    ClientBlockReason reason = ClientBlockReason::ArenaProgression;
    Extra extra{};
};
KORRIN_RECORD(BlockClientsRequest);

struct AddResourcesRequest {
    static constexpr std::uint16_t Opcode = 3015;
    std::int64_t player_id{};
    Text resource_id{};
    std::uint32_t count{};
    Extra extra{};
};
KORRIN_RECORD(AddResourcesRequest);

// The error is a bare code here, not a struct as in SetPlayerNameResult. A count of 0 is still a
// result and differs from monostate, so test which alternative is held, not whether the number is
// zero.
struct AddResourcesResult {
    static constexpr std::uint16_t Opcode = 3016;

    // The two codes have the same numbers as their namesakes in SetPlayerNameResult. The numbers
    // 2, 3 and 5 have no name here, so a message with one of them is not decoded.
    KORRIN_MEMBER_ENUM(ErrorCode, PlayerNotFound = 1, InternalError = 4)

    // The new count, or why there is none.
    std::variant<std::monostate, std::uint32_t, ErrorCode> result{};
    Extra extra{};
};
KORRIN_RECORD(AddResourcesResult);

struct EditInventoryItemRequest {
    static constexpr std::uint16_t Opcode = 3019;
    std::int64_t player_id{};
    Text item_id{};
    std::uint32_t count{};
    Extra extra{};
};
KORRIN_RECORD(EditInventoryItemRequest);

struct EditInventoryItemResult {
    static constexpr std::uint16_t Opcode = 3020;

    // This has the same members as the enumeration in AddResourcesResult but is a type of its own,
    // so a code from one doesn't fit the variant of the other.
    KORRIN_MEMBER_ENUM(ErrorCode, PlayerNotFound = 1, InternalError = 4)

    // The new count, or why there is none.
    std::variant<std::monostate, std::uint32_t, ErrorCode> result{};
    Extra extra{};
};
KORRIN_RECORD(EditInventoryItemResult);

struct DonationNotice {
    static constexpr std::uint16_t Opcode = 3017;
    std::vector<std::int64_t> player_ids{};
    Text donation_id{};
    Extra extra{};
};
KORRIN_RECORD(DonationNotice);

// It has neither a donation_id nor a Result, so its arrival is all it tells; it can't say which
// notice it belongs to.
struct DonationReceipt {
    static constexpr std::uint16_t Opcode = 3018;
    Extra extra{};
};
KORRIN_RECORD(DonationReceipt);

}  // namespace Korrin::Transport::Sys

/*
 * Converts scout reports, and the shorter entries that list them, between the core's types and the
 * transport contracts. A whole report is built in two steps: first the plain members, then the
 * armies and players one by one through the helpers in the unnamed namespace. The way back also
 * has to deal with members that may be absent: positions are required, while names and resources
 * fall back to empty values. Reading armies needs the config, so it is handed down from the report
 * to each of them.
 */
#include "Engine/Transport/ScoutReportExt.h"

#include "Engine/Transport/ArmyUnitsExt.h"
#include "Engine/Transport/HeroExt.h"
#include "Engine/Transport/HexPosExt.h"
#include "Engine/Transport/ItemCollectionExt.h"
#include "Engine/Transport/PlayerExt.h"

namespace Korrin::Transport::ScoutReportExt {

using Core::POI;
using Core::TimePoint;

namespace {

Objects::ScoutedArmy ToTransport(const Core::ScoutedArmy& army) {
    // The lists are filled after construction, because FillFrom writes into vectors that the
    // contract already owns.
    Objects::ScoutedArmy contract{.player_id = army.PlayerId};
    ArmyUnitsExt::FillFrom(contract.army_units, army.ArmyUnits);
    HeroExt::FillFrom(contract.heroes, army.Heroes);
    return contract;
}

// Units and heroes are rebuilt with the config, which is why reading an army takes one and writing
// it doesn't.
Core::ScoutedArmy FromTransport(const Objects::ScoutedArmy& contract, const Core::Config& config) {
    return {.PlayerId = contract.player_id,
            .ArmyUnits = ArmyUnitsExt::ArmyUnitsFromTransport(contract.army_units, config),
            .Heroes = HeroExt::HeroesFromTransport(contract.heroes, config)};
}

Objects::ScoutedPlayer ToTransport(const Core::ScoutedPlayer& player) {
    // Designated initializers must follow the order in which the struct declares its members. So
    // the name stands last here, but second in the core's player below.
    return {.player_id = player.Id,
            .guild_name = player.GuildName,
            .guild_short_name = player.GuildShortName,
            .base_hex_pos = HexPosExt::ToTransport(player.BaseHexPos),
            .skills = player.Skills,
            .boosts = player.Boosts,
            .player_name = PlayerExt::ToTransport(player.Name)};
}

Core::ScoutedPlayer FromTransport(const Objects::ScoutedPlayer& contract) {
    return {.Id = contract.player_id,
            .Name = contract.player_name ? PlayerExt::FromTransport(*contract.player_name) : Core::PlayerName(),
            .GuildName = contract.guild_name.value_or(""),
            .GuildShortName = contract.guild_short_name.value_or(""),
            .BaseHexPos = HexPosExt::FromTransport(Need(contract.base_hex_pos, "base_hex_pos")),
            .Skills = contract.skills,
            .Boosts = contract.boosts};
}

}  // namespace

Objects::ScoutReport ToTransport(const Core::ScoutReport& report) {
    // The type of POI travels as a plain int32, and FromTransport casts that number back.
    // Renumbering the enum would therefore change what the other side reads.
    Objects::ScoutReport contract{.id = ToText(report.Id),
                                  .creation_time = report.CreationTime,
                                  .hex_pos = HexPosExt::ToTransport(report.Position),
                                  .poi_type = static_cast<std::int32_t>(report.POIType),
                                  .poi_creation_time = report.POICreationTime,
                                  .resources = ItemCollectionExt::ToTransport(report.Resources)};
    // The argument's type selects the overload: these calls reach the helpers above, not this
    // function again.
    for (const Core::ScoutedArmy& army : report.Armies) contract.armies.push_back(ToTransport(army));
    for (const Core::ScoutedPlayer& player : report.Players) contract.players.push_back(ToTransport(player));
    return contract;
}

Core::ScoutReport FromTransport(const Objects::ScoutReport& contract, const Core::Config& config) {
    // Need runs while the report is being built, so a contract without hex_pos raises FormatError
    // before any army or player is read.
    Core::ScoutReport report{.Id = IdFrom(contract.id),
                             .CreationTime = contract.creation_time,
                             .Position = HexPosExt::FromTransport(Need(contract.hex_pos, "hex_pos")),
                             .POIType = static_cast<POI::POIType>(contract.poi_type),
                             .POICreationTime = contract.poi_creation_time};
    for (const Objects::ScoutedArmy& army : contract.armies) report.Armies.push_back(FromTransport(army, config));
    // Without this member the report keeps its empty Resources.
    if (contract.resources) ItemCollectionExt::FillFrom(report.Resources, *contract.resources);
    for (const Objects::ScoutedPlayer& player : contract.players) report.Players.push_back(FromTransport(player));
    return report;
}

Objects::ScoutReportInfo ToTransport(const Core::ScoutReportInfo& info) {
    // The core holds TimePoints here, so the bare number is taken out and wrapped again on the way
    // back. The whole report assigns its times as they are.
    return {.id = ToText(info.Id),
            .created = info.Created.Value,
            .hex_pos = HexPosExt::ToTransport(info.Position),
            .poi_type = static_cast<std::int32_t>(info.POIType),
            .poi_created = info.POICreated.Value};
}

// An entry has no armies, hence no config, but its position is as necessary as that of a whole
// report.
Core::ScoutReportInfo FromTransport(const Objects::ScoutReportInfo& contract) {
    return {.Id = IdFrom(contract.id),
            .Created = TimePoint(contract.created),
            .Position = HexPosExt::FromTransport(Need(contract.hex_pos, "hex_pos")),
            .POIType = static_cast<POI::POIType>(contract.poi_type),
            .POICreated = TimePoint(contract.poi_created)};
}

}  // namespace Korrin::Transport::ScoutReportExt

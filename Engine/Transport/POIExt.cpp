#include "Engine/Transport/POIExt.h"

#include "Engine/Transport/HexPosExt.h"

namespace Korrin::Transport::POIExt {

using Core::Duration;
using Core::POI;
using Core::TimePoint;
using enum POI::POIType;

namespace {

// Players and guilds of points: 0 stands for nobody.
std::optional<std::int64_t> OwnerFrom(std::int64_t id) { return id != 0 ? std::optional(id) : std::nullopt; }

std::optional<TimePoint> TimeFrom(std::optional<std::uint64_t> seconds) {
    return seconds ? std::optional(TimePoint(*seconds)) : std::nullopt;
}
std::optional<std::uint64_t> SecondsOf(std::optional<TimePoint> time) {
    return time ? std::optional(time->Value) : std::nullopt;
}

}  // namespace

Objects::Poi ToTransport(const POI& poi) {
    Objects::Poi contract{.poi_type = static_cast<std::int32_t>(poi.Type()),
                          .hex_pos = HexPosExt::ToTransport(poi.HexPos()),
                          .player_id = poi.PlayerId().value_or(0),
                          .guild_id = poi.GuildId().value_or(0),
                          .config_id = poi.ConfigID(),
                          .combat_id = TextOf(poi.CombatId()),
                          .prev_combat_id = TextOf(poi.PrevCombatId())};
    if (poi.Effects() != POI::POIEffect::None) contract.effects = static_cast<std::int32_t>(poi.Effects());
    if (poi.Type() == Outpost) {
        contract.contester_id = poi.ContesterId();
        contract.shield_end_time = SecondsOf(poi.ShieldEndTime());
        for (const POI::ContestStatus& status : poi.ContestProgress())
            contract.contest_progress.push_back({.guild_id = status.GuildId(),
                                                 .started_at = SecondsOf(status.StartedAt()),
                                                 .remaining = status.Remaining().Value});
    } else if (poi.Type() == MiningSpot) {
        contract.creation_time = static_cast<std::int64_t>(poi.CreationTime().Value);
        contract.reserves = poi.Reserves();
        contract.reserves_time = poi.ReservesTime().Value;
        contract.mined_per_hour = poi.MinedPerHour();
    }
    return contract;
}

std::vector<Objects::Poi> ToTransport(const POI& first, const POI& second) {
    return {ToTransport(first), ToTransport(second)};
}

void FillFrom(std::vector<Objects::Poi>& contracts, const ObjectModel::ChildEntityDictionary<Core::HexPos, POI>& pois) {
    contracts.reserve(contracts.size() + static_cast<std::size_t>(pois.Count()));
    for (const auto [position, poi] : pois) contracts.push_back(ToTransport(poi));
}

std::shared_ptr<POI> FromTransport(const Objects::Poi& contract) {
    auto poi = std::make_shared<POI>(POI::Values{.Type = static_cast<POI::POIType>(contract.poi_type),
                                                 .ConfigID = contract.config_id.value_or(""),
                                                 .HexPos = HexPosExt::FromTransport(Need(contract.hex_pos, "hex_pos")),
                                                 .PlayerId = OwnerFrom(contract.player_id),
                                                 .GuildId = OwnerFrom(contract.guild_id),
                                                 .CombatId = OptionalIdFrom(contract.combat_id),
                                                 .PrevCombatId = OptionalIdFrom(contract.prev_combat_id),
                                                 .CreationTime = TimePoint::FromVal(contract.creation_time.value_or(0)),
                                                 .Reserves = contract.reserves.value_or(0),
                                                 .ReservesTime = TimePoint(contract.reserves_time.value_or(0)),
                                                 .MinedPerHour = contract.mined_per_hour.value_or(0),
                                                 .ContesterId = contract.contester_id,
                                                 .ShieldEndTime = TimeFrom(contract.shield_end_time),
                                                 .Effects = static_cast<POI::POIEffect>(contract.effects.value_or(0))});
    for (const Objects::Poi::ContestStatus& status : contract.contest_progress)
        poi->ContestProgress().Emplace(status.guild_id, TimeFrom(status.started_at), Duration(status.remaining));
    return poi;
}

}  // namespace Korrin::Transport::POIExt

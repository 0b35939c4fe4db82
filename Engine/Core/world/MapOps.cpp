/*
 * Builds the points of a map from its configuration record, finds hexes for mines and bases, and
 * moves bases. Random places are found by DrawHex, which tests drawn hexes against the caller's
 * condition and answers HexPos::Bad when nothing fits. Initialize reads the record's points, and
 * TeleportPlayer makes the new base, before either changes the map, so a failure there leaves it
 * as it was. A teleport takes two calls: TestTeleport judges it and changes nothing, and
 * TeleportPlayer carries it out without asking again.
 */
#include "Engine/Core/world/MapOps.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <random>
#include <vector>

#include "Base/Text.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/combat/CombatReport.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/config/ConfigMapParts.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/ItemOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/values/CoreError.h"
#include "Engine/Core/values/KUtil.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core::MapOps {
namespace {

using POIType = POI::POIType;

// The steps to the neighbours, in the order in which the hexes of a ring are numbered.
constexpr std::array<HexPos, 6> HexAxis{{{0, 2}, {1, 1}, {1, -1}, {0, -2}, {-1, -1}, {-1, 1}}};

// Used when the caller gives no draws. Each thread has its own generator, so no lock is needed. An
// end of 0 answers 0, since a distribution from 0 to -1 is not allowed, and the centre's ring asks
// for just that.
const Draw Surprise = [](std::int32_t end) {
    thread_local std::mt19937 generator(std::random_device{}());
    return end > 0 ? std::uniform_int_distribution(0, end - 1)(generator) : 0;
};

// Any hex of the map for which `fits` answers true, each as likely as the others. Bad when there is none.
template <std::predicate<HexPos> Fits>
HexPos DrawHex(const Map& map, const Draw& given, Fits fits) {
    const std::int32_t radius = map.Config()->Radius;
    const Draw& draw = given ? given : Surprise;

    // Drawing is cheap while much of the map fits, and dropping the misfits leaves the rest
    // equally likely. On a nearly full map every draw may miss, so only the list below can tell
    // that there is none.
    constexpr int quickDraws = 50;
    for (int i = 0; i < quickDraws; ++i)
        if (const HexPos drawn = GetUniformRandomHex(radius, draw); fits(drawn)) return drawn;

    // Few are left, or none.
    std::vector<HexPos> fitting;
    MapHexes(radius).ForEach([&](HexPos hex) {
        if (fits(hex)) fitting.push_back(hex);
    });
    return fitting.empty() ? HexPos::Bad
                           : fitting[static_cast<std::size_t>(draw(static_cast<std::int32_t>(fitting.size())))];
}

// The distance has to be greater than the minimum: with a minimum of 3, a hex 3 away is refused
// and one 4 away is accepted.
bool FarEnoughFromOldMine(const Config& config, HexPos oldPos, HexPos newPos) {
    return oldPos == HexPos::Bad || Distance(oldPos, newPos) > config.Consts.MinNewMineDistance;
}

// Land without an outpost, or whose outpost has no identifier, allows every mine.
bool TerritoryAllowsMine(const Config& config, const Map& map, std::string_view mineID, HexPos atPos) {
    const ConfigMapOutpost* const outpost = map.GetOutpostForHexPos(atPos);
    return !outpost || outpost->i.empty() || config.GetOutpost(outpost->i)->AllowsMine(mineID);
}

std::int32_t NumPOIs(const Map& map, POIType type, std::string_view configID) {
    std::int32_t count = 0;
    for (const auto [hexPos, poi] : map.POIs()) count += poi.Type() == type && poi.ConfigID() == configID;
    return count;
}

POIType TypeOf(const ConfigMapPOI& poi) {
    if (poi.i.starts_with(Strings::CONFIG_HQ_PREFIX)) return POIType::HQ;
    if (poi.i.starts_with(Strings::CONFIG_GROUPMINE_PREFIX)) return POIType::GroupMiningSpot;
    // Initialize gets here while it still gathers points, so an unknown identifier leaves the old
    // map untouched.
    throw CoreError("unexpected POI identifier: " + poi.i);
}

std::int64_t GuildOf(const Player& player) {
    if (!player.GuildId()) throw InvalidOperation(FormatText("{0} has no guild", player.ToString()));
    return *player.GuildId();
}

std::shared_ptr<POI> MakeBase(const Player& player, HexPos hexPos, TimePoint now, POI::POIEffect effects) {
    return std::make_shared<POI>(POI::Values{.Type = POIType::PlayerBase,
                                             .HexPos = hexPos,
                                             .PlayerId = player.Id(),
                                             .GuildId = GuildOf(player),
                                             .CreationTime = now,
                                             .Effects = effects});
}

}  // namespace

// ---- building the map ----

void Initialize(Map& map, const Config& config, std::string_view mapConfigId, TimePoint now, const Draw& draw) {
    const auto& record = config.GetMap(mapConfigId);
    // Everything is read before the map changes. A later point replaces an earlier one on the same hex.
    std::vector<std::shared_ptr<POI>> pois;
    const auto add = [&](POIType type, const std::string& configID, HexPos hexPos) {
        pois.push_back(std::make_shared<POI>(
            POI::Values{.Type = type, .ConfigID = configID, .HexPos = hexPos, .CreationTime = now}));
    };
    for (const auto& part : {ConfigMapParts::GetHQs(*record), ConfigMapParts::GetGroupMines(*record),
                             ConfigMapParts::GetOtherPOIs(*record)})
        for (const ConfigMapPOI& poi : part) add(TypeOf(poi), poi.i, poi.HexPos);
    for (const ConfigMapOutpost& outpost : record->Parts().Outposts()) add(POIType::Outpost, outpost.i, outpost.HexPos);
    // Reserved hexes come last and so win over anything else named for the same hex.
    for (const auto& part : {ConfigMapParts::GetReservedA(*record), ConfigMapParts::GetReservedB(*record)})
        for (const HexPos hexPos : part)
            pois.push_back(std::make_shared<POI>(POI::Values{.Type = POIType::Reserved, .HexPos = hexPos}));

    // The record comes first because UpdateMiningSpots reads it from the map. The mines come last
    // because they take only hexes that the other points leave free.
    map.SetConfig(record);
    map.POIs().Clear();
    for (auto& poi : pois) map.PutPOI(std::move(poi));
    UpdateMiningSpots(config, map, now, draw);
}

void UpdateMiningSpots(const Config& config, Map& map, TimePoint now, const Draw& draw) {
    for (const std::string& mine : map.Config()->GetMineTypes()) {
        const std::int32_t wanted = map.Config()->NumMinesOfType(mine);
        // When one kind finds no hex, only its own loop ends. The next kind is still tried, as
        // other territories may allow it.
        for (std::int32_t count = NumPOIs(map, POIType::MiningSpot, mine); count < wanted; ++count)
            if (!CreateMiningSpot(config, map, mine, now, HexPos::Bad, draw)) break;
    }
}

POI* CreateMiningSpot(const Config& config, Map& map, std::string_view configID, TimePoint now, HexPos oldPos,
                      const Draw& draw) {
    const auto& mine = config.GetMine(configID);
    const HexPos hexPos = DrawHex(map, draw, [&](HexPos hex) {
        return !map.ContainsPOI(hex) && FarEnoughFromOldMine(config, oldPos, hex) &&
               TerritoryAllowsMine(config, map, configID, hex);
    });
    if (hexPos == HexPos::Bad) return nullptr;
    return &map.PutPOI(std::make_shared<POI>(POI::Values{.Type = POIType::MiningSpot,
                                                         .ConfigID = std::string(configID),
                                                         .HexPos = hexPos,
                                                         .CreationTime = now,
                                                         .Reserves = mine->Reserves,
                                                         .ReservesTime = now}));
}

HexPos PutPlayerOnMap(Map& map, const Player& player, TimePoint now, const Draw& draw) {
    const HexPos hexPos = FindFreeHexPos(map, draw);
    // Made before the hex is looked at, so a player without a guild raises even on a full map. The
    // player's own BaseHexPos is not set here.
    const auto base = MakeBase(player, hexPos, now, POI::POIEffect::None);
    if (hexPos != HexPos::Bad) map.PutPOI(base);
    return hexPos;
}

std::shared_ptr<POI> RemovePOI(Map& map, HexPos hexPos) {
    POI* const poi = map.TryGetPOI(hexPos);
    if (!poi) throw CoreError(FormatText("POI at {0} not found", hexPos));
    const auto removed = Share(*poi);
    removed->SetType(POIType::Destroyed);
    map.POIs().Remove(hexPos);
    return removed;
}

void AddCombatReport(Map& map, const Combat& combat) {
    map.CachedCombatReports().Set(combat.Input().Id(), std::make_shared<const CombatReport>(CombatReport{
                                                           Share(combat.Input()), Share(combat.Result())}));
}

// ---- hexes ----

bool IsHexPosInMap(const Map& map, HexPos hexPos) {
    return hexPos.Valid() && Distance(HexPos::Center, hexPos) <= map.Config()->Radius;
}

bool IsValidNonReservedHexPos(const Map& map, HexPos hexPos) {
    const POI* const poi = map.TryGetPOI(hexPos);
    return !(poi && poi->Type() == POIType::Reserved) && IsHexPosInMap(map, hexPos);
}

HexPos FindFreeHexPos(const Map& map, const Draw& draw) {
    return DrawHex(map, draw, [&](HexPos hex) { return !map.ContainsPOI(hex); });
}

HexPos GetUniformRandomHex(std::int32_t inRadius, const Draw& draw) {
    // The hexes are numbered from the centre outwards. First comes the number of one, which tells its ring, and then
    // its place in the ring.
    const std::int32_t number = draw(inRadius * (3 * inRadius + 3) + 1);
    // Ring r ends with number 3r(r + 1), where the root is exactly 6r + 3. Number 18 has the root
    // 15, and (15 + 3) / 6 - 1 is ring 2; number 19 has a root a little over 15 and is rounded up
    // to ring 3.
    const auto ring =
        static_cast<std::int32_t>(std::ceil((std::sqrt(static_cast<double>(12 * number + 9)) + 3) / 6)) - 1;
    // Drawn for the centre as well, with an end of 0, so a hex always takes two draws.
    const std::int32_t place = draw(6 * ring);

    // The place modulo 6 picks a corner, and the rest walks along the side that starts there. In
    // ring 2, place 7 has the corner {1, 1}, taken twice to 2,2, and one step of {0, -2} leads to
    // 2,0. `steps` stays below `ring`, so no side reaches the next corner and no hex comes twice.
    const HexPos corner = HexAxis[static_cast<std::size_t>(place % 6)];
    const HexPos along = HexAxis[static_cast<std::size_t>((place + 2) % 6)];
    const std::int32_t steps = place / 6;
    return {ring * corner.X + steps * along.X, ring * corner.Y + steps * along.Y};
}

// ---- teleports ----

Status TestTeleport(const GameState& gameState, const Config& config, const Player& player, HexPos targetPos,
                    std::string_view teleportItem, bool purchase) {
    const Map& map = *gameState.Map();
    // The first test that fails gives the status, so armies that are out hide a bad target, and a
    // bad target hides a combat at the base. A missing base is no error here.
    if (ArmyOps::TotalArmiesOut(gameState, player.Id()) > 0) return Status::ARMIES_OUT;
    if (!IsValidNonReservedHexPos(map, targetPos)) return Status::INVALID_POI;
    if (map.ContainsPOI(targetPos)) return Status::NONEMPTY_POI;
    const POI* const base = map.TryGetPOI(player.BaseHexPos());
    if (base && base->CombatId()) return Status::CANT_TELEPORT_WHEN_IN_COMBAT;

    if (teleportItem.empty()) return Status::OK;
    if (!player.GuildId() || !ItemOps::CanUseTeleportItem(teleportItem, *player.GuildId(), map, targetPos))
        return Status::ITEM_CANNOT_BE_USED;
    return ItemOps::TestHasItem(config, player, teleportItem, purchase);
}

MovedBase TeleportPlayer(Map& map, Player& player, HexPos targetPos, TimePoint now) {
    POI* const base = map.TryGetPOI(player.BaseHexPos());
    if (!base) throw CoreError(FormatText("POI at player base at {0} not found", player.BaseHexPos()));
    const auto oldBase = Share(*base);
    // Raises for a player without a guild, so it has to come before the first change. Only the
    // effects are carried over; the creation time starts anew.
    const auto newBase = MakeBase(player, targetPos, now, oldBase->Effects());

    // The old base goes before the new one comes: if the target were the same hex, the other order
    // would remove the new base. The target is not tested here, and PutPOI replaces what stands on
    // it.
    map.POIs().Remove(oldBase->HexPos());
    player.SetBaseHexPos(targetPos);
    return {map.PutPOI(newBase), oldBase};
}

}  // namespace Korrin::Engine::Core::MapOps

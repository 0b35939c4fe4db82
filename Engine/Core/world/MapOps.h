// The rules of the map: what stands on a new one, where bases and mines go, and moving a base.
//
// MapOps::Distance stands with the positions, in HexPos.h. The map has its configuration record set.
#pragma once
#include <cstdint>
#include <memory>
#include <string_view>

#include "Engine/Core/values/Draw.h"
#include "Engine/Core/values/HexPos.h"
#include "Engine/Core/values/Status.h"
#include "Engine/Core/values/TimePoint.h"

namespace Korrin::Engine::Core {

class Combat;
class Config;
class GameState;
class Map;
class POI;
class Player;

namespace MapOps {

// ---- building the map, on the server ----
// Gives the map its record and builds all its points anew. Raises CoreError for an unknown record.
void Initialize(Map& map, const Config& config, std::string_view mapConfigId, TimePoint now, const Draw& draw = {});
// Adds mining spots until there are as many of each kind as the map wants, or no hex is left for them.
void UpdateMiningSpots(const Config& config, Map& map, TimePoint now, const Draw& draw = {});
// On a free hex whose territory allows the mine, away from `oldPos` unless that is Bad. Null when there is none.
POI* CreateMiningSpot(const Config& config, Map& map, std::string_view configID, TimePoint now, HexPos oldPos,
                      const Draw& draw = {});
// Puts a base there and answers its hex, or Bad when none is free. Raises InvalidOperation for a player without a
// guild.
HexPos PutPlayerOnMap(Map& map, const Player& player, TimePoint now, const Draw& draw = {});
// The point as it leaves the map, marked as destroyed. Raises CoreError when nothing stands there.
std::shared_ptr<POI> RemovePOI(Map& map, HexPos hexPos);
// The report of a combat that has ended, for those who ask for it soon.
void AddCombatReport(Map& map, const Combat& combat);

// ---- hexes ----
bool IsHexPosInMap(const Map& map, HexPos hexPos);
bool IsValidNonReservedHexPos(const Map& map, HexPos hexPos);
// Any free hex, each as likely as the others. Bad when there is none.
HexPos FindFreeHexPos(const Map& map, const Draw& draw = {});
// Any hex of that distance or less from the centre, each as likely as the others.
HexPos GetUniformRandomHex(std::int32_t inRadius, const Draw& draw);

// ---- teleports ----
// `teleportItem` is empty while the player only looks for a place; a command has to name one. `purchase`: it is bought
// in the item shop.
Status TestTeleport(const GameState& gameState, const Config& config, const Player& player, HexPos targetPos,
                    std::string_view teleportItem, bool purchase);
struct MovedBase {
    POI& NewBase;
    std::shared_ptr<POI> OldBase;  // no longer on the map
};
// The base takes its effects along. Raises CoreError when the player has none, and InvalidOperation for a player
// without a guild; the base then stays where it is.
MovedBase TeleportPlayer(Map& map, Player& player, HexPos targetPos, TimePoint now);

}  // namespace MapOps

}  // namespace Korrin::Engine::Core

/*
 * Answers questions about the armies that are out by scanning GameState::Armies() anew, with no
 * index to keep up to date. An army's guild is that of its owner in Players(), and its role in a
 * point follows from the POI on the map. The lists hold plain pointers into the game state, so
 * they are good only while those armies stay in it.
 */
#include "Base/Errors.h"
#include "Base/Text.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core::ArmyOps {
namespace {

// Keeps the order of Armies(), on which callers rely for ties and for the order of their own
// lists.
template <class Predicate>
std::vector<const OutArmy*> OutArmiesWhere(const GameState& gameState, Predicate predicate) {
    std::vector<const OutArmy*> armies;
    for (const auto& [id, army] : gameState.Armies())
        if (predicate(army)) armies.push_back(&army);
    return armies;
}

// None also for an owner who is not known here.
std::optional<std::int64_t> GuildOf(const GameState& gameState, const ArmyBase& army) {
    const Player* const owner = gameState.Players().Find(army.PlayerId());
    return owner ? owner->GuildId() : std::nullopt;
}

const POI* FindPOI(const GameState& gameState, HexPos position) {
    return gameState.Map() ? gameState.Map()->TryGetPOI(position) : nullptr;
}

// The target alone is not enough, since an army still on its way has it too.
bool IsInPOIAt(const OutArmy& army, HexPos position) { return army.TargetHexPos() == position && army.IsInPoi(); }

// Scouts do not count as a player's army in a point, even when they have arrived.
bool IsPlayerArmyAt(const OutArmy& army, HexPos position, std::int64_t playerId) {
    return army.Type() == OutArmyType::Traveling && army.PlayerId() == playerId && IsInPOIAt(army, position);
}

// Adds nothing when the owner has no base army, but throws when the base has no owner or the owner
// is not among the players.
void AddBaseArmyOfOwner(const GameState& gameState, const POI& base, std::vector<const ArmyBase*>& armies) {
    if (!base.PlayerId()) throw InvalidOperation(base.ToString() + " has no owner");
    if (const PlayerArmy* const army = gameState.Players().At(*base.PlayerId()).GetBaseArmy()) armies.push_back(army);
}

bool IsThreatenedBy(const GameState& gameState, const Player& player, HexPos position, bool byScouts) {
    return std::ranges::any_of(GetThreats(gameState, player, position), [byScouts](const OutArmy* army) {
        return (army->Type() == OutArmyType::Scout) == byScouts;
    });
}

// None when the army has no role in the point.
std::optional<ArmyStatus> StatusInPOI(const OutArmy& army, const POI& poi, const GameState& gameState) {
    // A combat outranks every other role, so even the miner is Queuing while others fight over its
    // mine.
    if (poi.CombatId()) return army.IsInThisCombat(*poi.CombatId()) ? ArmyStatus::Fighting : ArmyStatus::Queuing;

    // The first test matters: two empty guilds compare equal, and an army without a guild would
    // otherwise reinforce a point that nobody holds.
    const bool isHeldByItsGuild = poi.GuildId() && poi.GuildId() == GuildOf(gameState, army);
    // Comes before mining, so in a contested mine only the guild that holds it can be Mining or
    // Reinforcing.
    if (poi.IsContested() && !isHeldByItsGuild) return ArmyStatus::Contesting;
    if (poi.Type() == POI::POIType::GroupMiningSpot) return ArmyStatus::Mining;
    // Comes before the guild, so the miner is Mining and its guild mates in the same mine are
    // Reinforcing.
    if (poi.Type() == POI::POIType::MiningSpot && poi.PlayerId() == army.PlayerId()) return ArmyStatus::Mining;
    return isHeldByItsGuild ? std::optional(ArmyStatus::Reinforcing) : std::nullopt;
}

}  // namespace

std::int32_t TotalArmiesOut(const GameState& gameState, std::int64_t playerId) {
    return static_cast<std::int32_t>(GetPlayerArmiesOut(gameState, playerId).size());
}

// Falls back to the direction of travel when the army is not in a point, the point is gone or it
// has no role there. An army that has arrived at another guild's uncontested outpost thus shows as
// Returning.
ArmyStatus GetArmyStatus(const OutArmy& army, const GameState& gameState) {
    if (army.IsInPoi())
        if (const POI* const poi = FindPOI(gameState, army.TargetHexPos()))
            if (const auto status = StatusInPOI(army, *poi, gameState)) return *status;
    return army.IsGoingOut() ? ArmyStatus::Traveling : ArmyStatus::Returning;
}

// The strict form of GuildOf: an unknown owner and one without a guild both throw.
std::int64_t GetArmyGuildId(const GameState& gameState, const ArmyBase& army) {
    const Player& owner = gameState.Players().At(army.PlayerId());
    if (!owner.GuildId()) throw InvalidOperation(owner.ToString() + " has no guild");
    return *owner.GuildId();
}

bool AreFriendlyArmies(const GameState& gameState, const ArmyBase& army1, const ArmyBase& army2) {
    return PlayerOps::AreFriendlyPlayers(gameState, army1.PlayerId(), army2.PlayerId());
}

std::vector<const OutArmy*> GetPlayerArmiesOut(const GameState& gameState, std::int64_t playerId) {
    return OutArmiesWhere(gameState, [playerId](const OutArmy& army) { return army.PlayerId() == playerId; });
}

std::vector<const OutArmy*> GetOutArmiesInPOI(const GameState& gameState, HexPos position) {
    return OutArmiesWhere(gameState, [position](const OutArmy& army) { return IsInPOIAt(army, position); });
}

std::vector<const ArmyBase*> GetArmiesInPOI(const GameState& gameState, HexPos position, bool includeBaseArmy) {
    const auto outArmies = GetOutArmiesInPOI(gameState, position);
    std::vector<const ArmyBase*> armies(outArmies.begin(), outArmies.end());
    const POI* const poi = includeBaseArmy ? FindPOI(gameState, position) : nullptr;
    if (poi && poi->Type() == POI::POIType::PlayerBase) AddBaseArmyOfOwner(gameState, *poi, armies);
    return armies;
}

// Gives nothing where there is no POI, even if armies stand there. The base army is counted by the
// guild of the point, the others by the guild of their owner.
std::vector<const ArmyBase*> GetGuildArmiesInPOI(const GameState& gameState, HexPos position, std::int64_t guildId) {
    std::vector<const ArmyBase*> armies;
    const POI* const poi = FindPOI(gameState, position);
    if (!poi) return armies;
    for (const OutArmy* const army : GetOutArmiesInPOI(gameState, position))
        if (GuildOf(gameState, *army) == guildId) armies.push_back(army);
    if (poi->Type() == POI::POIType::PlayerBase && poi->GuildId() == guildId)
        AddBaseArmyOfOwner(gameState, *poi, armies);
    return armies;
}

const OutArmy* TryGetFirstPlayerArmyInPOI(const GameState& gameState, HexPos position, std::int64_t playerId) {
    const OutArmy* first = nullptr;
    for (const auto& [id, army] : gameState.Armies())
        if (IsPlayerArmyAt(army, position, playerId) && (!first || ArmyArrivalLT(army, *first))) first = &army;
    return first;
}

bool AnyPlayerArmiesInPOI(const GameState& gameState, HexPos position, std::int64_t playerId) {
    return TryGetFirstPlayerArmyInPOI(gameState, position, playerId);
}

// True for any army but the first one there, whether or not `army` itself has arrived. The first
// gets false even when others came after it.
bool AlreadyHasPlayerArmy(const GameState& gameState, HexPos position, const OutArmy& army, std::int64_t playerId) {
    const OutArmy* const first = TryGetFirstPlayerArmyInPOI(gameState, position, playerId);
    return first && first->Id() != army.Id();
}

// Compares start plus duration, not the stored arrival: 50 + 20 comes before 10 + 90, though it
// left later.
bool ArmyArrivalLT(const OutArmy& a, const OutArmy& b) {
    return a.TravelStarted() + a.TravelDuration() < b.TravelStarted() + b.TravelDuration();
}

// An army that has arrived still threatens until it returns. Without a guild the player has no
// friends, so everyone else's armies count, and so do those of unknown owners.
std::vector<const OutArmy*> GetThreats(const GameState& gameState, const Player& player, HexPos position) {
    return OutArmiesWhere(gameState, [&](const OutArmy& army) {
        if (army.TargetHexPos() != position || army.IsReturning() || army.PlayerId() == player.Id()) return false;
        return !player.GuildId() || GuildOf(gameState, army) != player.GuildId();
    });
}
// Scouts alone do not make an attack; they are reported by GetPlayerBaseUnderScout, and both can
// be true at once.
bool GetPlayerBaseUnderAttack(const GameState& gameState, const Player& player, HexPos position) {
    return IsThreatenedBy(gameState, player, position, false);
}
bool GetPlayerBaseUnderScout(const GameState& gameState, const Player& player, HexPos position) {
    return IsThreatenedBy(gameState, player, position, true);
}

}  // namespace Korrin::Engine::Core::ArmyOps

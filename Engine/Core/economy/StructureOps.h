// What structures do besides being upgraded: they produce resources up to a limit, and store, heal and build.
//
// Production is counted when it is asked for: UpdateProduction brings it up to now, and only then do the totals hold.
// `atLevel` asks for another level than the structure's own. Every boost of the player counts for these numbers, also
// one that has ended. Times are whole seconds, `now` counts from 1970.
#pragma once
#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "Engine/Core/values/ItemCollection.h"

namespace Korrin::Engine::Core {

class Config;
class Player;
class Structure;
enum class CapabilityEffect : std::int32_t;

namespace StructureOps {

// ---- production ----
// Built, and makes this resource, or any when it is empty.
bool IsProducer(const Structure& structure, std::string_view rssType = {});
// Brings one producer up to now; whole units count, and the time of those under way is kept. While the structure is
// upgraded nothing is produced: the time counts afterwards, at the new level.
void UpdateStructureProduction(const Config& config, const Player& player, Structure& structure, std::int64_t now);
// All producers of a resource, or of every resource when it is empty.
void UpdateProduction(const Config& config, Player& player, std::string_view rssType, std::int64_t now);
ItemCollection GetTotalProduction(const Player& player);
// What waits in all producers of a resource at this time. Changes nothing.
std::int32_t ProductionAt(const Config& config, const Player& player, std::string_view rssType, std::int64_t now);
// Empties the producers of a resource, or all of them, and answers what was in them.
ItemCollection CollectTotalProduction(Player& player, std::string_view rssType = {});
// When the structure will be full; not later than now when it is. Production has been brought up to now.
std::int64_t ProductionAtLimitTime(const Config& config, const Player& player, const Structure& structure,
                                   std::int64_t now);
std::int64_t ProductionAtLimitTime(const Config& config, const Player& player, std::int64_t now);  // when all are full
// Takes the amount out of the producers, from each in proportion to what waits there, and a little more where the parts
// are no whole numbers. Raises CoreError, and takes nothing, when there is less.
void TakeLootFromProduction(Player& player, std::string_view rss, std::int32_t need);

// ---- capabilities of one structure ----
std::int32_t ProductionSpeed(const Config& config, const Player& player, const Structure& structure,
                             std::optional<std::int32_t> atLevel = {});  // units an hour
std::int64_t GetProductionLimit(const Config& config, const Player& player, const Structure& structure,
                                std::optional<std::int32_t> atLevel = {});
std::int32_t GetHospitalLimit(const Config& config, const Player& player, const Structure& structure,
                              std::optional<std::int32_t> atLevel = {});
std::int64_t GetUnitBuildLimit(const Config& config, const Player& player, const Structure& structure,
                               std::optional<std::int32_t> atLevel = {});
std::int32_t GetUnitBuildSpeed(const Config& config, const Player& player, const Structure& structure,
                               std::optional<std::int32_t> atLevel = {});
// How much of a resource is safe from looting. The effect is one of VaultLimitA to VaultLimitD.
std::int32_t GetVaultLimit(const Config& config, const Player& player, CapabilityEffect effect,
                           std::optional<std::int32_t> atLevel = {});
ImmutableItemCollection StructureBuildCost(const Structure& structure);

// ---- families ----
// The effects to which structures of this base id contribute.
std::vector<CapabilityEffect> GetEffectsAffectedByStructure(const Config& config, std::string_view structureBaseId);
// "b_resource_a" for all its levels, likewise for the other producers and the hospital; any other id is its own.
std::string_view GetRootId(std::string_view id);
// Whether units are built, healed or promoted there.
bool DoesStructureProvideWork(std::string_view configId);

}  // namespace StructureOps

}  // namespace Korrin::Engine::Core

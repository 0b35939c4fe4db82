// Capabilities: what a player's empire can do. How fast armies march, how much a vault holds, what units cost.
//
// Each has a record whose formula combines what the player's skills, boosts, heroes and one structure contribute. Every
// rule that depends on a capability asks here, so that client and server get the same number.
//
//     CapabilityOps::GetCapabilityIntValue(config, player, CapabilityEffect::HospitalLimit, {.Structure = hospitalId})
//
// All operations raise CoreError for an effect without a record and for a malformed formula. A result that is no number
// counts as 0.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string_view>

#include "Base/Enum.h"
#include "Base/Guid.h"
#include "Engine/Core/army/UnitList.h"
#include "Engine/Core/formula/ExpressionParam.h"
#include "Engine/Core/values/FixedPoint.h"

namespace Korrin::Engine::Core {

class Config;
class Player;
enum class CapabilityEffect : std::int32_t;
struct CombatHero;
struct ConfigSkill;

namespace CapabilityOps {

KORRIN_ENUM(CapabilityAux, Aux0, Aux1)

// What contributes besides the player's own skills. All of it may be left out.
struct Query {
    std::string_view Detail{};                     // only skills for this resource, unit class, ...
    std::optional<Guid> Structure{};               // the structure that contributes
    std::optional<std::int32_t> StructureLevel{};  // in place of the structure's own
    const HeroList* Heroes{};                      // of the army
    std::optional<std::int64_t> Time{};            // only boosts that run then; without it all count, ended ones too
};

float GetCapabilityFloatValue(const Config& config, const Player& player, CapabilityEffect effect,
                              const Query& query = {});
std::int32_t GetCapabilityIntValue(const Config& config, const Player& player, CapabilityEffect effect,
                                   const Query& query = {});  // fractions are cut off
bool GetCapabilityBoolValue(const Config& config, const Player& player, CapabilityEffect effect,
                            const Query& query = {});  // the whole number is above 0

// The capability turned into a quantity, such as a travel time or a price, by one of the record's two further formulas.
// They know the capability as "$VALUE".
float GetCapabilityAuxAsFloat(const Config& config, const Player& player, CapabilityEffect effect, const Query& query,
                              CapabilityAux aux, ExpressionParams parameters);
std::int32_t GetCapabilityAuxAsInt(const Config& config, const Player& player, CapabilityEffect effect,
                                   const Query& query, CapabilityAux aux, ExpressionParams parameters);

// How many seconds an amount of work takes from `now` on. Work is counted in seconds at base speed. `speed` is a speed
// effect; each boost of it counts until it ends.
std::int64_t SecondsForWork(const Config& config, const Player& player, CapabilityEffect speed,
                            std::optional<Guid> structure, std::int64_t work, std::int64_t now);

// For combat: the same bits on every machine. `detail` narrows the skills of player and boosts, `aggressorClass` those
// of the heroes; `additionalSkills` are the skills of the unit itself.
FixedPoint GetCapabilityFixedPointValue(const Config& config, const Player& player, CapabilityEffect effect,
                                        std::string_view detail, std::string_view aggressorClass,
                                        std::span<const CombatHero> combatHeroes,
                                        std::span<const std::shared_ptr<const ConfigSkill>> additionalSkills,
                                        std::optional<std::int64_t> time = {});

}  // namespace CapabilityOps

}  // namespace Korrin::Engine::Core

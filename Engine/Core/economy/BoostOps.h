// What the timed rules ask about boosts: which effects they have, and when they end.
//
// A boost has the effects of the skills that its record names. `detail` narrows an effect, for instance to one
// resource; empty means none.
#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "Engine/Core/config/IdList.h"
#include "ObjectModel/EntityList.h"

namespace Korrin::Engine::Core {

class Boost;
class Config;
class Player;
enum class CapabilityEffect : std::int32_t;
struct ConfigBoost;

namespace BoostOps {

std::int64_t Expires(const Boost& boost);  // the first second without it
std::strong_ordering CompareExpiration(const Boost& a, const Boost& b);
// Null for an empty list.
const Boost* GetFirstToExpire(const ObjectModel::EntityList<Boost>& boosts);

// The skills that count while it runs. Raises CoreError for a boost that is not resolved, as do all others here.
IdList GetSkillIds(const Boost& boost);
std::vector<CapabilityEffect> GetBoostEffects(const Config& config, const Boost& boost);        // each effect once
std::vector<CapabilityEffect> GetBoostEffects(const Config& config, const ConfigBoost& boost);  // one for each skill

// Null when the player has none.
const Boost* GetFirstBoostForEffect(const Config& config, const Player& player, CapabilityEffect effect,
                                    std::string_view detail);
// The player's boosts of an effect, the first to end first, and only those that end before `until` when it is given.
// Boosts that have ended are among them. A boost with two skills of the effect stands there twice.
std::vector<const Boost*> GetExpiringBoosts(const Config& config, const Player& player, CapabilityEffect effect,
                                            std::string_view detail, std::optional<std::int64_t> until = {});
// When the speed of timed work changes: the ends, later than `now`, of the player's boosts of an effect. Ascending.
std::vector<std::int64_t> RunningExpiries(const Config& config, const Player& player, CapabilityEffect effect,
                                          std::string_view detail, std::int64_t now);

}  // namespace BoostOps

}  // namespace Korrin::Engine::Core

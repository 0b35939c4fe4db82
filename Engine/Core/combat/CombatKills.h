// Who killed whom: hands out the dead of one side to the armies of the other, by the damage that these dealt.
#pragma once
#include "Base/Guid.h"
#include "ObjectModel/ChildEntityDictionary.h"

namespace Korrin::Engine::Core {

class Combat;
class CombatResultArmy;
class Config;

namespace CombatResolver {

// Replaces the kills of the dealers. No unit type is killed more often than the takers had it. The same combat id gives
// the same kills on every machine.
void CalculateKills(const Config& config, const Combat& combat,
                    ObjectModel::ChildEntityDictionary<Guid, CombatResultArmy>& dealers,
                    const ObjectModel::ChildEntityDictionary<Guid, CombatResultArmy>& takers);

}  // namespace CombatResolver

}  // namespace Korrin::Engine::Core

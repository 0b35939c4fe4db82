// Lists of unit stacks and of heroes: those of an army, and free ones that a screen or a command puts together.
//
//     UnitList units;
//     units.Emplace(record, 10);
//
// An entity is in one list at a time. Operations that take a list as const copy what they keep.
#pragma once
#include "ObjectModel/EntityList.h"

namespace Korrin::Engine::Core {

class ArmyUnits;
class Hero;

using UnitList = ObjectModel::EmbeddedEntityList<ArmyUnits>;
using HeroList = ObjectModel::EmbeddedEntityList<Hero>;

}  // namespace Korrin::Engine::Core

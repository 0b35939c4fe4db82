// For tests only: lists of units written as maps, and read as such.
//
//     EXPECT_EQ(MapOf(army.Units()), (Units{{"u_test.1", 10}, {"u_truck.1", 5}}));
#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/config/Config.h"

namespace Korrin::Engine::Core {

using Units = std::map<std::string, std::int32_t>;  // how many of each id

inline UnitList ListOf(const Config& config, const Units& units) {
    UnitList list;
    for (const auto& [id, amount] : units) list.Emplace(config.GetArmyUnit(id), amount);
    return list;
}
inline Units MapOf(const UnitList& list) {
    Units units;
    for (const ArmyUnits& stack : list) units[stack.ConfigId()] += stack.Amount();
    return units;
}

}  // namespace Korrin::Engine::Core

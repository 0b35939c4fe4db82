#include "Engine/Core/army/OutArmy.h"

namespace Korrin::Engine::Core {

// A change that marks nothing would be lost when the world is stored.
TEST(OutArmyTest, CargoAndCombatMarkTheArmy) {
    const auto army = OutArmy::NewTraveling(7, TimePoint(10), Duration(20));
    army->SetClean();
    army->Cargo().Add("t_rss_a", 5);
    EXPECT_EQ(army->State(), ObjectModel::EntityState::Modified);

    army->SetClean();
    army->SetCombatId(Guid({1}));
    EXPECT_EQ(army->State(), ObjectModel::EntityState::Modified);
}

}  // namespace Korrin::Engine::Core

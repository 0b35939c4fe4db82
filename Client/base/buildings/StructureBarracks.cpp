#include "Client/base/buildings/StructureBarracks.h"

#include "Client/base/screens/UnitProductionScreen.h"
#include "Client/core/Core.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/player/PlayerOps.h"

namespace Korrin::Client {

bool StructureBarracks::CanProduce() const {
    if (IsWorking() || IsUpgrading()) return false;
    const Rules::Player& player = Core::Player();
    return Rules::ArmyOps::TotalPlayerArmySize(Core::GameState(), player) <
           Rules::PlayerOps::MaxUnits(Core::Config(), player);
}

void StructureBarracks::ActionClicked() { UnitProductionScreen::Open(*this); }

}  // namespace Korrin::Client

#include "Client/base/buildings/StructureBarracks.h"

#include <algorithm>

#include "Client/base/screens/UnitProductionScreen.h"
#include "Client/core/Core.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/PlayerOps.h"

namespace Korrin::Client {

bool StructureBarracks::CanProduce() const {
    if (IsWorking() || IsUpgrading()) return false;
    const Rules::Player& player = Core::Player();
    return Rules::ArmyOps::TotalPlayerArmySize(Core::GameState(), player) <
           Rules::PlayerOps::MaxUnits(Core::Config(), player);
}

std::vector<StructureBarracks::Unit> StructureBarracks::Units() const {
    const Rules::Config& config = Core::Config();
    const auto unitClass = Parse<Rules::UnitClass>(ConfigStructure().ProducedType);
    std::vector<Unit> units;
    for (const auto& [masterId, master] : config.ArmyUnits) {
        if (master->Class != unitClass || !Rules::ConfigUtils::HasLevelOrLevelRange(masterId)) continue;
        const int highest = Rules::ConfigUtils::GetIndexRange(masterId).second;
        for (int level = 1; level <= highest; ++level) {
            const std::string id = Rules::ConfigUtils::GetSpecificLevel(masterId, level);
            const auto isListed = [&id](const Unit& unit) { return unit->ID == id; };
            if (config.HasArmyUnit(id) && std::ranges::none_of(units, isListed))
                units.push_back(config.GetArmyUnit(id));
        }
    }
    return units;
}

void StructureBarracks::ActionClicked() { UnitProductionScreen::Open(*this); }

}  // namespace Korrin::Client

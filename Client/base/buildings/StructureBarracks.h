// Trains units.
#pragma once
#include <memory>
#include <vector>

#include "Client/base/buildings/UnitStructure.h"

namespace Korrin::Engine::Core {
struct ConfigArmyUnit;
}

namespace Korrin::Client {

class StructureBarracks : public UnitStructure {
public:
    using Unit = std::shared_ptr<const Rules::ConfigArmyUnit>;
    std::vector<Unit> Units() const;  // that it trains, or will one day, in the order in which they are shown

    bool IsIdle() const override { return !IsWorking(); }
    bool CanProduce() const override;
    std::string GetWorkName() const override { return "button.work.barracks"; }
    std::string GetWorkingName() const override { return "cont.structure.working.barracks"; }
    void ActionClicked() override;
};

}  // namespace Korrin::Client

// Trains units.
#pragma once
#include "Client/base/buildings/UnitStructure.h"

namespace Korrin::Client {

class StructureBarracks : public UnitStructure {
public:
    bool IsIdle() const override { return !IsWorking(); }
    bool CanProduce() const override;
    std::string GetWorkName() const override { return "button.work.barracks"; }
    std::string GetWorkingName() const override { return "cont.structure.working.barracks"; }
    void ActionClicked() override;
};

}  // namespace Korrin::Client

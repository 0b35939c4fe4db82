// Heals the wounded. All hospitals work on the same ones.
#pragma once
#include "Client/base/buildings/UnitStructure.h"

namespace Korrin::Client {

class StructureHospital : public UnitStructure {
public:
    bool IsIdle() const override;
    std::string GetWorkName() const override { return "button.work.hospital"; }
    std::string GetWorkingName() const override { return "cont.structure.working.hospital"; }
    void ActionClicked() override;

protected:
    VisualLayouts WorkLayouts() const override;
};

}  // namespace Korrin::Client

// Whoever defends the base is chosen here.
#pragma once
#include "Client/base/BaseStructure.h"

namespace Korrin::Client {

class StructureWall : public BaseStructure {
public:
    bool ProvidesWork() const override { return true; }
    std::string GetWorkName() const override { return "button.work.town_hall"; }
    void ActionClicked() override;
};

}  // namespace Korrin::Client

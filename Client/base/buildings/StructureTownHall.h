// The heart of the base. Its work is to be there.
#pragma once
#include "Client/base/BaseStructure.h"

namespace Korrin::Client {

class StructureTownHall : public BaseStructure {
public:
    bool ProvidesWork() const override { return true; }
    std::string GetWorkName() const override { return "button.work.town_hall"; }
    void ActionClicked() override {}
};

}  // namespace Korrin::Client

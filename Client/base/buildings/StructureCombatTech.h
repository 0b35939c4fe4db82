// Research on units.
#pragma once
#include "Client/base/BaseStructure.h"

namespace Korrin::Client {

class StructureCombatTech : public BaseStructure {
public:
    bool CanResearch() const override { return true; }
    std::string GetWorkName() const override { return "button.work.combattech"; }
};

}  // namespace Korrin::Client

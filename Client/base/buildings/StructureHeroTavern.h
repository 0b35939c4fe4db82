// Where heroes are found.
#pragma once
#include "Client/base/BaseStructure.h"

namespace Korrin::Client {

class StructureHeroTavern : public BaseStructure {
public:
    std::string GetWorkName() const override { return "button.work.hero_tavern"; }
};

}  // namespace Korrin::Client

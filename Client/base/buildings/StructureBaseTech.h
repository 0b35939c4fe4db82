// Research on the base.
#pragma once
#include "Client/base/BaseStructure.h"

namespace Korrin::Client {

class StructureBaseTech : public BaseStructure {
public:
    bool CanResearch() const override { return true; }
    std::string GetWorkName() const override { return "button.work.basetech"; }
};

}  // namespace Korrin::Client

// What a building is for, and what it does at its level.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Client {

class BaseStructure;

class BuildingInfoScreen : public BLWScreen {
public:
    void Init(BaseStructure&) {}
};

}  // namespace Korrin::Client

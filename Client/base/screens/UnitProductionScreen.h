// Trains units in a barracks.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Client {

class StructureBarracks;

class UnitProductionScreen : public BLWScreen {
public:
    // With `initSliders` the amount begins anew.
    void Init(StructureBarracks&, bool /*initSliders*/) {}
};

}  // namespace Korrin::Client

// How a combat went, by its id.
#pragma once
#include "Base/Guid.h"
#include "Client/core/Names.h"

namespace Korrin::Client {

class CombatReportScreen : public BLWScreen {
public:
    void Init(const Guid&) {}
};

}  // namespace Korrin::Client

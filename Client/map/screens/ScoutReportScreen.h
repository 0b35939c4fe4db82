// What scouts have seen.
#pragma once
#include "Base/Guid.h"
#include "Client/core/Names.h"

namespace Korrin::Client {

class ScoutReportScreen : public BLWScreen {
public:
    void Init(const Guid&) {}
};

}  // namespace Korrin::Client

// An entry in a player's list of scout reports. The report itself is fetched by its id.
#pragma once
#include "Base/Guid.h"
#include "Engine/Core/values/HexPos.h"
#include "Engine/Core/values/TimePoint.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core {

struct ScoutReportInfo {
    Guid Id{};
    TimePoint Created{};
    HexPos Position{};
    POI::POIType POIType{};
    TimePoint POICreated{};  // tells whether the same point still stands there

    bool operator==(const ScoutReportInfo&) const = default;
};

}  // namespace Korrin::Engine::Core

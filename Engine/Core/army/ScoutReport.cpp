#include "Engine/Core/army/ScoutReport.h"

#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"

namespace Korrin::Engine::Core {

ScoutedArmy ScoutedArmy::DeepClone() const {
    return {PlayerId, Core::ArmyUnits::DeepClone(ArmyUnits), Hero::DeepClone(Heroes)};
}

ScoutReport ScoutReport::DeepClone() const {
    ScoutReport copy{.CreationTime = CreationTime,
                     .Position = Position,
                     .POIType = POIType,
                     .POICreationTime = POICreationTime,
                     .Resources = Resources,
                     .Players = Players};
    for (const ScoutedArmy& army : Armies) copy.Armies.push_back(army.DeepClone());
    return copy;
}

ScoutReportInfo ScoutReportExt::GetInfo(const ScoutReport& report) {
    return {report.Id, TimePoint::FromVal(report.CreationTime), report.Position, report.POIType,
            TimePoint::FromVal(report.POICreationTime)};
}

}  // namespace Korrin::Engine::Core

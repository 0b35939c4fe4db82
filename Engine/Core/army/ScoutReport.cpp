/*
 * Copies scout reports in depth and draws the short list entry from them. A report clones its
 * armies one at a time, and each clones its units and heroes, so a copy shares no stack with its
 * source.
 */
#include "Engine/Core/army/ScoutReport.h"

#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"

namespace Korrin::Engine::Core {

void ScoutedArmy::ResolveConfig(const Config& config) {
    for (Core::ArmyUnits& stack : ArmyUnits) stack.ResolveConfig(config);
    for (Hero& hero : Heroes) hero.ResolveConfig(config);
}
ScoutedArmy ScoutedArmy::DeepClone() const {
    return {PlayerId, Core::ArmyUnits::DeepClone(ArmyUnits), Hero::DeepClone(Heroes)};
}

void ScoutReport::ResolveConfig(const Config& config) {
    for (ScoutedArmy& army : Armies) army.ResolveConfig(config);
}
ScoutReport ScoutReport::DeepClone() const {
    // Id is not named here, so its initializer draws a new random one; Armies starts empty for the
    // loop below.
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
    // The seconds become TimePoints here, where a value such as -1 raises.
    return {report.Id, TimePoint::FromVal(report.CreationTime), report.Position, report.POIType,
            TimePoint::FromVal(report.POICreationTime)};
}

}  // namespace Korrin::Engine::Core

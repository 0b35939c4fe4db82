// What a scout saw at a point of interest: the armies there, what it held, and the players concerned.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "Base/Guid.h"
#include "Engine/Core/army/ScoutReportInfo.h"
#include "Engine/Core/army/UnitList.h"
#include "Engine/Core/player/PlayerName.h"
#include "Engine/Core/values/HexPos.h"
#include "Engine/Core/values/ItemCollection.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core {

class Config;

struct ScoutedArmy {
    std::int64_t PlayerId{};
    UnitList ArmyUnits{};
    HeroList Heroes{};

    void ResolveConfig(const Config& config);
    ScoutedArmy DeepClone() const;
};

struct ScoutedPlayer {
    std::int64_t Id{};
    PlayerName Name{};
    std::string GuildName{};
    std::string GuildShortName{};
    HexPos BaseHexPos{};
    std::vector<std::string> Skills{};  // configuration ids
    std::vector<std::string> Boosts{};  // configuration ids
};

struct ScoutReport {
    Guid Id = Guid::Random();
    std::int64_t CreationTime{};  // seconds since 1970
    HexPos Position{};
    POI::POIType POIType{};
    std::int64_t POICreationTime{};  // seconds since 1970
    std::vector<ScoutedArmy> Armies{};
    ItemCollection Resources{};
    std::vector<ScoutedPlayer> Players{};

    void ResolveConfig(const Config& config);
    ScoutReport DeepClone() const;  // a report of its own, with a new id
};

namespace ScoutReportExt {

// Raises InvalidTimeException for times before 1970.
ScoutReportInfo GetInfo(const ScoutReport& report);

}  // namespace ScoutReportExt

}  // namespace Korrin::Engine::Core

// What structures, skills and unit skills have in common: a level, which timed upgrades raise.
//
// The upgrade rules start an upgrade, change it while it runs and collect it. Nothing here looks at the clock: an
// upgrade whose time is over is in progress until it is collected.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <variant>

#include "Base/Enum.h"
#include "Engine/Core/player/UpgradeState.h"
#include "Engine/Core/values/ItemCollection.h"
#include "ObjectModel/Entity.h"

namespace Korrin::Engine::Core {

struct ConfigArmyUnit;
struct ConfigSkill;
struct ConfigStructure;

KORRIN_ENUM(UpgradableKind, Structure, Skill, ArmyUnitSkill)

// The configuration's record of one level. The kinds stand in the order of UpgradableKind.
using UpgradableRecord = std::variant<std::shared_ptr<const ConfigStructure>, std::shared_ptr<const ConfigSkill>,
                                      std::shared_ptr<const ConfigArmyUnit>>;

// All in whole seconds, and all 0 while there is no upgrade.
struct UpgradeTimes {
    std::int64_t UpgradeTime{};        // the length of the upgrade as known when it started, boosts included
    std::int64_t UpgradeEffort{};      // the work still to do, in seconds at base speed
    std::int64_t UpgradeStart{};       // since when UpgradeEffort counts
    std::int64_t UpgradeFinishedAt{};  // above 0 exactly while an upgrade is in progress

    bool operator==(const UpgradeTimes&) const = default;
};

class IUpgradable : public ObjectModel::Entity {
public:
    UpgradableKind Kind() const { return static_cast<UpgradableKind>(m_record.index()); }

    std::int64_t UpgradeTime() const { return m_times.UpgradeTime; }
    void SetUpgradeTime(std::int64_t seconds) { SetField(m_times.UpgradeTime, seconds); }
    std::int64_t UpgradeEffort() const { return m_times.UpgradeEffort; }
    void SetUpgradeEffort(std::int64_t seconds) { SetField(m_times.UpgradeEffort, seconds); }
    std::int64_t UpgradeStart() const { return m_times.UpgradeStart; }
    void SetUpgradeStart(std::int64_t time) { SetField(m_times.UpgradeStart, time); }
    std::int64_t UpgradeFinishedAt() const { return m_times.UpgradeFinishedAt; }
    void SetUpgradeFinishedAt(std::int64_t time) { SetField(m_times.UpgradeFinishedAt, time); }

    const UpgradeTimes& Times() const { return m_times; }
    void SetTimes(const UpgradeTimes& times) { SetField(m_times, times); }
    bool IsUpgradeInProgress() const { return m_times.UpgradeFinishedAt > 0; }

    // The same times in the form that is stored. None means that no upgrade is in progress.
    std::optional<UpgradeState> GetUpgradeState() const;  // raises InvalidTimeException for times before 1970
    void SetUpgradeState(const std::optional<UpgradeState>& state);

    // The level id of the current record: "b_town_hall.3".
    const std::string& ConfigId() const { return m_configId; }
    // Null until it is resolved. The operations below need it.
    const UpgradableRecord& Record() const { return m_record; }
    // Raises ArgumentError for a record of another kind.
    void SetConfig(std::string configId, UpgradableRecord record);

    std::int32_t Level() const;
    std::pair<std::int32_t, std::int32_t> ConfigIndexRange() const;  // the lowest and the highest level there is
    const std::string& Prereqs() const;                              // level ids, separated by commas
    ImmutableItemCollection DefaultUpgradeCost() const;
    std::int64_t DefaultUpgradeTime() const;  // seconds at base speed

protected:
    IUpgradable(std::string configId, UpgradableRecord record, const UpgradeTimes& times);

    template <class Config>
    const std::shared_ptr<const Config>& RecordAs() const {
        return std::get<std::shared_ptr<const Config>>(m_record);
    }
    void SetRecord(UpgradableRecord record) { m_record = std::move(record); }
    // Takes over level and times of a newer copy.
    void UpdateUpgradable(const IUpgradable& newer);

private:
    std::string m_configId;
    UpgradableRecord m_record;
    UpgradeTimes m_times;
};

}  // namespace Korrin::Engine::Core

// How a combat stands or has ended.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>

#include "Base/Enum.h"
#include "Base/Guid.h"
#include "Engine/Core/values/TimePoint.h"
#include "ObjectModel/ChildEntityDictionary.h"
#include "ObjectModel/EmbeddedValues.h"

namespace Korrin::Engine::Core {

class CombatResultArmy;
class Config;

class CombatResult final : public ObjectModel::EntityOf<CombatResult> {
public:
    KORRIN_MEMBER_ENUM(CombatStatus, NotStarted,
                       Started,  // a replay is under way
                       AttackersWon, DefendersWon,
                       Unresolved,      // was made to end
                       RoundsMismatch)  // a replay took more rounds than the combat itself

    explicit CombatResult(const Guid& id, CombatStatus status = CombatStatus::NotStarted,
                          std::optional<TimePoint> endTime = {});
    std::shared_ptr<CombatResult> DeepClone() const;
    void ResolveConfig(const Config& config);

    const Guid& Id() const { return m_id; }  // of the combat
    CombatStatus Status() const { return m_status; }
    void SetStatus(CombatStatus status) { SetField(m_status, status); }
    bool IsCombatFinished() const;  // one side has won
    std::optional<TimePoint> EndTime() const { return m_endTime; }
    void SetEndTime(std::optional<TimePoint> time) { SetField(m_endTime, time); }

    // When each round was resolved, in seconds since 1970.
    ObjectModel::EmbeddedValueList<std::int64_t>& RoundTimes() { return m_roundTimes; }
    const ObjectModel::EmbeddedValueList<std::int64_t>& RoundTimes() const { return m_roundTimes; }
    // By the armies' ids. Each army of the input has its entry from the moment when it joins, and their order decides
    // who killed whom.
    ObjectModel::ChildEntityDictionary<Guid, CombatResultArmy>& ResultingAttackers() { return m_resultingAttackers; }
    const ObjectModel::ChildEntityDictionary<Guid, CombatResultArmy>& ResultingAttackers() const {
        return m_resultingAttackers;
    }
    ObjectModel::ChildEntityDictionary<Guid, CombatResultArmy>& ResultingDefenders() { return m_resultingDefenders; }
    const ObjectModel::ChildEntityDictionary<Guid, CombatResultArmy>& ResultingDefenders() const {
        return m_resultingDefenders;
    }

private:
    const Guid m_id;
    CombatStatus m_status;
    std::optional<TimePoint> m_endTime;
    ObjectModel::EmbeddedValueList<std::int64_t> m_roundTimes{this};
    ObjectModel::ChildEntityDictionary<Guid, CombatResultArmy> m_resultingAttackers{this};
    ObjectModel::ChildEntityDictionary<Guid, CombatResultArmy> m_resultingDefenders{this};
};

}  // namespace Korrin::Engine::Core

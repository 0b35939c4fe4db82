// Units at a player's base. One army is the base's own; others hold the units in hospital and those under work.
#pragma once
#include <memory>
#include <optional>

#include "Base/Enum.h"
#include "Engine/Core/army/ArmyBase.h"
#include "Engine/Core/player/UpgradeState.h"

namespace Korrin::Engine::Core {

KORRIN_ENUM(PlayerArmyType, Base, Hospitalized, Built, Healed, Promoted)  // the numbers travel

class PlayerArmy final : public ObjectModel::EntityOf<PlayerArmy, ArmyBase> {
public:
    PlayerArmy(const Guid& id, std::int64_t playerId, PlayerArmyType type);
    // With a new id.
    static std::shared_ptr<PlayerArmy> NewBase(std::int64_t playerId);
    static std::shared_ptr<PlayerArmy> NewHospitalized(std::int64_t playerId);
    static std::shared_ptr<PlayerArmy> NewBuilt(std::int64_t playerId);
    static std::shared_ptr<PlayerArmy> NewHealed(std::int64_t playerId);
    static std::shared_ptr<PlayerArmy> NewPromoted(std::int64_t playerId);

    PlayerArmyType Type() const { return m_type; }
    void SetType(PlayerArmyType type) { SetField(m_type, type); }
    bool IsInPoi() const { return m_type == PlayerArmyType::Base; }

    // ---- the work on these units: building, healing or promoting them ----
    std::optional<Duration> EffortTime() const { return m_effortTime; }  // how long it takes in all
    void SetEffortTime(std::optional<Duration> span) { SetField(m_effortTime, span); }
    std::optional<Duration> Effort() const { return m_effort; }  // what is left, at base speed
    void SetEffort(std::optional<Duration> span) { SetField(m_effort, span); }
    std::optional<TimePoint> EffortStarted() const { return m_effortStarted; }  // since when Effort counts
    void SetEffortStarted(std::optional<TimePoint> time) { SetField(m_effortStarted, time); }
    std::optional<TimePoint> EffortEnded() const { return m_effortEnded; }  // when it will be, or was, done
    void SetEffortEnded(std::optional<TimePoint> time) { SetField(m_effortEnded, time); }
    std::optional<Guid> StructureId() const { return m_structureId; }  // the structure that does the work
    void SetStructureId(std::optional<Guid> id) { SetField(m_structureId, id); }

    // These four times in the form that is stored. None without an Effort; raises InvalidOperation when another one is
    // missing.
    std::optional<Core::UpgradeState> UpgradeState() const;
    void SetUpgradeState(const std::optional<Core::UpgradeState>& state);

private:
    PlayerArmyType m_type;
    std::optional<Duration> m_effortTime;
    std::optional<Duration> m_effort;
    std::optional<TimePoint> m_effortStarted;
    std::optional<TimePoint> m_effortEnded;
    std::optional<Guid> m_structureId;
};

}  // namespace Korrin::Engine::Core

// An army or a scout on the map: on its way out, at its target, or on its way home.
//
// Each way is a start and a length. The way home lasts as long as the way out: an army that is recalled half way is
// taken to have started home as long ago as it would still have needed to its target.
#pragma once
#include <memory>
#include <optional>

#include "Base/Enum.h"
#include "Engine/Core/army/ArmyBase.h"
#include "Engine/Core/values/Duration.h"
#include "Engine/Core/values/HexPos.h"
#include "Engine/Core/values/ItemCollection.h"
#include "Engine/Core/values/TimePoint.h"

namespace Korrin::Engine::Core {

KORRIN_ENUM(OutArmyType, Traveling = 10, Scout = 11)  // the numbers travel

class OutArmy final : public ObjectModel::EntityOf<OutArmy, ArmyBase> {
public:
    struct Values {
        OutArmyType Type = OutArmyType::Traveling;
        HexPos OriginHexPos{};  // where its way home ends
        HexPos TargetHexPos{};
        TimePoint TravelStarted{};  // of the way out; speed-ups and mining move it
        TimePoint InitialTravelStarted{};
        Duration TravelDuration{};  // of the present way
        Duration InitialTravelDuration{};
        std::optional<TimePoint> Arrived{};
        std::optional<TimePoint> Recalled{};  // the start of the way home
        std::optional<TimePoint> InitialRecalled{};
        std::optional<TimePoint> ProjectedRecall{};  // when it will have finished mining
        std::int32_t SpeedupAmount{};                // speed-ups used on the present way
        bool HasArrivedAtPoi{};
        std::optional<Guid> CombatId{};  // the combat in which it fights

        bool operator==(const Values&) const = default;
    };

    // Of an army that begins its way out; both pairs of travel times are these.
    static Values SettingOut(OutArmyType type, TimePoint travelStarted, Duration travelDuration);

    OutArmy(const Guid& id, std::int64_t playerId, const Values& values);
    // One that sets out, with a new id.
    static std::shared_ptr<OutArmy> NewTraveling(std::int64_t playerId, TimePoint travelStarted,
                                                 Duration travelDuration);
    static std::shared_ptr<OutArmy> NewScout(std::int64_t playerId, TimePoint travelStarted, Duration travelDuration);

    OutArmyType Type() const { return m_values.Type; }
    void SetType(OutArmyType type) { SetField(m_values.Type, type); }
    HexPos OriginHexPos() const { return m_values.OriginHexPos; }
    void SetOriginHexPos(HexPos position) { SetField(m_values.OriginHexPos, position); }
    HexPos TargetHexPos() const { return m_values.TargetHexPos; }
    void SetTargetHexPos(HexPos position) { SetField(m_values.TargetHexPos, position); }
    TimePoint TravelStarted() const { return m_values.TravelStarted; }
    void SetTravelStarted(TimePoint time) { SetField(m_values.TravelStarted, time); }
    TimePoint InitialTravelStarted() const { return m_values.InitialTravelStarted; }
    void SetInitialTravelStarted(TimePoint time) { SetField(m_values.InitialTravelStarted, time); }
    Duration TravelDuration() const { return m_values.TravelDuration; }
    void SetTravelDuration(Duration span) { SetField(m_values.TravelDuration, span); }
    Duration InitialTravelDuration() const { return m_values.InitialTravelDuration; }
    void SetInitialTravelDuration(Duration span) { SetField(m_values.InitialTravelDuration, span); }
    std::optional<TimePoint> Arrived() const { return m_values.Arrived; }
    void SetArrived(std::optional<TimePoint> time) { SetField(m_values.Arrived, time); }
    std::optional<TimePoint> Recalled() const { return m_values.Recalled; }
    void SetRecalled(std::optional<TimePoint> time) { SetField(m_values.Recalled, time); }
    std::optional<TimePoint> InitialRecalled() const { return m_values.InitialRecalled; }
    void SetInitialRecalled(std::optional<TimePoint> time) { SetField(m_values.InitialRecalled, time); }
    std::optional<TimePoint> ProjectedRecall() const { return m_values.ProjectedRecall; }
    void SetProjectedRecall(std::optional<TimePoint> time) { SetField(m_values.ProjectedRecall, time); }
    std::int32_t SpeedupAmount() const { return m_values.SpeedupAmount; }
    void SetSpeedupAmount(std::int32_t count) { SetField(m_values.SpeedupAmount, count); }
    bool HasArrivedAtPoi() const { return m_values.HasArrivedAtPoi; }
    void SetHasArrivedAtPoi(bool hasArrived) { SetField(m_values.HasArrivedAtPoi, hasArrived); }
    std::optional<Guid> CombatId() const { return m_values.CombatId; }
    void SetCombatId(std::optional<Guid> id) { SetField(m_values.CombatId, id); }
    // All of the above.
    const Values& GetValues() const { return m_values; }
    void SetValues(const Values& values) { SetField(m_values, values); }

    ItemCollection& Cargo() { return m_cargo; }  // what it has mined
    const ItemCollection& Cargo() const { return m_cargo; }

    // ---- where it is: exactly one of the first three holds ----
    bool IsGoingOut() const;
    bool IsInPoi() const;
    bool IsReturning() const;
    bool IsTravelCompletedBy(TimePoint time) const;  // the way out
    bool WouldBeInPoiBy(TimePoint time) const;
    Duration TravelTimeLeft(TimePoint now) const;  // of the present way; zero when it is over
    bool IsInCombat() const;
    bool IsInThisCombat(const Guid& combatId) const;

private:
    Values m_values;
    ItemCollection m_cargo{this, ObjectModel::ChildKind::EmbeddedField};
};

}  // namespace Korrin::Engine::Core

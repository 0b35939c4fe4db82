// A point of interest: whatever stands on a hex of the map.
//
//     map.PutPOI(std::make_shared<POI>(POI::Values{.Type = POI::POIType::Reserved, .HexPos = position}));
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "Base/Enum.h"
#include "Base/Guid.h"
#include "Engine/Core/values/Duration.h"
#include "Engine/Core/values/HexPos.h"
#include "Engine/Core/values/TimePoint.h"
#include "ObjectModel/EntityList.h"

namespace Korrin::Engine::Core {

class POI final : public ObjectModel::EntityOf<POI> {
public:
    // Empty tells whoever merges points that nothing stands there any more. Destroyed is what a map no longer holds.
    KORRIN_MEMBER_ENUM(POIType, Empty = 0, Reserved = 1, PlayerBase = 2, MiningSpot = 3, GroupMiningSpot = 4, HQ = 5,
                       Outpost = 6, Destroyed = 99, Invalid = 999)
    KORRIN_MEMBER_ENUM(POIEffect, None = 0, Shield = 1)  // a set of bits

    // What one guild has achieved in contesting an outpost.
    class ContestStatus;

    struct Values {
        POIType Type = POIType::Invalid;
        std::string ConfigID{};  // of what stands here; empty for bases, reserved and empty points
        Core::HexPos HexPos{};
        std::optional<std::int64_t> PlayerId{};  // whose base it is, or who mines here
        std::optional<std::int64_t> GuildId{};   // always known where there is a player
        std::optional<Guid> CombatId{};          // the combat that runs here
        std::optional<Guid> PrevCombatId{};
        TimePoint CreationTime{};
        std::int32_t Reserves{};  // of a mine, at ReservesTime
        TimePoint ReservesTime{};
        std::uint32_t MinedPerHour{};
        std::optional<std::int64_t> ContesterId{};  // the guild that contests an outpost now
        std::optional<TimePoint> ShieldEndTime{};
        POIEffect Effects{};
    };

    // Raises ArgumentError for a player without a guild.
    explicit POI(Values values);

    // Points are found by their hex and never compared.
    bool operator==(const POI&) const = delete;

    Core::HexPos HexPos() const { return m_values.HexPos; }
    POIType Type() const { return m_values.Type; }
    void SetType(POIType type) { SetField(m_values.Type, type); }
    const std::string& ConfigID() const { return m_values.ConfigID; }
    std::optional<std::int64_t> PlayerId() const { return m_values.PlayerId; }
    void SetPlayerId(std::optional<std::int64_t> id) { SetField(m_values.PlayerId, id); }
    std::optional<std::int64_t> GuildId() const { return m_values.GuildId; }
    void SetGuildId(std::optional<std::int64_t> id) { SetField(m_values.GuildId, id); }
    void SetPlayerAndGuild(std::optional<std::int64_t> playerId, std::optional<std::int64_t> guildId);
    std::optional<Guid> CombatId() const { return m_values.CombatId; }
    std::optional<Guid> PrevCombatId() const { return m_values.PrevCombatId; }
    void SetCombat(std::optional<Guid> combatId);  // the one before becomes PrevCombatId
    TimePoint CreationTime() const { return m_values.CreationTime; }
    void SetCreationTime(TimePoint time) { SetField(m_values.CreationTime, time); }
    std::int32_t Reserves() const { return m_values.Reserves; }
    void SetReserves(std::int32_t amount) { SetField(m_values.Reserves, amount); }
    TimePoint ReservesTime() const { return m_values.ReservesTime; }
    void SetReservesTime(TimePoint time) { SetField(m_values.ReservesTime, time); }
    std::uint32_t MinedPerHour() const { return m_values.MinedPerHour; }
    void SetMinedPerHour(std::uint32_t amount) { SetField(m_values.MinedPerHour, amount); }
    std::optional<std::int64_t> ContesterId() const { return m_values.ContesterId; }
    void SetContesterId(std::optional<std::int64_t> guildId) { SetField(m_values.ContesterId, guildId); }
    std::optional<TimePoint> ShieldEndTime() const { return m_values.ShieldEndTime; }
    void SetShieldEndTime(std::optional<TimePoint> time) { SetField(m_values.ShieldEndTime, time); }
    POIEffect Effects() const { return m_values.Effects; }
    bool HasEffect(POIEffect effect) const;  // all of its bits
    void EnableEffect(POIEffect effect);
    void DisableEffect(POIEffect effect);

    // At most one entry for each guild that has contested the outpost.
    ObjectModel::ChildEntityList<ContestStatus>& ContestProgress() { return m_contestProgress; }
    const ObjectModel::ChildEntityList<ContestStatus>& ContestProgress() const { return m_contestProgress; }
    // Null when there is none. No guild is a guild like any other here.
    const ContestStatus* TryGetContestProgress(std::optional<std::int64_t> forGuild) const;
    // Changes the guild's entry, or adds one.
    void UpdateContestProgress(std::optional<std::int64_t> forGuild, std::optional<TimePoint> startedAt,
                               Duration remaining);
    bool IsContested() const;      // also while every contest is paused
    bool IsContestActive() const;  // some contest counts down

    bool IsValidArmyTarget() const;
    bool IsBaseOf(std::int64_t playerId) const;
    bool IsInteractable() const;  // there is something that a player can tap
    // What a mine still holds, counting what its owner has mined since ReservesTime. 0 for other points.
    std::uint32_t MineResourcesLeft(TimePoint now) const;

    // Takes over a newer copy of the same point. The copy stays as it is: others still read it.
    void Update(const POI& newer);

    // "Korrin.Engine.Core.POI:[PlayerBase:4,-2::7:12]": type, hex, record, player and guild.
    std::string ToString() const override;

private:
    Values m_values;
    ObjectModel::ChildEntityList<ContestStatus> m_contestProgress{this};
};

class POI::ContestStatus final : public ObjectModel::EntityOf<ContestStatus> {
public:
    ContestStatus(std::optional<std::int64_t> guildId, std::optional<TimePoint> startedAt, Duration remaining)
        : m_guildId(guildId), m_startedAt(startedAt), m_remaining(remaining) {}
    std::shared_ptr<ContestStatus> DeepClone() const;

    std::optional<std::int64_t> GuildId() const { return m_guildId; }
    void SetGuildId(std::optional<std::int64_t> id) { SetField(m_guildId, id); }
    std::optional<TimePoint> StartedAt() const { return m_startedAt; }  // none while the contest is paused
    void SetStartedAt(std::optional<TimePoint> time) { SetField(m_startedAt, time); }
    Duration Remaining() const { return m_remaining; }  // as of StartedAt, or as of the pause
    void SetRemaining(Duration span) { SetField(m_remaining, span); }

private:
    std::optional<std::int64_t> m_guildId;
    std::optional<TimePoint> m_startedAt;
    Duration m_remaining;
};

}  // namespace Korrin::Engine::Core

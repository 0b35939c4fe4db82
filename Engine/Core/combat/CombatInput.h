// What a combat is resolved from: where and when, and the armies of both sides in the order in which they joined.
//
// That order decides results.
#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "Base/Guid.h"
#include "Engine/Core/values/HexPos.h"
#include "Engine/Core/world/POI.h"
#include "ObjectModel/EntityList.h"

namespace Korrin::Engine::Core {

class CombatArmy;
class Config;

// The id, place, point type and start time have no setter and stay as CombatOps::CreateCombat gave
// them. SetOriginators fills in the version, the guilds and the defending player, and EndCombat
// marks the end.
class CombatInput final : public ObjectModel::EntityOf<CombatInput> {
public:
    struct Values {
        // Empty from CreateCombat until SetOriginators has run.
        std::string ConfigVersion{};  // of the configuration under which it began
        Core::HexPos HexPos{};
        POI::POIType POIType{};
        std::int64_t StartTime{};  // seconds since 1970
        // SetOriginators takes it from the army that opens the combat.
        std::int64_t AttackerGuildId{};
        std::int64_t DefenderGuildId{};   // 0: none
        std::int64_t DefenderPlayerId{};  // the point's owner, else the first defender
        // Both counts are taken when the originators are set. The defenders' count stays 0 when no
        // guild was found for them.
        std::int32_t AttackerGuildMemberCount{};
        std::int32_t DefenderGuildMemberCount{};
        bool Resolved{};  // the combat has ended
    };

    CombatInput(const Guid& id, Values values);
    std::shared_ptr<CombatInput> DeepClone() const;
    void ResolveConfig(const Config& config);

    const Guid& Id() const { return m_id; }  // of the combat
    const std::string& ConfigVersion() const { return m_values.ConfigVersion; }
    void SetConfigVersion(std::string version) { SetField(m_values.ConfigVersion, std::move(version)); }
    Core::HexPos HexPos() const { return m_values.HexPos; }
    POI::POIType POIType() const { return m_values.POIType; }
    std::int64_t StartTime() const { return m_values.StartTime; }
    std::int64_t AttackerGuildId() const { return m_values.AttackerGuildId; }
    void SetAttackerGuildId(std::int64_t id) { SetField(m_values.AttackerGuildId, id); }
    std::int64_t DefenderGuildId() const { return m_values.DefenderGuildId; }
    void SetDefenderGuildId(std::int64_t id) { SetField(m_values.DefenderGuildId, id); }
    std::int64_t DefenderPlayerId() const { return m_values.DefenderPlayerId; }
    void SetDefenderPlayerId(std::int64_t id) { SetField(m_values.DefenderPlayerId, id); }
    std::int32_t AttackerGuildMemberCount() const { return m_values.AttackerGuildMemberCount; }
    void SetAttackerGuildMemberCount(std::int32_t count) { SetField(m_values.AttackerGuildMemberCount, count); }
    std::int32_t DefenderGuildMemberCount() const { return m_values.DefenderGuildMemberCount; }
    void SetDefenderGuildMemberCount(std::int32_t count) { SetField(m_values.DefenderGuildMemberCount, count); }
    bool Resolved() const { return m_values.Resolved; }
    void SetResolved(bool resolved) { SetField(m_values.Resolved, resolved); }

    // CombatOps looks for a player's army here first and among the defenders only after that.
    ObjectModel::ChildEntityList<CombatArmy>& Attackers() { return m_attackers; }
    const ObjectModel::ChildEntityList<CombatArmy>& Attackers() const { return m_attackers; }
    ObjectModel::ChildEntityList<CombatArmy>& Defenders() { return m_defenders; }
    const ObjectModel::ChildEntityList<CombatArmy>& Defenders() const { return m_defenders; }

private:
    // Seeds the draw that decides in which order the dead are handed out, so another id can give
    // other kills for the same damage.
    const Guid m_id;
    Values m_values;
    // Both lists are built with a pointer to this object, so a copy needs lists of its own, which
    // DeepClone fills.
    ObjectModel::ChildEntityList<CombatArmy> m_attackers{this};
    ObjectModel::ChildEntityList<CombatArmy> m_defenders{this};
};

}  // namespace Korrin::Engine::Core

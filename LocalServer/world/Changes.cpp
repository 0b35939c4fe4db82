#include "LocalServer/world/Changes.h"

#include <tuple>
#include <utility>

#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/army/ScoutReportInfo.h"
#include "Engine/Core/combat/Combat.h"
#include "Engine/Core/combat/CombatArmy.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Reward.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::LocalServer {

using namespace Engine::Core;
using ObjectModel::DictionaryRow;
using ObjectModel::ListRow;

namespace {

using InventoryRow = DictionaryRow<Inventory, std::string, std::int32_t>;
using ScoutReportRow = ListRow<ObjectModel::ChildValueList<ScoutReportInfo>, ScoutReportInfo>;
using RewardItemRow = DictionaryRow<ImmutableItemCollection, std::string, std::int32_t>;

Changes::Private& OwnerOf(Changes& changes, const ObjectModel::Entity* player) {
    return changes.Owners[static_cast<const Player*>(player)->Id()];
}

// ---- one function for each kind of entity that somebody is told about ----

template <class Entity>
void Note(Changes&, const Entity&) {}

void Note(Changes& changes, const Guild& guild) { changes.Guilds.insert(guild.Id()); }
void Note(Changes& changes, const Map&) { changes.Territories = true; }
void Note(Changes& changes, const POI& poi) { changes.Points.insert(poi.HexPos()); }
void Note(Changes& changes, const POI::ContestStatus& status) {
    Note(changes, static_cast<const POI&>(*status.Parent()));
}
void Note(Changes& changes, const OutArmy& army) { changes.Armies[army.Id()] = army.PlayerId(); }

void Note(Changes& changes, const Player& player) {
    changes.Players.insert(player.Id());
    changes.Owners[player.Id()].Player = true;
}
void Note(Changes& changes, const Boost& boost) { OwnerOf(changes, boost.Parent()).Player = true; }
void Note(Changes& changes, const Structure& structure) { OwnerOf(changes, structure.Parent()).Structures = true; }
void Note(Changes& changes, const Skill& skill) { OwnerOf(changes, skill.Parent()).Skills = true; }
void Note(Changes& changes, const ArmyUnitSkill& skill) { OwnerOf(changes, skill.Parent()).Skills = true; }
void Note(Changes& changes, const ScoutReportRow& row) { OwnerOf(changes, row.owner.Owner()).Player = true; }
void Note(Changes& changes, const InventoryRow& row) { OwnerOf(changes, row.owner.Owner()).Inventory = true; }
void Note(Changes& changes, const PlayerArmy& army) { changes.Owners[army.PlayerId()].Armies.insert(army.Id()); }

template <class Entity>
class Listener final : public ObjectModel::Repository<Entity> {
public:
    explicit Listener(Changes* changes) : m_changes(*changes) {}
    void Create(const Entity& entity) override { Note(m_changes, entity); }
    void Update(const Entity& entity) override { Note(m_changes, entity); }
    void Delete(const Entity& entity) override { Note(m_changes, entity); }

private:
    Changes& m_changes;
};

}  // namespace

// The state is stored here as in any database. Only that nothing is kept.
class ChangeLog::Listeners final : public ObjectModel::Database {
public:
    Listeners() {
        std::apply([this](auto&... listener) { (RegisterRepository(listener), ...); }, m_listeners);
    }

    Changes changes;

private:
    template <class... Entities>
    struct ForEach {
        using Type = std::tuple<Listener<Entities>...>;
        static Type Make(Changes* changes) { return Type((static_cast<void>(sizeof(Entities)), changes)...); }
    };
    using All = ForEach<GameState, Guild, Player, Map, POI, POI::ContestStatus, OutArmy, PlayerArmy, InventoryRow,
                        ScoutReportRow, Boost, Structure, Skill, ArmyUnitSkill, Reward, RewardItemRow, Combat,
                        CombatInput, CombatResult, CombatArmy, CombatResultArmy>;
    All::Type m_listeners = All::Make(&changes);
};

ChangeLog::ChangeLog() : m_listeners(std::make_unique<Listeners>()) {}
ChangeLog::~ChangeLog() = default;

Changes ChangeLog::Take(GameState& state) {
    state.Persist(*m_listeners);
    return std::exchange(m_listeners->changes, {});
}

bool Changes::IsEmpty() const {
    return Guilds.empty() && Players.empty() && Names.empty() && Points.empty() && Armies.empty() && !Territories &&
           Owners.empty();
}

void Changes::Add(Changes&& later) {
    Guilds.merge(later.Guilds);
    Players.merge(later.Players);
    Names.merge(later.Names);
    Points.merge(later.Points);
    Armies.merge(later.Armies);
    Territories |= later.Territories;
    for (auto& [id, changed] : later.Owners) {
        Private& own = Owners[id];
        own.Player |= changed.Player;
        own.Inventory |= changed.Inventory;
        own.Structures |= changed.Structures;
        own.Skills |= changed.Skills;
        own.Armies.merge(changed.Armies);
    }
}

}  // namespace Korrin::LocalServer

// What a server's store has to offer: for every kind of entity and row the three writes, and the reads by which a game
// state is built again. Nothing here is part of the client.
//
// Players, guilds and armies belong to a map and an ascension; KUtil::FakeAscensionId stands where none is meant.
#pragma once
#include <cstdint>
#include <memory>
#include <stop_token>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "Base/Guid.h"
#include "Base/OrderedMap.h"
#include "Base/Task.h"
#include "Engine/Core/player/PlayerName.h"
#include "Engine/Core/values/HexPos.h"
#include "Engine/Core/values/ItemCollection.h"
#include "Engine/Core/values/Status.h"
#include "Engine/Core/world/POI.h"
#include "ObjectModel/ChildValues.h"

namespace Korrin::Engine::Core {

class ArmyUnitSkill;
class Boost;
class Combat;
class CombatArmy;
class CombatInput;
class CombatResult;
class CombatResultArmy;
class GameState;
class Guild;
class Map;
class OutArmy;
class Player;
class PlayerArmy;
class Reward;
class Skill;
class Structure;
struct ScoutReport;
struct ScoutReportInfo;

template <class Entity>
using EntityVector = std::vector<std::shared_ptr<Entity>>;

// What every player has: `Item` is one player's part.
template <class Item>
class IPlayerChildRepository {
public:
    virtual ~IPlayerChildRepository() = default;
    virtual Task<OrderedMap<std::int64_t, Item>> ReadAsync(std::int64_t mapId,
                                                           std::int64_t ascensionId) = 0;  // by player
    virtual Task<Item> ReadForPlayerAsync(std::int64_t playerId) = 0;
};

// Entities of which a player has a list.
template <class Entity>
class IPlayerListRepository : public ObjectModel::Repository<Entity>,
                              public IPlayerChildRepository<EntityVector<Entity>> {};
using IArmyUnitSkillRepository = IPlayerListRepository<ArmyUnitSkill>;
using IBoostRepository = IPlayerListRepository<Boost>;
using IPlayerArmyRepository = IPlayerListRepository<PlayerArmy>;
using ISkillRepository = IPlayerListRepository<Skill>;
using IStructureRepository = IPlayerListRepository<Structure>;

class IPlayerRepository : public ObjectModel::Repository<Player>,
                          public IPlayerChildRepository<std::shared_ptr<Player>> {
public:
    virtual Task<Status> CreateNameReservation(std::shared_ptr<Player> player, PlayerName newName) = 0;
    // A new player's id, and the name as it is free.
    virtual Task<std::pair<std::int64_t, PlayerName>> CreatePlayerStub(std::string name) = 0;
};
class IInventoryRepository
    : public ObjectModel::Repository<ObjectModel::DictionaryRow<Inventory, std::string, std::int32_t>>,
      public IPlayerChildRepository<Inventory> {};
class IRewardRepository : public IPlayerListRepository<Reward> {
public:
    virtual Task<void> FetchNewRewards(std::shared_ptr<Player> player) = 0;
};
using IRewardItemsRepository =
    ObjectModel::Repository<ObjectModel::DictionaryRow<ImmutableItemCollection, std::string, std::int32_t>>;
class IScoutReportRepository : public ObjectModel::Repository<
                                   ObjectModel::ListRow<ObjectModel::ChildValueList<ScoutReportInfo>, ScoutReportInfo>>,
                               public IPlayerChildRepository<std::vector<ScoutReportInfo>> {
public:
    using Repository::Create;
    virtual void Create(std::int64_t playerId, std::int64_t mapId, const ScoutReport& report) = 0;
    virtual Task<std::shared_ptr<ScoutReport>> ReadFullAsync(Guid id) = 0;
};

class IMapRepository : public ObjectModel::Repository<Map> {
public:
    virtual Task<std::shared_ptr<Map>> CreateNew(std::int32_t tier, std::string configId) = 0;
    virtual Task<std::shared_ptr<Map>> ReadAsync(std::int64_t mapId, std::stop_token cancel) = 0;
};
class IPOIContestStatusRepository : public ObjectModel::Repository<POI::ContestStatus> {
public:
    using Contests = EntityVector<POI::ContestStatus>;
    virtual Task<OrderedMap<HexPos, Contests>> ReadAsync(std::int64_t mapId) = 0;
    virtual Task<Contests> ReadForPOIAsync(std::int64_t mapId, HexPos location) = 0;
};
class IGuildRepository : public ObjectModel::Repository<Guild> {
public:
    virtual Task<std::vector<std::int64_t>> AllocateGuildIds(std::uint32_t count) = 0;
    virtual Task<EntityVector<Guild>> ReadAsync(std::int64_t mapId, std::int64_t ascensionId,
                                                std::stop_token cancel) = 0;
};
class IOutArmyRepository : public ObjectModel::Repository<OutArmy> {
public:
    virtual Task<OrderedMap<Guid, std::shared_ptr<OutArmy>>> ReadAsync(std::int64_t mapId,
                                                                       std::int64_t ascensionId) = 0;
};
class IGameStateRepository : public ObjectModel::Repository<GameState> {
public:
    virtual Task<std::shared_ptr<GameState>> ReadAsync(std::int64_t mapId, std::int64_t ascensionId) = 0;
};

// Parts of combats. `Item` is what one combat has of them.
template <class Entity, class Item>
class ICombatPartRepository : public ObjectModel::Repository<Entity> {
public:
    virtual Task<OrderedMap<Guid, Item>> ReadUnresolvedAsync(std::int64_t mapId) = 0;  // of the combats that still run
    virtual Task<Item> ReadAsync(Guid combatId) = 0;
};
template <class Part>
using BothSides = std::pair<Part, Part>;  // attackers, defenders
using ICombatArmyRepository = ICombatPartRepository<CombatArmy, BothSides<EntityVector<CombatArmy>>>;
using ICombatInputRepository = ICombatPartRepository<CombatInput, std::shared_ptr<CombatInput>>;
using ICombatResultRepository = ICombatPartRepository<CombatResult, std::shared_ptr<CombatResult>>;
using ICombatResultArmyRepository =
    ICombatPartRepository<CombatResultArmy, BothSides<OrderedMap<Guid, std::shared_ptr<CombatResultArmy>>>>;

}  // namespace Korrin::Engine::Core

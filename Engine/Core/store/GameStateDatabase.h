// The store of a server: Persist on any entity of a game state reaches the repository of its kind.
#pragma once
#include <memory>
#include <stop_token>

#include "Base/Task.h"
#include "Engine/Core/store/Repositories.h"
#include "ObjectModel/Database.h"

namespace Korrin::Engine::Core {

class Config;

// One for each kind that a game state holds. None may be left out.
struct GameRepositories {
    std::unique_ptr<IArmyUnitSkillRepository> ArmyUnitSkills{};
    std::unique_ptr<IBoostRepository> Boosts{};
    std::unique_ptr<ObjectModel::Repository<Combat>> Combats{};
    std::unique_ptr<ICombatArmyRepository> CombatArmies{};
    std::unique_ptr<ICombatInputRepository> CombatInputs{};
    std::unique_ptr<ICombatResultRepository> CombatResults{};
    std::unique_ptr<ICombatResultArmyRepository> CombatResultArmies{};
    std::unique_ptr<IGameStateRepository> GameStates{};
    std::unique_ptr<IGuildRepository> Guilds{};
    std::unique_ptr<IInventoryRepository> Inventories{};
    std::unique_ptr<IMapRepository> Maps{};
    std::unique_ptr<IOutArmyRepository> OutArmies{};
    std::unique_ptr<IPlayerArmyRepository> PlayerArmies{};
    std::unique_ptr<IPlayerRepository> Players{};
    std::unique_ptr<ObjectModel::Repository<POI>> POIs{};
    std::unique_ptr<IPOIContestStatusRepository> POIContestStatuses{};
    std::unique_ptr<IRewardRepository> Rewards{};
    std::unique_ptr<IRewardItemsRepository> RewardItems{};
    std::unique_ptr<IScoutReportRepository> ScoutReports{};
    std::unique_ptr<ISkillRepository> Skills{};
    std::unique_ptr<IStructureRepository> Structures{};
};

class GameStateDatabase : public ObjectModel::Database {
public:
    // Raises ArgumentError when the configuration or a repository is missing, and names it.
    GameStateDatabase(std::shared_ptr<const Core::Config> config, GameRepositories repositories);

    const std::shared_ptr<const Core::Config>& Config() const { return m_config; }
    const GameRepositories& Repositories() const { return m_repositories; }

    // Runs until it is cancelled, for a store that has work of its own.
    virtual Task<void> RunDatabase(std::stop_token cancel);
    // Completes once everything written so far is stored.
    virtual Task<void> ExecuteBarrierAsync(bool commitImmediately) = 0;

private:
    std::shared_ptr<const Core::Config> m_config;
    GameRepositories m_repositories;
};

}  // namespace Korrin::Engine::Core

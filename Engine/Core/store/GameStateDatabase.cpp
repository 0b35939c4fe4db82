/*
 * Takes ownership of the configuration and the repositories, refuses to start if one is missing,
 * and registers the repositories with the base class, which Persist then uses to find them.
 */
#include "Engine/Core/store/GameStateDatabase.h"

#include "Base/Errors.h"
#include "Engine/Core/army/ScoutReportInfo.h"

namespace Korrin::Engine::Core {

GameStateDatabase::GameStateDatabase(std::shared_ptr<const Core::Config> config, GameRepositories repositories)
    : m_config(std::move(config)), m_repositories(std::move(repositories)) {
    // Tests the member, because the parameter has been moved from by now.
    if (!m_config) throw ArgumentError("A database needs a configuration", "config");
    // Generic, since the repositories have different types. The null check must come before the
    // dereference, and the name ends up in the error as its parameter.
    const auto add = [this](const auto& repository, const char* name) {
        if (!repository) throw ArgumentError(FormatText("A database needs a repository for {0}", name), name);
        RegisterRepository(*repository);
    };
    // The first missing repository in this order is the one reported. A new member of
    // GameRepositories needs a line here, or it is neither checked nor registered.
    add(m_repositories.ArmyUnitSkills, "ArmyUnitSkills");
    add(m_repositories.Boosts, "Boosts");
    add(m_repositories.Combats, "Combats");
    add(m_repositories.CombatArmies, "CombatArmies");
    add(m_repositories.CombatInputs, "CombatInputs");
    add(m_repositories.CombatResults, "CombatResults");
    add(m_repositories.CombatResultArmies, "CombatResultArmies");
    add(m_repositories.GameStates, "GameStates");
    add(m_repositories.Guilds, "Guilds");
    add(m_repositories.Inventories, "Inventories");
    add(m_repositories.Maps, "Maps");
    add(m_repositories.OutArmies, "OutArmies");
    add(m_repositories.PlayerArmies, "PlayerArmies");
    add(m_repositories.Players, "Players");
    add(m_repositories.POIs, "POIs");
    add(m_repositories.POIContestStatuses, "POIContestStatuses");
    add(m_repositories.Rewards, "Rewards");
    add(m_repositories.RewardItems, "RewardItems");
    add(m_repositories.ScoutReports, "ScoutReports");
    add(m_repositories.Skills, "Skills");
    add(m_repositories.Structures, "Structures");
}

// There is no work to do at this level, so the task ends without waiting for the stop token.
Task<void> GameStateDatabase::RunDatabase(std::stop_token) { co_return; }

}  // namespace Korrin::Engine::Core

#include "Engine/Core/store/GameStateDatabase.h"

#include "Base/Errors.h"

namespace Korrin::Engine::Core {

GameStateDatabase::GameStateDatabase(std::shared_ptr<const Core::Config> config, GameRepositories repositories)
    : m_config(std::move(config)), m_repositories(std::move(repositories)) {
    if (!m_config) throw ArgumentError("A database needs a configuration", "config");
}

Task<void> GameStateDatabase::RunDatabase(std::stop_token) { co_return; }

}  // namespace Korrin::Engine::Core

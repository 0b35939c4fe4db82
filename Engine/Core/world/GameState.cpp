/*
 * Holds the bodies that need the definition of Core::Map, which the header only declares; the
 * constructor hands its map to SetMap, so both ways of setting one are the same.
 */
#include "Engine/Core/world/GameState.h"

#include "Engine/Core/world/Map.h"

namespace Korrin::Engine::Core {

GameState::GameState(std::shared_ptr<Core::Map> map) { SetMap(std::move(map)); }
GameState::~GameState() = default;

Core::Map* GameState::Map() { return m_map.Value(); }
const Core::Map* GameState::Map() const { return m_map.Value(); }
void GameState::SetMap(std::shared_ptr<Core::Map> map) { m_map.Set(std::move(map)); }

void GameState::Reset() {
    m_players.Clear();
    m_guilds.Clear();
    m_armies.Clear();
}

}  // namespace Korrin::Engine::Core

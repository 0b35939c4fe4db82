// The root of one world: its map, its players and guilds, and the armies that are out on the map.
//
// The client has one for its whole life and marks it clean after each frame; a server stores it with Persist.
#pragma once
#include <cstdint>
#include <memory>

#include "Base/Guid.h"
#include "ObjectModel/ChildEntity.h"
#include "ObjectModel/ChildEntityDictionary.h"

namespace Korrin::Engine::Core {

class Guild;
class Map;
class OutArmy;
class Player;

class GameState final : public ObjectModel::EntityOf<GameState> {
public:
    explicit GameState(std::shared_ptr<Core::Map> map = nullptr);
    ~GameState() override;

    // Null until one is set.
    Core::Map* Map();
    const Core::Map* Map() const;
    void SetMap(std::shared_ptr<Core::Map> map);

    // By id.
    ObjectModel::ChildEntityDictionary<std::int64_t, Player>& Players() { return m_players; }
    const ObjectModel::ChildEntityDictionary<std::int64_t, Player>& Players() const { return m_players; }
    ObjectModel::ChildEntityDictionary<std::int64_t, Guild>& Guilds() { return m_guilds; }
    const ObjectModel::ChildEntityDictionary<std::int64_t, Guild>& Guilds() const { return m_guilds; }
    ObjectModel::ChildEntityDictionary<Guid, OutArmy>& Armies() { return m_armies; }
    const ObjectModel::ChildEntityDictionary<Guid, OutArmy>& Armies() const { return m_armies; }

    // Removes players, guilds and armies. The map stays.
    void Reset();

private:
    ObjectModel::ChildEntityDictionary<std::int64_t, Player> m_players{this};
    ObjectModel::ChildEntityDictionary<std::int64_t, Guild> m_guilds{this};
    ObjectModel::ChildEntityDictionary<Guid, OutArmy> m_armies{this};
    ObjectModel::ChildEntity<Core::Map> m_map{this};
};

}  // namespace Korrin::Engine::Core

// What has changed in the world, as far as players have to be told. The marks of the game state tell it: whoever
// changes an entity needs to do nothing more.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <set>

#include "Base/Guid.h"
#include "Engine/Core/values/HexPos.h"

namespace Korrin::Engine::Core {
class GameState;
}

namespace Korrin::LocalServer {

// Names what changed; how it is now, or that it is gone, stands in the game state.
struct Changes {
    // ---- what everybody sees ----
    std::set<std::int64_t> Guilds{};
    std::set<std::int64_t> Players{};
    std::set<std::int64_t> Names{};  // players with new names; they stand among the others, too
    std::set<Engine::Core::HexPos> Points{};
    std::map<Guid, std::int64_t> Armies{};  // on the map, with their owners
    bool Territories = false;

    // ---- what only its owner sees ----
    struct Private {
        bool Player = false;
        bool Inventory = false;
        bool Structures = false;
        bool Skills = false;      // those for units, too
        std::set<Guid> Armies{};  // at home
    };
    std::map<std::int64_t, Private> Owners{};

    void Add(Changes&& later);
    bool IsEmpty() const;
};

class ChangeLog {
public:
    ChangeLog();
    ~ChangeLog();

    // All since the last call. Marks the state clean.
    Changes Take(Engine::Core::GameState& state);

private:
    class Listeners;
    std::unique_ptr<Listeners> m_listeners;
};

}  // namespace Korrin::LocalServer

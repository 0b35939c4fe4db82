// The services that a player's connection offers: the game, the chat, and those for testers.
#pragma once
#include <memory>

namespace Korrin::LocalServer {

class ConfigShelf;
class Sessions;
class World;
struct Session;

class Services {
public:
    // What it is given outlives it.
    Services(World& world, Sessions& sessions, const ConfigShelf& configs, bool servesTesters);
    ~Services();

    void AddTo(const std::shared_ptr<Session>& session) const;

private:
    struct Handlers;
    const std::unique_ptr<const Handlers> m_handlers;
};

}  // namespace Korrin::LocalServer

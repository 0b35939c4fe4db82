#pragma once
#include <memory>
#include <span>
#include <vector>

#include "Engine/Transport/Conversion.h"
#include "Engine/Transport/contracts/objects/World.h"

namespace Korrin::Engine::Core {
class GameState;
class Guild;
}  // namespace Korrin::Engine::Core

namespace Korrin::Transport::GuildExt {

Objects::Guild ToTransport(const Core::Guild& guild);
std::vector<Objects::Guild> GuildsToTransport(const Core::GameState& state);
std::vector<Objects::Guild> GuildsToTransport(std::span<const std::shared_ptr<Core::Guild>> guilds);

std::shared_ptr<Core::Guild> FromTransport(const Objects::Guild& contract);
std::vector<std::shared_ptr<Core::Guild>> GuildsFromTransport(const std::vector<Objects::Guild>& contracts);

}  // namespace Korrin::Transport::GuildExt

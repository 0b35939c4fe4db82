// Finds the guild that a new player joins.
#pragma once

namespace Korrin::Engine::Core {

class GameState;
class Guild;

namespace GuildAllocator {

// The guild with the smallest part of its places taken, the first of equals. Null when all are full. Raises
// InvalidOperation when a player has no guild.
const Guild* FindLeastFull(const GameState& gameState);

}  // namespace GuildAllocator

}  // namespace Korrin::Engine::Core

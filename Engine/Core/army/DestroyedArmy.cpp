/*
 * Passes the id and owner on and adds no state.
 */
#include "Engine/Core/army/DestroyedArmy.h"

namespace Korrin::Engine::Core {

DestroyedArmy::DestroyedArmy(const Guid& id, std::int64_t playerId) : EntityOf(id, playerId) {}

}  // namespace Korrin::Engine::Core

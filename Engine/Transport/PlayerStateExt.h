#pragma once
#include "Engine/Core/player/PlayerState.h"
#include "Engine/Transport/contracts/SharedMessages.h"

namespace Korrin::Transport::PlayerStateExt {

// What the login answers a player who was kicked. Raises ArgumentError for every other state.
Protobuf::Shared::SessionStatus ToSessionStatus(Engine::Core::PlayerState status);

}  // namespace Korrin::Transport::PlayerStateExt

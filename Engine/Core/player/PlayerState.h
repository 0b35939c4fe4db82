// The state of a player's account.
#pragma once
#include "Base/Enum.h"

namespace Korrin::Engine::Core {

KORRIN_ENUM(PlayerState, NEW, ACTIVE, KICKED_BY_AUTOMATION, KICKED_BY_PLAYER, KICKED_BY_ADMIN, BANNED)

namespace PlayerStateExt {

// Covers the three kicked states whoever caused them. A ban is not a kick, so a caller who means
// both has to ask IsBanned too.
constexpr bool IsKicked(PlayerState state) {
    return state == PlayerState::KICKED_BY_ADMIN || state == PlayerState::KICKED_BY_AUTOMATION ||
           state == PlayerState::KICKED_BY_PLAYER;
}
constexpr bool IsBanned(PlayerState state) { return state == PlayerState::BANNED; }

}  // namespace PlayerStateExt

}  // namespace Korrin::Engine::Core

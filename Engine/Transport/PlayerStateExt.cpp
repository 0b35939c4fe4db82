/*
 * Maps the three kicked player states onto session statuses, and refuses the others with an
 * ArgumentError.
 */
#include "Engine/Transport/PlayerStateExt.h"

#include "Base/Errors.h"
#include "Base/Text.h"

namespace Korrin::Transport {

Protobuf::Shared::SessionStatus PlayerStateExt::ToSessionStatus(Engine::Core::PlayerState status) {
    using Engine::Core::PlayerState;
    using Protobuf::Shared::SessionStatus;
    switch (status) {
        case PlayerState::KICKED_BY_AUTOMATION:
            return SessionStatus::KickedByAutomation;
        case PlayerState::KICKED_BY_PLAYER:
            return SessionStatus::KickedByPlayer;
        case PlayerState::KICKED_BY_ADMIN:
            return SessionStatus::KickedByAdmin;
        // States added to the enum later end up here too: they throw at run time, and the
        // compiler's usual switch warning stays silent.
        default:
            throw ArgumentError(FormatText("Don't know how to convert {0}", status), "status");
    }
}

}  // namespace Korrin::Transport

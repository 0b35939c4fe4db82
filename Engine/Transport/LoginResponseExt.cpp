#include "Engine/Transport/LoginResponseExt.h"

namespace Korrin::Transport {

bool LoginResponseExt::IsSuccessful(const Protobuf::Login::LoginResponse& response) {
    switch (response.status.value_or(Protobuf::Shared::SessionStatus::Success)) {
        case Protobuf::Shared::SessionStatus::Success:
        case Protobuf::Shared::SessionStatus::KickedByAdmin:
        case Protobuf::Shared::SessionStatus::KickedByAutomation:
        case Protobuf::Shared::SessionStatus::KickedByPlayer:
            return true;
        default:
            return false;
    }
}

}  // namespace Korrin::Transport

#pragma once
#include "Engine/Transport/contracts/LoginMessages.h"

namespace Korrin::Transport::LoginResponseExt {

// Whether the client goes on to the game server. It does so after having been kicked, too.
bool IsSuccessful(const Protobuf::Login::LoginResponse& response);

}  // namespace Korrin::Transport::LoginResponseExt

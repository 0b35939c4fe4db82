// Why the game can't go on, as the player reads it, and what he can do then. One table serves both ways in which a
// server says so: the answer to a login, and a push.
#pragma once
#include "Engine/Transport/contracts/SharedMessages.h"

namespace Korrin::Client::SessionEnd {

using Protobuf::Shared::SessionStatus;

// Nothing for Success, nor for AccountConflict, which has a screen of its own. After one of the Kicked the player may
// go on all the same.
void TellAtLogin(SessionStatus status);
void TellInGame(SessionStatus reason);  // nothing where he need not know
// Nothing goes on without a new login, and nobody has said why. A popup that demands one already stays.
void TellUnlessTold();

// After these two, what the server goes on telling is not heard any more.
void ServerUnderMaintenance();
void ServerUnreachable();

void ShowUpdateRequiredPopup();
void LoadFailed();
void UnknownError();

}  // namespace Korrin::Client::SessionEnd

// The opcodes of the game: what a connection between client and server has to know.
#pragma once
#include "ServerFramework/Base/OpcodeTable.h"

namespace Korrin::Transport {

// All messages of MessageTypes.h. Made once for the process.
const ServerFramework::OpcodeTable& GameProtocol();

}  // namespace Korrin::Transport

// The opcodes of the game: what a connection between client and server has to know.
#pragma once
#include <vector>

#include "ServerFramework/Base/OpcodeTable.h"

namespace Korrin::Transport {

// Every message with an opcode. The tables of the services and protocols name them, and nothing else does.
std::vector<const ServerFramework::MessageType*> GameMessages();

// By opcode. Made once for the process.
const ServerFramework::OpcodeTable& GameProtocol();

}  // namespace Korrin::Transport

// Every message with an opcode, in one list for each family. The opcode table of a connection is made from them.
#pragma once
#include <span>

#include "ServerFramework/Base/MessageType.h"

namespace Korrin::Transport {

using MessageTypes = std::span<const ServerFramework::MessageType* const>;

MessageTypes GameMessageTypes();
MessageTypes PushTypes();
MessageTypes HackMessageTypes();
MessageTypes ChatMessageTypes();
MessageTypes SystemMessageTypes();

}  // namespace Korrin::Transport

#include "Engine/Transport/contracts/GameProtocol.h"

#include "Engine/Transport/contracts/MessageTypes.h"

namespace Korrin::Transport {

const ServerFramework::OpcodeTable& GameProtocol() {
    static const ServerFramework::OpcodeTable protocol = [] {
        ServerFramework::OpcodeTable table;
        for (const MessageTypes types :
             {GameMessageTypes(), PushTypes(), HackMessageTypes(), ChatMessageTypes(), SystemMessageTypes()})
            table = ServerFramework::CreateProtocol(types, {}, std::move(table));
        return table;
    }();
    return protocol;
}

}  // namespace Korrin::Transport

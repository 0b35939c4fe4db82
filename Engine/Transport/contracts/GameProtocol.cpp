#include "Engine/Transport/contracts/GameProtocol.h"

#include "Engine/Transport/contracts/ChatService.h"
#include "Engine/Transport/contracts/GameService.h"
#include "Engine/Transport/contracts/HacksService.h"
#include "Engine/Transport/contracts/SysProtocol.h"
#include "Engine/Transport/contracts/TransportProtocol.h"

namespace Korrin::Transport {

std::vector<const ServerFramework::MessageType*> GameMessages() {
    // The SysProtocol has all that an AdminService takes and answers.
    const ServerFramework::Operations tables[]{GameOperations::operations, HacksOperations::operations,
                                               ChatOperations::operations, TransportProtocolMessages::messages,
                                               Sys::SysProtocolMessages::messages};
    std::vector<const ServerFramework::MessageType*> messages;
    for (const auto& operations : tables)
        for (const ServerFramework::Operation& operation : operations) {
            messages.push_back(operation.method.request);
            if (!operation.IsOneWay()) messages.push_back(operation.method.response);
        }
    return messages;
}

const ServerFramework::OpcodeTable& GameProtocol() {
    static const ServerFramework::OpcodeTable protocol = ServerFramework::CreateProtocol(GameMessages());
    return protocol;
}

}  // namespace Korrin::Transport

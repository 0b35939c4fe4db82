// What a client needs to reach its game server. The login's reply carries it.
#pragma once
#include <cstdint>
#include <string>

#include "ServerFramework/Base/MessageType.h"
#include "ServerFramework/ClientTransport/IPEndPoint.h"
#include "ServerFramework/ClientTransport/Sequence.h"

namespace Marlis::ClientTransport {

// Holds secrets: never log it.
struct ConnectParams {
    std::uint32_t SessionID = 0;
    std::string ClientSecret{};  // the key of what the client sends: 16 or 32 bytes
    std::string ServerSecret{};  // the key of what the server sends: 16 or 32 bytes
    ClientTransport::IPEndPoint IPEndPoint{};
    ServerFramework::AnyMessage HandshakeMessage{};  // sent first, if there is one
    ClientTransport::ProtocolVersion ProtocolVersion = ClientTransport::ProtocolVersion::V2;
};

}  // namespace Marlis::ClientTransport

// From an address to the login service, and from its reply to the game server.
#pragma once
#include <string>

#include "Engine/Transport/contracts/LoginMessages.h"
#include "ServerFramework/ClientTransport/ConnectParams.h"

namespace Korrin::Login::Client::LoginExt {

// Where the requests of an IdentityManager go: the end point of a ServerEnvironment without the "login" that ends its
// path.
std::string GetLoginBase(const std::string& endPoint);

// Raises ArgumentError when the reply names no server, or one that can't be reached.
Marlis::ClientTransport::ConnectParams GetConnectParams(const Protobuf::Login::LoginResponse& loginResponse);

}  // namespace Korrin::Login::Client::LoginExt

/*
 * Works on its arguments alone: one function cuts the text of an end point, the other checks a
 * reply before it fills in the connection parameters.
 */
#include "Login/LoginExt.h"

#include <limits>

#include "Base/Errors.h"

namespace Korrin::Login::Client {

std::string LoginExt::GetLoginBase(const std::string& endPoint) {
    constexpr std::string_view name = "login";
    const std::size_t scheme = endPoint.find("://");
    const std::size_t path = endPoint.find('/', scheme == std::string::npos ? 0 : scheme + 3);
    if (path == std::string::npos || !endPoint.ends_with("/login")) return endPoint;
    return endPoint.substr(0, endPoint.size() - name.size());
}

Marlis::ClientTransport::ConnectParams LoginExt::GetConnectParams(const Protobuf::Login::LoginResponse& loginResponse) {
    const auto& server = loginResponse.connection_params;
    if (!server) throw ArgumentError("The login reply has no connection parameters", "loginResponse");
    if (server->ip_addresses.empty()) throw OutOfRange("The login reply has no address", "loginResponse");
    // The check has to come before the cast below, which would turn 65536 into port 0.
    if (server->port < 0 || server->port > std::numeric_limits<std::uint16_t>::max())
        throw OutOfRange(FormatText("The login reply has the port {0}", server->port), "loginResponse");
    return {.SessionID = server->session_id,
            .ClientSecret = server->client_secret.value_or(""),
            .ServerSecret = server->server_secret.value_or(""),
            .IPEndPoint = {server->ip_addresses.front(), static_cast<std::uint16_t>(server->port)}};
}

}  // namespace Korrin::Login::Client

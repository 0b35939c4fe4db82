// What the login service and the game server have in common.
#pragma once
#include "Base/Enum.h"
#include "Engine/Transport/contracts/Contract.h"

namespace Korrin::Protobuf::Shared {
using Records::Extra;
using Records::Text;

// How a login ended, and why a running session has to end.
KORRIN_ENUM(SessionStatus, Success = 0,
            // The player was kicked before; this login has succeeded all the same.
            KickedByAutomation = 1, KickedByAdmin = 2, KickedByPlayer = 3, Banned = 10, Maintenance = 11,
            UpdateRequired = 12,
            SimultaneousLogin = 13,  // the account logged in on another device
            NoValidIdentifiers = 14, NoAccountFound = 15,
            AccountConflict = 16,  // the identifiers belong to different accounts
            ClientTooNew = 17, NoCapacity = 20, LoginPending = 21, OstrelFailure = 22, UnrecognizedResponse = 23,
            BenchmarkBoundary = 40, UnknownError = 50)

// The way to the game server, and the keys of the connection.
struct ConnectionParams {
    std::vector<std::string> ip_addresses{};  // 4 or 16 bytes each
    std::int32_t port{};                      // UDP
    Text client_secret{};                     // encrypts what the client sends
    Text server_secret{};                     // encrypts what the server sends
    std::uint32_t session_id{};
    Extra extra{};
};
KORRIN_RECORD(ConnectionParams);

struct InfraPingRequest {
    Extra extra{};
};
KORRIN_RECORD(InfraPingRequest);

struct InfraPingResponse {
    struct SubRequest {
        Text service{};
        std::int64_t nanos{};
        Extra extra{};
    };

    std::vector<SubRequest> sub_requests{};
    Extra extra{};
};
KORRIN_RECORD(InfraPingResponse);
KORRIN_RECORD(InfraPingResponse::SubRequest);

}  // namespace Korrin::Protobuf::Shared

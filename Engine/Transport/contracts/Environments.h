#pragma once
#include "Engine/Transport/contracts/Timestamp.h"

namespace ServerFramework::Environment {
using Korrin::Records::Extra;
using Korrin::Records::Text;

// One installation of the login service that a client can choose.
struct ServerEnvironment {
    Text name{};       // also names the stored identities that belong to it
    Text end_point{};  // a URL whose path ends in "/login"
    std::optional<Korrin::Protobuf::Timestamp> last_seen{};
    std::optional<bool> permanent{};  // it always exists
    std::optional<Korrin::Records::ZigZag> priority{};
    Extra extra{};
};
KORRIN_RECORD(ServerEnvironment);

struct ServerEnvironmentList {
    std::vector<ServerEnvironment> environments{};
    Extra extra{};
};
KORRIN_RECORD(ServerEnvironmentList);

}  // namespace ServerFramework::Environment

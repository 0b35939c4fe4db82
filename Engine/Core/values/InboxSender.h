// How the rules put a message into a player's inbox. The server supplies it.
#pragma once
#include <cstdint>
#include <functional>
#include <string>

namespace Korrin::Engine::Messaging {

struct Payload;

using SendInboxMessageDelegate =
    std::function<void(std::int64_t playerId, const std::string& richText, const Payload& payload)>;

}  // namespace Korrin::Engine::Messaging

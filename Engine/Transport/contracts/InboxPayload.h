#pragma once
#include "Engine/Transport/contracts/Contract.h"

namespace Korrin::Engine::Messaging {
using Records::Extra;
using Records::Text;

struct CombatReport {
    Extra extra{};
};
KORRIN_RECORD(CombatReport);

struct RewardNotification {
    Text reward_id{};
    Extra extra{};
};
KORRIN_RECORD(RewardNotification);

// What a message in the chat or the inbox is about.
struct Payload {
    std::variant<std::monostate, CombatReport, RewardNotification> payload{};
    Extra extra{};
};
KORRIN_RECORD(Payload);

}  // namespace Korrin::Engine::Messaging

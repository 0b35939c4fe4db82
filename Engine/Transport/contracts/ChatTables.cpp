#include "Base/records/RecordTable.h"
#include "Engine/Transport/contracts/ChatMessages.h"
#include "Engine/Transport/contracts/InboxPayload.h"
#include "Engine/Transport/contracts/Timestamp.h"
#include "Engine/Transport/contracts/Vectors.h"

namespace Korrin::Transport {

KORRIN_TABLE(TilloChannel, FIELD(1, type), FIELD(2, id))
KORRIN_TABLE(TilloUser, FIELD(1, type), FIELD(2, id), FIELD(3, display_name))
KORRIN_TABLE(MsgChatMessage, FIELD(1, author), FIELD(2, channel), FIELD(3, text), FIELD(4, timestamp),
             FIELD(5, payload))
KORRIN_TABLE(CmdSendChat, FIELD(1, channel), FIELD(2, text))

}  // namespace Korrin::Transport

namespace Korrin::Engine::Messaging {

KORRIN_TABLE(CombatReport)
KORRIN_TABLE(RewardNotification, FIELD(1, reward_id))
KORRIN_TABLE(Payload, ONE_OF(payload, 1, 2))

}  // namespace Korrin::Engine::Messaging

namespace Korrin::Protobuf {

KORRIN_TABLE(Timestamp, FIELD(1, seconds), FIELD(2, nanos))

}  // namespace Korrin::Protobuf

namespace Korrin::Types {

KORRIN_TABLE(Vector2, FIELD(1, x), FIELD(2, y))
KORRIN_TABLE(Vector3, FIELD(1, x), FIELD(2, y), FIELD(3, z))

}  // namespace Korrin::Types

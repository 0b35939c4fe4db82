// A service is a table of operations. Both of its sides work by that table: BaseClient, which asks, and BaseService,
// which answers.
#pragma once
#include <cstdint>
#include <optional>
#include <span>

#include "Base/Bytes.h"
#include "ServerFramework/Base/Connection.h"

namespace ServerFramework {

struct Operation {
    static constexpr int OneWay = -1;

    Method method;
    int requestOpcode;
    int replyOpcode;  // OneWay: success is answered without a message

    bool IsOneWay() const { return replyOpcode == OneWay; }
};

// The operations are constants of the program.
class Operations : public std::span<const Operation> {
public:
    using span::span;

    const Operation* WithRequest(std::uint16_t opcode) const;  // none when the opcode is no request
    const Operation* WithReply(std::uint16_t opcode) const;

    // As IDispatch promises.
    Method GetMethodForRequest(std::uint16_t opcode) const;
    Method GetMethodForResponse(std::uint16_t opcode) const;
};

// A message from a peer. None when the bytes are no such message, whatever is wrong with them.
std::optional<AnyMessage> TryDecode(const MessageType& type, Korrin::ByteView payload);

}  // namespace ServerFramework

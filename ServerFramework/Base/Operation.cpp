#include "ServerFramework/Base/Operation.h"

#include <algorithm>

namespace ServerFramework {

static const Operation* Find(const Operations& operations, std::uint16_t opcode, int Operation::*member) {
    const auto found = std::ranges::find(operations, opcode, member);
    return found == operations.end() ? nullptr : &*found;
}
static Method MethodOf(const Operation* operation) { return operation ? operation->method : Method(); }

const Operation* Operations::WithRequest(std::uint16_t opcode) const {
    return Find(*this, opcode, &Operation::requestOpcode);
}
const Operation* Operations::WithReply(std::uint16_t opcode) const {
    return Find(*this, opcode, &Operation::replyOpcode);
}
Method Operations::GetMethodForRequest(std::uint16_t opcode) const { return MethodOf(WithRequest(opcode)); }
Method Operations::GetMethodForResponse(std::uint16_t opcode) const { return MethodOf(WithReply(opcode)); }

std::optional<AnyMessage> TryDecode(const MessageType& type, Korrin::ByteView payload) {
    try {
        AnyMessage message;
        if (type.codec->Decode(message, payload) >= 0) return message;
    } catch (const std::exception&) {
    }
    return std::nullopt;
}

}  // namespace ServerFramework

// Which message travels under which opcode. A connection knows its messages by such a table alone.
#pragma once
#include <cstdint>
#include <span>
#include <string_view>
#include <unordered_map>

#include "ServerFramework/Base/MessageType.h"

namespace ServerFramework {

using OpcodeTable = std::unordered_map<std::uint16_t, const MessageType*>;

// Adds the messages whose namespace begins with `ns` to a table and gives it back. Types without an opcode travel only
// inside messages and are passed over. Raises InvalidOperation when two messages have the same opcode.
//
//     OpcodeTable table = CreateProtocol(rowsOf<CmdLoad, ReplyLoad>);
//     table = CreateProtocol(rowsOf<MsgReload>, {}, std::move(table));
OpcodeTable CreateProtocol(std::span<const MessageType* const> types, std::string_view ns = {},
                           OpcodeTable appendTo = {});

}  // namespace ServerFramework

/*
 * Builds the table that leads from an opcode to the row of its message type. CreateProtocol goes
 * through the given rows, adds those whose namespace fits to the table it was handed, and returns
 * the result, so that calls can be chained. A row without a matching member is logged and passed
 * over, but an opcode used twice raises.
 */
#include "ServerFramework/Base/OpcodeTable.h"

#include <algorithm>

#include "Base/Errors.h"
#include "Base/Log.h"
#include "Base/Text.h"

namespace ServerFramework {

OpcodeTable CreateProtocol(std::span<const MessageType* const> types, std::string_view ns, OpcodeTable appendTo) {
    for (const MessageType* type : types) {
        // The namespace is compared as a prefix, so nested ones are included. Types without an
        // opcode travel only inside others and are passed over silently.
        if (!type->ns.starts_with(ns) || type->opcodeMembers.empty()) continue;
        const auto isOpcode = [](const OpcodeMember& member) {
            return Korrin::EqualsIgnoreCase(member.name, "OPCODE");
        };
        const auto member = std::ranges::find_if(type->opcodeMembers, isOpcode);
        if (member == type->opcodeMembers.end()) {
            Korrin::Log(Korrin::LogLevel::Error, "Opcode enum of message \"{name}\" doesn't have OPCODE member",
                        type->FullName());
            continue;
        }
        const auto opcode = static_cast<std::uint16_t>(member->value);
        // emplace doesn't overwrite: on a clash `entry` is the row already there, which lets the
        // error name both types.
        if (const auto [entry, added] = appendTo.emplace(opcode, type); !added)
            throw Korrin::InvalidOperation(Korrin::FormatText("Duplicate opcode: {0} is used by both {1} and {2}",
                                                              opcode, type->FullName(), entry->second->FullName()));
    }
    return appendTo;
}

}  // namespace ServerFramework

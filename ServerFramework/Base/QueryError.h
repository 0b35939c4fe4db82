// An error as plain data: a tree of types and texts in MiniBuf's form, for whoever wants to show or store the errors of
// another program.
#pragma once
#include <cstdint>
#include <exception>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "ServerFramework/Base/MiniBuf.h"

namespace ServerFramework {

struct StackTraceEntry {
    struct Position {
        std::uint16_t line = 0, column = 0;
        bool operator==(const Position&) const = default;
    };
    std::optional<std::string> file{};
    Position from{}, to{};

    bool operator==(const StackTraceEntry&) const = default;
};

struct QueryError {
    std::optional<std::string> type{};
    std::optional<std::string> message{};
    std::optional<std::vector<StackTraceEntry>> stackTrace{};
    std::optional<std::vector<QueryError>> innerErrors{};

    // With the errors nested in it.
    static QueryError FromException(const std::exception_ptr& error);
    // An entry for each line, which is all that is known of it.
    static std::vector<StackTraceEntry> ParseStackTrace(std::string_view text);

    bool operator==(const QueryError&) const = default;
};

struct StackTraceEntryCodec {
    static bool Write(std::string& out, const StackTraceEntry& entry);
    static bool Read(const MiniBuf::Payload& payload, StackTraceEntry& entry);
};
struct QueryErrorCodec {
    static bool Write(std::string& out, const QueryError& error);
    static bool Read(const MiniBuf::Payload& payload, QueryError& error);
};

}  // namespace ServerFramework

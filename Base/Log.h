// The log of the whole system. Never give it a token, a key, a secret or a password.
//
//     Log(LogLevel::Warning, 12, "Message {type} has no listener", name);
//
// The braces of a pattern are filled in order, whatever they name. Any thread may log.
#pragma once
#include <array>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "Base/Text.h"

namespace Korrin {

enum class LogLevel { Trace, Debug, Information, Warning, Error, Critical };

struct LogRecord {
    LogLevel level;
    int event;                 // 0 = none
    std::string_view pattern;  // as written by the caller
    std::string_view text;     // with its braces filled
};

void LogWith(LogLevel level, int event, std::string_view pattern, std::span<const TextArgument> arguments) noexcept;

template <class... Args>
void Log(LogLevel level, int event, std::string_view pattern, const Args&... args) noexcept {
    const std::array<TextArgument, sizeof...(Args)> arguments{TextArgument(args)...};
    LogWith(level, event, pattern, arguments);
}
template <class... Args>
void Log(LogLevel level, std::string_view pattern, const Args&... args) noexcept {
    Log(level, 0, pattern, args...);
}

// Hears each record until the returned hook goes. It is called on the logging thread, one record at a time; what it
// logs itself reaches only the standard error stream. It takes no lock under which another thread may log. Once the
// hook has gone, the sink is not called any more. Hooks go before the thread that owns their data ends.
using LogHook = std::shared_ptr<void>;
[[nodiscard]] LogHook HookLog(std::function<void(const LogRecord&)> sink);

// What is written to the standard error stream: this level and above. Warning at the start.
void SetLogLevel(LogLevel least);

}  // namespace Korrin

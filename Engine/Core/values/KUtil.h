// Assumptions of the code itself. What comes from a file or a peer is never one of them: that is a CoreError.
#pragma once
#include <cstdint>
#include <functional>
#include <source_location>
#include <string>
#include <string_view>

namespace Korrin::Engine::Core::KUtil {

// Stands where no ascension is meant.
inline constexpr std::int64_t FakeAscensionId = 0;

// Told why, right before a violated assumption ends the process. Empty at the start.
extern std::function<void(const std::string& text)> TerminateHandler;

// Ends the process when the condition does not hold, without unwinding. `line` and `file` are what the text names.
void Assert(bool condition, std::string_view reason, int line, std::string_view file);
inline void Assert(bool condition, std::string_view reason,
                   const std::source_location& place = std::source_location::current()) {
    if (!condition) Assert(false, reason, static_cast<int>(place.line()), place.file_name());
}

// Checked in every build all the same.
inline void DebugOnlyAssert(bool condition, std::string_view reason, int line, std::string_view file) {
    Assert(condition, reason, line, file);
}

// For an assumption that the operation can do without: a violated one is logged, and the operation goes on.
void DebugCheck(bool condition, std::string_view reason);

}  // namespace Korrin::Engine::Core::KUtil

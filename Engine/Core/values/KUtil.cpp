#include "Engine/Core/values/KUtil.h"

#include <cstdlib>

#include "Base/Log.h"
#include "Base/Text.h"

namespace Korrin::Engine::Core::KUtil {

std::function<void(const std::string&)> TerminateHandler;

void Assert(bool condition, std::string_view reason, int line, std::string_view file) {
    if (condition) return;
    const std::string text =
        FormatText("{0} ({1}, 0): Assertion failed. Violated assumption: \"{2}\"", file, line, reason);
    if (TerminateHandler) TerminateHandler(text);
    Log(LogLevel::Critical, "{text}", text);
    std::abort();
}

void DebugCheck(bool condition, std::string_view reason) {
    if (!condition) Log(LogLevel::Warning, "Violated assumption: {reason}", reason);
}

}  // namespace Korrin::Engine::Core::KUtil

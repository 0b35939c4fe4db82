#include "Base/Errors.h"

#include "Base/EscapedError.h"

namespace Korrin {

namespace {
constexpr std::string_view EscapedPattern = "{where}: {error}";
}

std::string DescribeError(const std::exception_ptr& error) {
    if (!error) return "no error";
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& known) {
        return known.what();
    } catch (...) {
        return "an exception of an unknown type";
    }
}

void LogEscaped(std::string_view where, const std::exception_ptr& error) noexcept {
    Log(LogLevel::Error, EscapedPattern, where, DescribeError(error));
}
bool IsEscapedError(const LogRecord& record) { return record.pattern == EscapedPattern; }

}  // namespace Korrin

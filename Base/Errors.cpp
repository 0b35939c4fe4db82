#include "Base/Errors.h"

#include "Base/Log.h"

namespace Korrin {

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
    Log(LogLevel::Error, "{where}: {error}", where, DescribeError(error));
}

}  // namespace Korrin

#include "ServerFramework/ClientTransport/TransportLog.h"

#include <atomic>

#include "Base/Errors.h"
#include "ServerFramework/Base/Exceptions.h"

namespace Marlis::ClientTransport {

std::string ToHexString(Korrin::ByteView bytes) {
    static constexpr std::string_view hexchars = "0123456789abcdef";
    std::string text;
    for (const std::uint8_t byte : bytes) (text += hexchars[byte >> 4]) += hexchars[byte & 15];
    return text;
}

namespace Log {

static constexpr int silence = static_cast<int>(Korrin::LogLevel::Critical) + 1;
static std::atomic<int> leastLevel = static_cast<int>(Korrin::LogLevel::Information);

void SetLogLevel(std::optional<Korrin::LogLevel> least) { leastLevel = least ? static_cast<int>(*least) : silence; }
bool IsWritten(Korrin::LogLevel level) { return static_cast<int>(level) >= leastLevel; }

void WriteException(std::string_view context, const std::exception_ptr& exception) {
    Error("{0}: {1}: {2}", context, ServerFramework::ShortTypeName(exception), Korrin::DescribeError(exception));
}

}  // namespace Log

}  // namespace Marlis::ClientTransport

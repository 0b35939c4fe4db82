#include "ServerFramework/ClientTransport/TransportLog.h"

#include <atomic>

#include "Base/Errors.h"
#include "ServerFramework/Base/Exceptions.h"

namespace Marlis::ClientTransport {

using ServerFramework::AnyMessage;

static thread_local QuietTime* t_quiet = nullptr;  // the outermost of this thread

QuietTime::QuietTime() {
    if (!t_quiet) t_quiet = this;
}
QuietTime::~QuietTime() {
    if (t_quiet != this) return;
    t_quiet = nullptr;
    for (const auto& telling : m_kept) Korrin::Guarded("What a connection tells", telling);
}

void ClientUtil::LogMessage(PacketEvent event, std::uint32_t fullSequence, std::uint16_t code, Semantic channel,
                            const AnyMessage& message, std::size_t size) {
    if (MessageTransmit.Empty()) return;
    MessageLogItem item{event, fullSequence, code, channel, message, size};
    if (!t_quiet) return MessageTransmit.Raise(item);
    item.Message = KeepForLog(message);
    t_quiet->Keep([item = std::move(item)] { MessageTransmit.Raise(item); });
}

AnyMessage ClientUtil::KeepForLog(const AnyMessage& message) {
    if (MessageTransmit.Empty() || !message.object) return {message.type};
    struct Copy {
        std::vector<std::uint8_t> bytes;
        AnyMessage message{};
    };
    const ServerFramework::IMessageCodec& codec = *message.type->codec;
    const auto copy = std::make_shared<Copy>();
    copy->bytes.resize(static_cast<std::size_t>(codec.Size(message)));
    codec.Encode(message, copy->bytes);
    codec.Decode(copy->message, copy->bytes);
    return {message.type, std::shared_ptr<void>(copy, copy->message.object.get())};
}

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

void Write(Korrin::LogLevel level, std::string_view pattern, std::span<const Korrin::TextArgument> arguments) {
    if (!t_quiet) return Korrin::LogWith(level, 0, pattern, arguments);
    std::vector<std::string> texts(arguments.size());
    for (std::size_t i = 0; i != texts.size(); ++i) arguments[i].AppendTo(texts[i]);
    t_quiet->Keep([level, pattern = std::string(pattern), texts = std::move(texts)] {
        const std::vector<Korrin::TextArgument> again(texts.begin(), texts.end());
        Korrin::LogWith(level, 0, pattern, again);
    });
}

void WriteException(std::string_view context, const std::exception_ptr& exception) {
    Error("{0}: {1}: {2}", context, ServerFramework::ShortTypeName(exception), Korrin::DescribeError(exception));
}

}  // namespace Log

}  // namespace Marlis::ClientTransport

// What the transport tells: lines in the log, and a trace of every message.
#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <exception>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "Base/Bytes.h"
#include "Base/Log.h"
#include "ServerFramework/Base/MessageType.h"
#include "ServerFramework/Base/SharedEvent.h"
#include "ServerFramework/ClientTransport/Sequence.h"

namespace Marlis::ClientTransport {

// The transport's part of the log: Korrin::Log behind a level of its own. Any thread.
namespace Log {

// What is written from now on, in the whole process: this level and above. None silences the transport.
void SetLogLevel(std::optional<Korrin::LogLevel> least);
bool IsWritten(Korrin::LogLevel level);

void Write(Korrin::LogLevel level, std::string_view pattern, std::span<const Korrin::TextArgument> arguments);

template <class... Args>
void Write(Korrin::LogLevel level, std::string_view pattern, const Args&... args) {
    if (!IsWritten(level)) return;
    const std::array<Korrin::TextArgument, sizeof...(Args)> arguments{Korrin::TextArgument(args)...};
    Write(level, pattern, std::span<const Korrin::TextArgument>(arguments));
}
template <class... Args>
void Info(std::string_view pattern, const Args&... args) {
    Write(Korrin::LogLevel::Information, pattern, args...);
}
template <class... Args>
void Warning(std::string_view pattern, const Args&... args) {
    Write(Korrin::LogLevel::Warning, pattern, args...);
}
template <class... Args>
void Error(std::string_view pattern, const Args&... args) {
    Write(Korrin::LogLevel::Error, pattern, args...);
}
// "NetworkThread: IoError: the text". `context` says where it was caught.
void WriteException(std::string_view context, const std::exception_ptr& exception);

}  // namespace Log

// "00ab" for the bytes 0x00 and 0xAB: packets as people compare them.
std::string ToHexString(Korrin::ByteView bytes);

enum class PacketEvent { Send = 0, Recv = 1 };

struct MessageLogItem {
    PacketEvent Event{};
    std::uint32_t FullSequence = 0;
    std::uint16_t Code = 0;  // the opcode
    Semantic Channel = Semantic::FirstReliable;
    // Only its type when it could not be read, or had to wait from before anybody listened.
    ServerFramework::AnyMessage Message{};
    std::size_t Size = 0;  // the packet's when it is sent, the payload's when it is received
};

namespace ClientUtil {

// Raised for every message that any connection sends or receives, on the thread that does so.
inline ServerFramework::SharedEvent<const MessageLogItem&> MessageTransmit;

void LogMessage(PacketEvent event, std::uint32_t fullSequence, std::uint16_t code, Semantic channel,
                const ServerFramework::AnyMessage& message, std::size_t size);
// For whoever can't log a message at once: a copy that borrows nothing. Only its type while nobody listens.
ServerFramework::AnyMessage KeepForLog(const ServerFramework::AnyMessage& message);

}  // namespace ClientUtil

// While one exists, all that its thread has to tell here waits. Whoever holds the lock of a connection makes one first,
// for those who hear of it may ask the connection something.
class QuietTime {
public:
    QuietTime();
    ~QuietTime();
    QuietTime(const QuietTime&) = delete;
    QuietTime& operator=(const QuietTime&) = delete;

    void Keep(std::function<void()> telling) { m_kept.push_back(std::move(telling)); }

private:
    std::vector<std::function<void()>> m_kept;
};

}  // namespace Marlis::ClientTransport

/*
 * Implements the Protocol Buffers codec for messages whose type is known only by the address of
 * their row. ProtobufCodec hands the untyped object and its two function pointers to the record
 * functions as an Untyped, and these call back through WriteRecord and ReadRecord. Encode and Size
 * first pass Require, which raises on a wrong or absent message; Decode accepts any result.
 */
#include "ServerFramework/Base/MessageType.h"

#include "Base/Errors.h"
#include "Base/records/Codec.h"

namespace ServerFramework {

using Korrin::ByteView;
using Korrin::Records::Reader;
using Korrin::Records::Writer;

std::string MessageType::FullName() const {
    std::string text(ns);
    if (!text.empty()) text += '.';
    return text.append(name);
}

void Require(const MessageType& type, const AnyMessage& message) {
    // Types are equal only when their rows have the same address; a second row with the same names
    // would be refused.
    if (message.type != &type || !message.object)
        throw Korrin::ArgumentError("the codec of " + type.FullName() + " was given " +
                                        (message.type && message.object ? message.type->FullName() : "no message"),
                                    "message");
}

namespace {

// A message without its type, as a record of its own: Codec.h then writes and reads it like any other.
struct Untyped {
    void* message;
    void (*write)(Writer&, const void*);
    void (*read)(Reader&, void*);
};
void WriteRecord(Writer& writer, const Untyped& record) { record.write(writer, record.message); }
void ReadRecord(Reader& reader, Untyped& record) { record.read(reader, record.message); }

}  // namespace

std::int64_t ProtobufCodec::Encode(const AnyMessage& message, std::span<std::uint8_t> window) const {
    Require(*m_type(), message);
    return Korrin::Records::Encode(Untyped{message.object.get(), m_write, m_read}, window);
}

std::int64_t ProtobufCodec::Decode(AnyMessage& result, ByteView bytes) const {
    const bool fill = result.type == m_type() && result.object;
    // The copy shares its object with `result`, so a message of this type is filled in place.
    // Otherwise a new object is read, and `result` gets it only when the length is not negative.
    const AnyMessage message = fill ? result : AnyMessage{m_type(), m_make()};
    Untyped record{message.object.get(), m_write, m_read};
    const std::int64_t length = Korrin::Records::Decode(record, bytes);
    if (length >= 0) result = message;
    return length;
}

std::int64_t ProtobufCodec::Size(const AnyMessage& message) const {
    Require(*m_type(), message);
    // The size is found by writing the message in full, so asking for it costs about as much as
    // encoding.
    Writer writer;
    m_write(writer, message.object.get());
    return static_cast<std::int64_t>(writer.Size());
}

}  // namespace ServerFramework

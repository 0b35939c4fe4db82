// What a message is at run time, and how it becomes bytes.
//
// Messages are plain structs without a base class. Code that holds or routes messages of any type (the opcode table,
// the listeners, the log) knows a type by the address of its row, and there is one row for each type:
//
//     TypeOf<CmdLoad>()->FullName()                             "Korrin.Transport.CmdLoad"
//     TypeOf<CmdLoad>()->codec                                  writes and reads it
//     const auto any = AnyMessage::Of(CmdLoad{.player_id = 7});
//     any.As<CmdLoad>()->player_id                              7
//     any.As<CmdSendArmy>()                                     none
//
// Rows are constants: they are there before main() begins, and any thread may read them.
#pragma once
#include <algorithm>
#include <array>
#include <concepts>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>

#include "Base/Bytes.h"
#include "Base/records/Record.h"

namespace ServerFramework {

class IMessageCodec;

// What travels under an opcode of its own.
template <class M>
concept Message = requires {
    { M::Opcode } -> std::convertible_to<std::uint16_t>;
};

struct OpcodeMember {
    std::string_view name;
    std::int32_t value;
};

struct MessageType {
    std::string_view ns;                          // "Korrin.Transport"
    std::string_view name;                        // "CmdLoad"
    std::span<const OpcodeMember> opcodeMembers;  // "Opcode"; none for what travels only inside messages
    const IMessageCodec* codec;

    std::string FullName() const;
};

template <class M>
const MessageType* TypeOf();

// A message of any type. Without an object it stands for one that could not be decoded.
struct AnyMessage {
    const MessageType* type = nullptr;
    std::shared_ptr<void> object{};

    template <class M>
    static AnyMessage Of(M message) {
        return {TypeOf<M>(), std::make_shared<M>(std::move(message))};
    }
    // Refers to the caller's message, which has to outlive it. Allocates nothing.
    template <class M>
    static AnyMessage Borrowed(const M& message) {
        return {TypeOf<M>(), std::shared_ptr<void>(std::shared_ptr<void>(), const_cast<M*>(&message))};
    }

    // None when the message is of another type or absent.
    template <class M>
    const M* As() const {
        return type == TypeOf<M>() ? static_cast<const M*>(object.get()) : nullptr;
    }
};

// Turns the messages of one type into bytes and back. Codecs are constants without state: any thread may use them, and
// nobody owns one. To encode a message of another type, or none, is an ArgumentError.
class IMessageCodec {
public:
    // Writes the message to the start of the window. Gives the number of bytes, or -1 when the message does not fit;
    // what the window then holds means nothing.
    virtual std::int64_t Encode(const AnyMessage& message, std::span<std::uint8_t> window) const = 0;
    // Gives the number of bytes consumed, or -1 when they end before the message does. Bytes that are no such message
    // for another reason are raised. A result that holds a message of this type already is filled further: fields that
    // the bytes lack keep their values, and lists grow. Any other result is replaced, but only by a whole message.
    virtual std::int64_t Decode(AnyMessage& result, Korrin::ByteView bytes) const = 0;
    // The number of bytes that Encode needs.
    virtual std::int64_t Size(const AnyMessage& message) const = 0;

protected:
    ~IMessageCodec() = default;
};

// For codecs: the message, or the ArgumentError when it is of another type or absent.
void Require(const MessageType& type, const AnyMessage& message);
template <class M>
const M& Require(const AnyMessage& message) {
    Require(*TypeOf<M>(), message);
    return *static_cast<const M*>(message.object.get());
}

// The Protocol Buffers form. All messages have it but a few of the transport's own.
class ProtobufCodec final : public IMessageCodec {
public:
    template <class M>
    static constexpr ProtobufCodec For() {
        ProtobufCodec codec;
        codec.m_type = &TypeOf<M>;
        codec.m_make = []() -> std::shared_ptr<void> { return std::make_shared<M>(); };
        codec.m_write = [](Korrin::Records::Writer& to, const void* m) { WriteRecord(to, *static_cast<const M*>(m)); };
        codec.m_read = [](Korrin::Records::Reader& from, void* m) { ReadRecord(from, *static_cast<M*>(m)); };
        return codec;
    }

    std::int64_t Encode(const AnyMessage& message, std::span<std::uint8_t> window) const override;
    std::int64_t Decode(AnyMessage& result, Korrin::ByteView bytes) const override;
    std::int64_t Size(const AnyMessage& message) const override;

private:
    constexpr ProtobufCodec() = default;

    const MessageType* (*m_type)() = nullptr;
    std::shared_ptr<void> (*m_make)() = nullptr;
    void (*m_write)(Korrin::Records::Writer&, const void* message) = nullptr;
    void (*m_read)(Korrin::Records::Reader&, void* message) = nullptr;
};

// ---- rows ----

// A type with a codec of its own names it: `using Codec = EmptyCodec<SessionEnded>;`.
template <class M>
inline constexpr auto codecOf = ProtobufCodec::For<M>();
template <class M>
requires requires { typename M::Codec; }
inline constexpr typename M::Codec codecOf<M>{};

template <class M>
inline constexpr std::array<OpcodeMember, 0> opcodeMembersOf{};
template <Message M>
inline constexpr std::array<OpcodeMember, 1> opcodeMembersOf<M>{{{"Opcode", M::Opcode}}};

// A row under the given names. Whoever wants the one row that stands for a type asks TypeOf.
template <class M>
constexpr MessageType Describe(std::string_view ns, std::string_view name) {
    return {ns, name, opcodeMembersOf<M>, &codecOf<M>};
}

// "Korrin.Transport.CmdLoad". The compiler knows the name, so no list repeats it.
template <class M>
struct TypeName {
    static constexpr std::string_view Spelled() {
        std::string_view text = __PRETTY_FUNCTION__;  // "... [with M = Korrin::Transport::CmdLoad; ...]"
        text.remove_prefix(text.find("M = ") + 4);
        return text.substr(0, text.find_first_of(";]"));
    }
    static constexpr auto Dotted() {
        std::array<char, Spelled().size() - std::ranges::count(Spelled(), ':') / 2> dotted{};
        auto next = dotted.begin();
        for (std::size_t i = 0; i < Spelled().size(); ++i)
            if (Spelled()[i] != ':')
                *next++ = Spelled()[i];
            else if (Spelled()[i + 1] == ':')
                *next++ = '.';
        return dotted;
    }
    static constexpr auto text = Dotted();
    static constexpr std::string_view full{text.data(), text.size()};
    static constexpr std::size_t point = full.rfind('.');
    static constexpr std::string_view ns = full.substr(0, point == full.npos ? 0 : point);
    static constexpr std::string_view name = full.substr(point + 1);
};

template <class M>
inline constexpr MessageType rowOf = Describe<M>(TypeName<M>::ns, TypeName<M>::name);

template <class M>
const MessageType* TypeOf() {
    return &rowOf<M>;
}

// The rows of a family of messages, in the order given.
template <class... M>
inline constexpr std::array<const MessageType*, sizeof...(M)> rowsOf{&rowOf<M>...};

}  // namespace ServerFramework

// Channels, and the word that names a packet within its channel. PROTOCOL.md shows where it stands in a packet.
#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "Base/Errors.h"
#include "Base/Text.h"

namespace Marlis::ClientTransport {

enum class Reliability { Reliable = 0, Unreliable = 1 };
enum class ProtocolVersion { V1 = 1, V2 = 2 };       // only V2 is spoken
enum class ProtocolMode { Server = 0, Client = 1 };  // which end of the connection one is

// Belongs to one question and its answer. Replies carry the id of their command, pushes carry none.
using QueryId = std::optional<std::uint32_t>;

// The number of a channel. What channels 0 to 3 carry arrives once and in order; 4 to 7 promise nothing.
struct Semantic {
    static constexpr std::uint32_t Count = 8;
    static const Semantic FirstReliable;
    static const Semantic FirstUnreliable;

    constexpr explicit Semantic(std::uint32_t id) : ID(id) {
        if (id >= Count)
            throw Korrin::ArgumentError(Korrin::FormatText(
                "Tried to create channel-id {0} but only a maximum of {1} channels are supported", id, Count));
    }
    constexpr ClientTransport::Reliability Reliability() const {
        return ID > 3 ? ClientTransport::Reliability::Unreliable : ClientTransport::Reliability::Reliable;
    }
    constexpr bool IsReliable() const { return ID <= 3; }
    constexpr bool operator==(const Semantic&) const = default;
    friend std::string ToText(Semantic channel) { return "CH" + Korrin::NumberToText(channel.ID); }

    std::uint32_t ID;
};
inline constexpr Semantic Semantic::FirstReliable{0};
inline constexpr Semantic Semantic::FirstUnreliable{4};

// The sequence word, as it travels.
struct Sequence {
    static constexpr std::uint32_t SEQ_MASK = 0xFFFFF, SEQ_SHIFT = 0;
    static constexpr std::uint32_t Q_MASK = 1, Q_SHIFT = 20;
    static constexpr std::uint32_t SEM_MASK = 7, SEM_SHIFT = 21;
    static constexpr std::uint32_t ACK_MASK = 255, ACK_SHIFT = 24;

    std::uint32_t WireData = 0;

    // Reliable channels: the low bits of the message's number. Unreliable ones: those of the frame when it was sent.
    constexpr std::uint32_t Number() const { return Get(SEQ_MASK, SEQ_SHIFT); }
    constexpr void SetNumber(std::uint32_t value) { Set(SEQ_MASK, SEQ_SHIFT, value); }
    // A query id follows the opcode.
    constexpr bool HasQueryId() const { return Get(Q_MASK, Q_SHIFT) != 0; }
    constexpr void SetHasQueryId(bool value) { Set(Q_MASK, Q_SHIFT, value); }
    constexpr Semantic Id() const { return Semantic(Get(SEM_MASK, SEM_SHIFT)); }
    constexpr void SetId(Semantic value) { Set(SEM_MASK, SEM_SHIFT, value.ID); }
    // Tells the transmissions of one number apart. 0 on unreliable channels.
    constexpr std::uint32_t AckCounter() const { return Get(ACK_MASK, ACK_SHIFT); }
    constexpr void SetAckCounter(std::uint32_t value) { Set(ACK_MASK, ACK_SHIFT, value); }

private:
    constexpr std::uint32_t Get(std::uint32_t mask, std::uint32_t shift) const { return WireData >> shift & mask; }
    constexpr void Set(std::uint32_t mask, std::uint32_t shift, std::uint32_t value) {
        WireData = (WireData & ~(mask << shift)) | (value & mask) << shift;
    }
};

// How far one direction of a channel has come. What the fields mean in each of the four uses stands in Channel.h.
struct State {
    std::uint32_t LowSequence = 0;  // the low 20 bits of a message's number or of a frame
    std::uint32_t Epoch = 0;        // how often they have wrapped
    std::uint32_t AckCounter = 0;
    std::uint32_t Window = 0;

    static constexpr State At(std::uint32_t fullSequence) {
        return {fullSequence & Sequence::SEQ_MASK, fullSequence >> Sequence::Q_SHIFT};
    }
    constexpr std::uint32_t FullSequence() const { return LowSequence | Epoch << Sequence::Q_SHIFT; }
};

inline constexpr std::uint32_t MAX_SEQUENCE_JUMP = 16384;

// A packet carries only 20 bits of its number. They are taken to lie within MAX_SEQUENCE_JUMP of the state, across a
// wrap if need be. None when they don't.
std::optional<std::uint32_t> GetEpoch(const State& state, std::uint32_t number);

}  // namespace Marlis::ClientTransport

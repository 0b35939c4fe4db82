// Whatever comes in, nothing breaks. These run for a moment. To search for longer, give a number of seconds:
//
//     FUZZ_SECONDS=60 ClientTransportTests --gtest_filter=Fuzz.*
//
// Each prints its random seed. FUZZ_SEED=... before the command takes the same way again.
#include <cstdlib>
#include <iostream>
#include <random>

#include "Base/Text.h"
#include "ServerFramework/Base/Pack.h"
#include "ServerFramework/ClientTransport/BLPConnection.h"
#include "ServerFramework/ClientTransport/ControlMessages.h"
#include "ServerFramework/ClientTransport/TestEnds.h"
#include "ServerFramework/ClientTransport/TestServer.h"
#include "ServerFramework/ClientTransport/TransportLog.h"

namespace Marlis::ClientTransport {

using namespace std::chrono_literals;
namespace Pack = ServerFramework::Pack;
using ServerFramework::AnyMessage;

namespace {

// Looks at the real clock between two calls of work only, so a long call runs past the end. The
// clocks that the tests step by hand have no influence on it.
template <class Work>
void ForAWhile(Work work) {
    const char* seconds = std::getenv("FUZZ_SECONDS");
    // A text that std::atoi can't read counts as 0 seconds, and then work may not run at all.
    const auto end = std::chrono::steady_clock::now() + (seconds ? std::chrono::seconds(std::atoi(seconds)) : 300ms);
    Log::SetLogLevel(std::nullopt);
    while (std::chrono::steady_clock::now() < end) work();
    Log::SetLogLevel(Korrin::LogLevel::Information);
}

std::uint32_t Seed() {
    const char* given = std::getenv("FUZZ_SEED");
    const std::uint32_t seed = given ? Korrin::ParseNumber<std::uint32_t>(given).value() : std::random_device()();
    std::cout << "FUZZ_SEED=" << seed << std::endl;  // at once: what follows may end the program
    return seed;
}

// Creating one prints its seed. All choices draw from this one generator, so a draw that is added,
// removed or moved changes what a known seed leads to.
struct Mutator {
    // From 0 to count - 1. A count of 0 would divide by zero.
    std::uint32_t Below(std::size_t count) { return static_cast<std::uint32_t>(random() % count); }
    std::string Bytes(std::size_t count) {
        std::string bytes(count, '\0');
        for (char& byte : bytes) byte = static_cast<char>(random());
        return bytes;
    }
    // Mostly the same, so that it gets past the first checks.
    std::string Changed(std::string bytes) {
        for (auto changes = Below(4); changes > 0; --changes) {
            // May be the position after the last byte, so that bytes can also be appended. The
            // cases that overwrite a byte have to check for it.
            const std::size_t at = Below(bytes.size() + 1);
            switch (Below(5)) {
                case 0:
                    bytes.resize(at);
                    break;
                case 1:
                    bytes.insert(at, Bytes(Below(8)));
                    break;
                case 2:
                    // Values at the edges of a byte. 0x80 is the top bit alone, which in the
                    // length words of chunks and bundles announces another field.
                    if (at < bytes.size()) bytes[at] = "\x00\x01\x7f\x80\xff"[Below(5)];
                    break;
                case 3:
                    // Repeats up to 399 bytes from the start, which pushes the rest out of place
                    // and can make the payload too long for a packet.
                    bytes.insert(at, bytes.substr(0, Below(400)));
                    break;
                default:
                    // The shift binds tighter than the exclusive or, so exactly one bit flips:
                    // with 1 << 3, 0x41 becomes 0x49.
                    if (at < bytes.size()) bytes[at] = static_cast<char>(bytes[at] ^ 1 << Below(8));
            }
        }
        return bytes;
    }

    std::mt19937 random{Seed()};
};

std::string Encoded(const AnyMessage& message) {
    std::string bytes(static_cast<std::size_t>(message.type->codec->Size(message)), '\0');
    message.type->codec->Encode(message, std::span(reinterpret_cast<std::uint8_t*>(bytes.data()), bytes.size()));
    return bytes;
}

// What a server could send, to be changed.
const std::vector<AnyMessage>& Seeds() {
    // Static, like the list itself, because the messages only borrow these bytes.
    static const std::string chunk(900, 'c');
    static const std::string inner = Encoded(AnyMessage::Of(LargePacketMessage{0, 7, "inner"}));
    // The two chunks fit together: the first announces 900 more bytes, and the second brings them
    // with nothing remaining. The bundle holds a chunk and a further bundle, so that the
    // transport's own messages also turn up nested.
    static const std::vector<AnyMessage> seeds{
        AnyMessage::Of(Answer{7, "text"}),
        AnyMessage::Of(TimeSyncMessage{50'000}),
        AnyMessage::Of(TimeSyncMessage{50'000, 60'000}),
        AnyMessage::Of(LargePacketMessage{900, 7, chunk}),
        AnyMessage::Of(LargePacketMessage{0, {}, chunk}),
        AnyMessage::Of(MessageBundleMessage{{{7, 5, "a"}, {0xFF03, {}, inner}, {0xFF04, {}, {}}}}),
        AnyMessage::Of(TransferMessage{1'000'000}),
        AnyMessage::Of(SessionEndedMessage{1, "reason"}),
        AnyMessage::Of(QueryAbortedMessage{std::make_exception_ptr(Korrin::Failure("no units"))}),
        AnyMessage::Of(NoServiceMessage{7}),
    };
    return seeds;
}

std::uint16_t OpcodeOf(const AnyMessage& message) {
    return static_cast<std::uint16_t>(message.type->opcodeMembers[0].value);
}

// Writes its packets byte by byte: mostly the next one of a channel, with anything in its fields.
struct UnrulyServer {
    void Send(const AnyMessage& message) {
        const Semantic channel(mutator.Below(8));
        std::uint32_t& newest = numbers[channel.ID];
        Sequence word;
        // Three times in four the next number. Otherwise mostly one from the newest again to 39
        // ahead, and once in sixteen anything. The last two leave newest alone, so the regular
        // numbers go on from where they were.
        word.SetNumber(mutator.Below(4) ? ++newest : mutator.Below(4) ? newest + mutator.Below(40) : mutator.random());
        word.SetId(channel);
        word.SetHasQueryId(mutator.Below(2));
        word.SetAckCounter(channel.IsReliable() ? mutator.Below(256) : 0);

        const PacketLayout layout{ProtocolMode::Server, channel.IsReliable()};
        std::string payload = mutator.Changed(Encoded(message));
        // Changed() may have made it longer than a packet can carry. How much fits depends on the
        // channel and on whether there is a query id.
        payload.resize(std::min(payload.size(), layout.MaxPayload(word.HasQueryId())));
        std::vector<std::uint8_t> packet(layout.EmptyPacket(word.HasQueryId()) + payload.size());
        Pack::WriteUInt32(word.WireData, packet, layout.Sequence());
        Pack::WriteUInt16(OpcodeOf(message), packet, layout.Opcode());
        if (channel.IsReliable()) {
            const std::size_t at = layout.Acknowledgement(word.HasQueryId());
            Pack::WriteUInt32(mutator.Below(40), packet, at);
            Pack::WriteUInt32(mutator.Below(1u << 31), packet, at + 4);
        }
        std::ranges::copy(payload, packet.begin() + static_cast<std::ptrdiff_t>(layout.Payload(word.HasQueryId())));
        // Only unreliable channels count by instance. The number comes from the client at the
        // moment of sending, so that both ends seal and open with the same one.
        const std::uint64_t instance = channel.IsReliable() ? 0 : client.session.InstanceCounter();
        // Has to come after all fields and the payload are written: the client refuses a packet
        // that was changed once sealed.
        Seal(packet, layout.Opcode(), cipher, instance << 48 | word.WireData);
        client.Receive(packet);
    }
    // For a question that was asked at this moment.
    AnyMessage AnswerWithAnyTime() const {
        // The shift by 0 to 32 bits yields small and huge times alike, and negative ones when the
        // top bit is reached: 0x80000000 shifted by 32 is the lowest 64-bit number.
        const auto anyTime = static_cast<std::int64_t>(std::uint64_t{mutator.random()} << mutator.Below(33));
        return AnyMessage::Of(TimeSyncMessage{client.clock.ConnectionLocalClock(), anyTime});
    }

    Mutator& mutator;
    TestEnd& client;
    const Korrin::ChaCha8 cipher{TestEnd::Key(0x20)};
    std::array<std::uint32_t, Semantic::Count> numbers{};
};

}  // namespace

// What a stranger can send.
TEST(Fuzz, RawDatagrams) {
    Korrin::TestClock time;
    TestEnd client(ProtocolMode::Client, time), server(ProtocolMode::Server, time);
    Mutator mutator;
    std::uint32_t count = 0;
    ForAWhile([&] {
        time.Step(1ms);
        // So that at(0) below is the packet of this round.
        server.sent.clear();
        server.Send(7, ++count, "genuine");
        const std::string genuine = server.sent.at(0);
        for (int i = 0; i < 20; ++i) {
            const std::string forged = mutator.Below(4) ? mutator.Changed(genuine) : mutator.Bytes(mutator.Below(1600));
            // A copy that came back unchanged is not handed over at all. The client would accept
            // it, and the genuine packet below would be a repetition.
            EXPECT_TRUE(forged == genuine || !client.Receive(forged)) << ToHexString(forged);
        }
        // The forgeries before it must have left no trace, such as its number marked as received.
        EXPECT_TRUE(client.Receive(genuine));
        EXPECT_EQ(client.received.size(), count);
        client.sent.clear();
        client.session.Update();
        // The way back, by which the server learns how far the client has received.
        for (const std::string& packet : client.sent) server.Receive(packet);
    });
}

// What a server can send that knows the keys, but no rule.
TEST(Fuzz, Packets) {
    Mutator mutator;
    ForAWhile([&] {
        Korrin::TestClock time;
        TestEnd client(ProtocolMode::Client, time);
        UnrulyServer server{mutator, client};
        // Nothing is asserted in here: the test passes when the program survives. A client that
        // breaks off ends the round, and the next one starts with fresh clocks, numbers and
        // session.
        for (int i = 0; i < 2000 && !client.session.Broken(); ++i) {
            time.Step(std::chrono::milliseconds(mutator.Below(50)));
            // This span is drawn apart from the step of the clock, so the offset also glides at a
            // pace that doesn't match the time that passed.
            client.clock.UpdateDelta(mutator.Below(50'000));
            client.accepts = mutator.Below(8) != 0;
            if (mutator.Below(4) == 0) client.Send(7, {}, "hello", Semantic(mutator.Below(8)));
            if (mutator.Below(4) == 0) client.session.Update();
            // No time passes between this and the answer below, so AnswerWithAnyTime() can name
            // the very moment of the question.
            client.session.AskForTime();
            server.Send(mutator.Below(999) ? Seeds()[mutator.Below(Seeds().size())] : server.AnswerWithAnyTime());
        }
    });
}

// What a server can send that is broken, or worse.
TEST(Fuzz, Payloads) {
    Mutator mutator;
    ForAWhile([&] {
        Korrin::TestClock time;
        // Stands before the server and the connection because a ConnectionClock takes
        // Clock::Current() when it is made, and keeps a reference to it. Being declared earlier,
        // the test clock also outlives them.
        const Korrin::ClockReplacement replaced(time);
        TestServer server;
        BLPConnection connection(TestProtocol(), false, 30, 15, std::nullopt);
        const ConnectParams session = server.peer.AddSession();
        connection.BeginConnect(session);
        // At most 500 steps of 10 milliseconds, which is five seconds on the test clock.
        for (int i = 0; i < 500 && connection.State() != BLPConnection::ConnState::SessionEnded; ++i) {
            time.Step(10ms);
            connection.Update();
            server.peer.Update();
            const auto client = server.peer.Find(session.SessionID);
            if (!client) break;
            const AnyMessage& message = Seeds()[mutator.Below(Seeds().size())];
            // Goes through the server's own sending, so that only the payload is damaged while the
            // opcode stays that of the message. This reaches the decoders and what lies behind
            // them.
            client->Send(OpcodeOf(message), mutator.Below(2) ? QueryId(i) : QueryId(),
                         mutator.Changed(Encoded(message)));
        }
    });
}

}  // namespace Marlis::ClientTransport

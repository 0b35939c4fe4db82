/*
 * Drives two ends of a session by hand on one test clock. What an end sends piles up in its `sent`
 * until a test hands it to the other, so packets can be changed, cut, repeated or held back on the
 * way; only the day-long test puts a lossy network between the ends. Time stands still except
 * where a test steps it, which makes frame numbers, and with them the bytes of unreliable packets,
 * predictable.
 */
#include "ServerFramework/ClientTransport/Session.h"

#include "ServerFramework/Base/Pack.h"
#include "ServerFramework/ClientTransport/ControlMessages.h"
#include "ServerFramework/ClientTransport/TestEnds.h"
#include "ServerFramework/ClientTransport/TransportLog.h"

namespace Marlis::ClientTransport {

using namespace std::chrono_literals;
using testing::ElementsAre;

struct SessionTest : testing::Test {
    Korrin::TestClock time;
    TestEnd client{ProtocolMode::Client, time};
    TestEnd server{ProtocolMode::Server, time};

    // What one end has sent, given to the other.
    static void Deliver(TestEnd& from, TestEnd& to) {
        // Taking the list out first leaves it empty, so a later call hands over only what has been
        // sent since.
        for (const std::string& packet : std::exchange(from.sent, {})) EXPECT_TRUE(to.Receive(packet));
    }
};

// Another implementation made these packets.
TEST_F(SessionTest, MakesGoldenPackets) {
    constexpr std::string_view payload("\x10\x01", 2);
    time.Step(50ms);
    client.session.Send(TimeSyncMessage{50000}, {}, Semantic::FirstUnreliable);
    client.Send(0, 7, payload);
    // After the session id, 01008000 is the word 0x00800001 with its low byte first: number 1, the
    // frame at 50 ms, and channel 4 in bits 21 to 23.
    EXPECT_EQ(ToHexString(client.sent.at(0)), "4433221101008000e0e71e44cf8bdb027a8110760a13");
    EXPECT_EQ(ToHexString(client.sent.at(1)), "4433221101001000c83ec33a29805f1db32adea45b005a799b249205");

    server.session.Send(TimeSyncMessage{50000, 1000}, {}, Semantic::FirstUnreliable);
    EXPECT_TRUE(server.Receive(client.sent.at(1)));
    server.Send(1, 7, payload);
    EXPECT_EQ(ToHexString(server.sent.at(0)), "01008000b25fa8294aa3f8674612c08cb1fdd989c17fba10cd2e");
    EXPECT_EQ(ToHexString(server.sent.at(1)), "010010002a8a7d6639bdb7e55ae81f1a3ac7539b6793ed1a");

    EXPECT_TRUE(client.Receive(server.sent.at(1)));
    EXPECT_THAT(client.received, ElementsAre(TestEnd::Message{1, 7, std::string(payload)}));
}

// Reckoned from the page on the protocol, so that the two ends can't share a mistake.
TEST_F(SessionTest, MakesGoldenPacketsAfterAMove) {
    time.Step(1050ms);
    // The offset is taken off the clock: 1.05 s less 1 s is 50 ms, so both ends stand in frame 1,
    // the 01 with which both words below begin.
    for (TestEnd* const end : {&client, &server}) end->session.Transfer(1'000'000);
    client.Send(7, {}, "moved", Semantic::FirstUnreliable);
    EXPECT_EQ(ToHexString(client.sent.at(0)), "4433221101008000e672c5396ec3b2d82d38f0");
    server.Send(7, 9, "moved", Semantic::FirstUnreliable);
    EXPECT_EQ(ToHexString(server.sent.at(0)), "010090004db6ae0ab3c85f18d80e5cba98328c");

    time.Step(34953s);  // the 20 bits of a frame's number have wrapped
    // An offset of 0 keeps the earlier second, so the clock shows 34953.05 s, which is frame
    // 1048591. Less 1048576 that is 15, the 0f in both packets.
    for (TestEnd* const end : {&client, &server}) end->session.Transfer(0);
    client.Send(7, {}, "later", Semantic::FirstUnreliable);
    EXPECT_EQ(ToHexString(client.sent.at(1)), "443322110f0080005c509b9f18f2565e316cdb");
    server.Send(7, 9, "later", Semantic::FirstUnreliable);
    EXPECT_EQ(ToHexString(server.sent.at(1)), "0f0090007860c4e9d3cd982cab40635889bad0");
}

// Whatever a stranger changes in a packet, or cuts off it, the packet is refused and nothing moves.
TEST_F(SessionTest, RefusesWhatIsNotThePeers) {
    for (const Semantic channel : {Semantic::FirstReliable, Semantic::FirstUnreliable}) {
        client.sent.clear();
        client.Send(3, 9, "hello", channel);
        const std::string packet = client.sent.at(0);
        for (std::size_t i = 4; i < packet.size(); ++i) {  // the session id only finds the session
            std::string changed = packet;
            // Flips one bit in each byte in turn: bit 4 in byte 4, bit 1 in byte 9. Bytes 4 to 7
            // are the sequence word, which isn't encrypted, yet a change there has to be noticed
            // too.
            changed[i] = static_cast<char>(changed[i] ^ 1 << i % 8);
            EXPECT_FALSE(server.Receive(changed)) << i;
        }
        for (std::size_t length = 0; length < packet.size(); ++length)
            EXPECT_FALSE(server.Receive(packet.substr(0, length))) << length;
        EXPECT_FALSE(client.Receive(packet)) << "its own packet came back";
        EXPECT_TRUE(server.received.empty());
        // The untouched packet still gets through, which shows that none of the refused ones has
        // moved the channel on.
        EXPECT_TRUE(server.Receive(packet));
        EXPECT_EQ(std::exchange(server.received, {}).size(), 1u);
    }
}

// The checksum holds, but there is no room for the fields that the sequence word promises.
TEST_F(SessionTest, RefusesPacketsThatAreTooShort) {
    const Korrin::ChaCha8 cipher(TestEnd::Key(0x20));
    const auto accepts = [&](Semantic channel, bool hasQueryId, std::size_t size) {
        Sequence word{1};
        word.SetId(channel);
        word.SetHasQueryId(hasQueryId);
        std::vector<std::uint8_t> packet(size);
        ServerFramework::Pack::WriteUInt32(word.WireData, packet);
        // Only the word is filled in; the opcode and the rest are 0. The 4 plain bytes are the
        // word alone, as a server's packet has no session id.
        Seal(packet, 4, cipher, word.WireData);
        return client.Receive(packet);
    };
    struct Case {
        Semantic channel;
        bool hasQueryId;
        std::size_t least;
    };
    // The least size is word 4, opcode 2 and checksum 4, plus 8 for acknowledgements on a reliable
    // channel and 4 for a query id: 22 with everything.
    for (const Case& c : {Case{Semantic::FirstReliable, false, 18}, Case{Semantic::FirstReliable, true, 22},
                          Case{Semantic::FirstUnreliable, false, 10}, Case{Semantic::FirstUnreliable, true, 14}}) {
        for (std::size_t size = 10; size < c.least; ++size) EXPECT_FALSE(accepts(c.channel, c.hasQueryId, size));
        EXPECT_TRUE(accepts(c.channel, c.hasQueryId, c.least));
    }
}

// Whoever listens on the way can send a packet again. It is genuine, but no sign that the peer is still there.
TEST_F(SessionTest, KnowsWhatItHasHeardBefore) {
    // Takes the packet by value because Open() decrypts in place, and the stored packets are used
    // again many times.
    const auto isNew = [&](std::string packet) {
        const auto genuine =
            client.session.Open(std::span(reinterpret_cast<std::uint8_t*>(packet.data()), packet.size()));
        if (genuine) client.session.Receive(*genuine);
        return genuine && genuine->Packet.IsNew;
    };
    Log::SetLogLevel(Korrin::LogLevel::Information);
    int lines = 0;
    const auto hook = Korrin::HookLog([&](const Korrin::LogRecord&) { ++lines; });
    for (const Semantic channel : {Semantic::FirstUnreliable, Semantic::FirstReliable}) {
        for (int i = 0; i < 40; ++i) {
            server.Send(3, {}, "hello", channel);
            EXPECT_TRUE(isNew(server.sent.back()));
            client.Send(4, {}, "hello", channel);
            EXPECT_TRUE(server.Receive(client.sent.back()));
            time.Step(40ms);
        }
        for (int i = 0; i < 1000; ++i) EXPECT_FALSE(isNew(server.sent.at(i % 40)));
        server.sent.clear();
    }
    server.session.Acknowledge();
    EXPECT_TRUE(isNew(server.sent.at(0))) << "the newest number with another counter";
    EXPECT_LE(lines, 2) << "anybody could fill the log";

    // 3.2 s have passed, so a move by 3 s puts the clocks back to 0.2 s, about frame 6, though the
    // client has already heard frames up to 46. The restart of the channel lets so low a number
    // count as new.
    server.session.Transfer(3'000'000);
    client.session.Transfer(3'000'000);
    server.Send(3, {}, "hello", Semantic::FirstUnreliable);
    EXPECT_TRUE(isNew(server.sent.back())) << "frames have begun anew";
}

// On channels that nobody ever uses, too.
TEST_F(SessionTest, GarbageDoesNotFillTheLog) {
    Log::SetLogLevel(Korrin::LogLevel::Information);
    int lines = 0;
    const auto hook = Korrin::HookLog([&](const Korrin::LogRecord&) { ++lines; });
    for (std::uint32_t i = 0; i < 1000; ++i) {
        Sequence word{1};
        word.SetId(Semantic(i % Semantic::Count));
        // 50 bytes are enough to pass the check of the length, so the packet is refused for its
        // contents. The 1000 packets go round all eight channels and leave one line between them.
        std::string packet(50, 'x');
        std::memcpy(packet.data(), &word.WireData, sizeof word.WireData);
        EXPECT_FALSE(client.Receive(packet));
    }
    EXPECT_EQ(lines, 1);
}

TEST_F(SessionTest, FillsPacketsToTheLastByte) {
    struct Case {
        TestEnd& end;
        Semantic channel;
        QueryId queryId;
        std::size_t most;
    };
    // The most is 1500 less the other fields. In a client's reliable packet with a query id,
    // session id 4, word 4, opcode 2, query id 4, acknowledgements 8 and checksum 4 make 26, which
    // leaves 1474.
    const Case cases[] = {{client, Semantic::FirstReliable, {}, 1478},
                          {client, Semantic::FirstReliable, 7, 1474},
                          {client, Semantic::FirstUnreliable, {}, 1486},
                          {server, Semantic::FirstReliable, {}, 1482},
                          {server, Semantic::FirstUnreliable, 7, 1486}};
    for (const Case& c : cases) {
        c.end.sent.clear();
        EXPECT_FALSE(c.end.Send(1, c.queryId, std::string(c.most + 1, 'x'), c.channel));
        EXPECT_TRUE(c.end.sent.empty());
        EXPECT_TRUE(c.end.Send(1, c.queryId, std::string(c.most, 'x'), c.channel));
        EXPECT_EQ(c.end.sent.at(0).size(), 1500u);
    }
}

// ---- messages inside messages ----

static std::string Encoded(const auto& message) {
    using Message = std::remove_cvref_t<decltype(message)>;
    std::string bytes(static_cast<std::size_t>(Message::Coder::Size(message)), '\0');
    Message::Coder::Encode(message, std::span(reinterpret_cast<std::uint8_t*>(bytes.data()), bytes.size()));
    return bytes;
}

TEST_F(SessionTest, TakesBundlesApart) {
    server.session.Send(MessageBundleMessage{{{5, 8, "ab"}, {0xFF0A, {}, "\x01\x02"}, {6, {}, {}}}});
    Deliver(server, client);
    EXPECT_THAT(client.received, ElementsAre(TestEnd::Message{5, 8, "ab"}, TestEnd::Message{0xFF0A, {}, "\x01\x02"},
                                             TestEnd::Message{6, {}, ""}));
}

TEST_F(SessionTest, JoinsChunksOfEachChannel) {
    const std::string large(2500, 'l');
    const auto send = [&](std::uint32_t remaining, std::optional<std::uint16_t> opcode, std::size_t length,
                          QueryId queryId, Semantic channel) {
        server.session.Send(LargePacketMessage{remaining, opcode, std::string_view(large).substr(0, length)}, queryId,
                            channel);
        Deliver(server, client);
    };
    // The first number says how many bytes are still to come: 2500 goes as 1000, 1000 and 500,
    // with 1500, 500 and 0 left. Only the first chunk has the opcode and the query id. Channel 1
    // joins its own 4 + 4 bytes meanwhile, as each channel has its own reader.
    send(1500, 77, 1000, 9, Semantic(0));
    send(4, 78, 4, {}, Semantic(1));
    send(500, {}, 1000, {}, Semantic(0));
    server.Send(4, {}, "between");
    send(0, {}, 4, {}, Semantic(1));
    send(0, {}, 500, {}, Semantic(0));
    EXPECT_THAT(client.received, ElementsAre(TestEnd::Message{4, {}, "between"}, TestEnd::Message{78, {}, "llllllll"},
                                             TestEnd::Message{77, 9, large}));
}

TEST_F(SessionTest, GoesOnAfterChunksThatDoNotFitTogether) {
    const auto send = [&](const LargePacketMessage& chunk) {
        server.session.Send(chunk);
        Deliver(server, client);
        client.session.Update();  // acknowledges
        Deliver(client, server);
    };
    send({0, {}, "x"});     // nothing has begun
    send({2, 70, "abc"});   // the rest is longer than announced
    send({0, {}, "defg"});  //
    send({3, 71, "abc"});   // another one begins before this one ends
    send({9, 72, "123"});   //
    // Completes 71: the beginning of 72 in its midst was ignored and didn't replace it.
    send({0, {}, "def"});   //
    const std::string chunk(1000, 'c');
    send({600'000, 73, chunk});  // more than a message may have: dropped when that much has arrived
    // These 524 chunks and the first make 525000 bytes, by which the message has been given up.
    // That is why 74 below can begin and isn't taken for an interruption of 73.
    for (std::uint32_t rest = 599'000; rest >= 76'000; rest -= 1000) send({rest, {}, chunk});
    send({0, 74, "abc"});
    EXPECT_THAT(client.received, ElementsAre(TestEnd::Message{71, {}, "abcdef"}, TestEnd::Message{74, {}, "abc"}));
}

TEST_F(SessionTest, DropsWhatIsNestedTooDeeply) {
    std::string payload = "core";
    std::uint16_t opcode = 5;
    for (int depth = 0; depth < 6; ++depth) {
        payload = Encoded(MessageBundleMessage{{{opcode, {}, payload}, {6, {}, std::to_string(depth)}}});
        opcode = MessageBundleMessage::Opcode;
    }
    server.Send(opcode, {}, payload);
    Deliver(server, client);
    // The outermost bundle is that of depth 5, and the entries of depth 2 are nested four times.
    // The level below, with "1" and the bundle around the core, is dropped. The inner bundle comes
    // first in each, so the deepest text arrives first.
    EXPECT_THAT(client.received, ElementsAre(TestEnd::Message{6, {}, "2"}, TestEnd::Message{6, {}, "3"},
                                             TestEnd::Message{6, {}, "4"}, TestEnd::Message{6, {}, "5"}));
}

// ---- time ----

// Long enough for the 20 bits of a frame's number to wrap twice.
TEST_F(SessionTest, CountsTheSameFramesForADay) {
    TestNetwork network(time, 7, {.lost = 0.05, .doubled = 0.02, .late = 0.05});
    client.network = [&](Korrin::ByteView packet) { network.Send(packet, [&](auto p) { server.Receive(p); }); };
    server.network = [&](Korrin::ByteView packet) { network.Send(packet, [&](auto p) { client.Receive(p); }); };
    // A day is 86400 rounds and 2592000 frames: two wraps of 1048576 and some more.
    for (const auto end = time.BootTime() + 24h; time.BootTime() < end;) {
        network.Step(1s);
        client.session.AskForTime();
        client.clock.UpdateDelta(1'000'000);
    }
    EXPECT_EQ(client.clock.FrameId(), 30u * 24 * 3600);
    EXPECT_LT(std::abs(client.clock.Delta()), 10'000);
    for (int i = 0; i < 10; ++i) server.Send(7, {}, "hello", Semantic::FirstUnreliable);
    network.Step(1s);
    EXPECT_GT(client.received.size(), 5u);
}

// ---- moving to another instance ----

TEST_F(SessionTest, GoesOnInAnotherInstance) {
    const auto exchangeTime = [&] {
        client.session.Send(TimeSyncMessage{1}, {}, Semantic::FirstUnreliable);
        const std::string packet = client.sent.at(0);
        client.sent.clear();
        return server.Receive(packet);
    };
    time.Step(1s);
    EXPECT_TRUE(exchangeTime());
    server.sent.clear();

    // An hour on the instance's clock is more frames than an unreliable channel could jump.
    constexpr std::int64_t hour = 3'600'000'000;
    // An hour is 108000 frames, while a jump may only be less than 16384. The message goes out on
    // a reliable channel before the server moves, and the client moves when it arrives.
    server.session.Send(TransferMessage{-hour});
    server.session.Transfer(-hour);
    // The client's packet still says frame 30, while the server's channel has restarted at 108030.
    EXPECT_FALSE(exchangeTime()) << "the client has not heard of it yet";
    Deliver(server, client);
    EXPECT_EQ(client.clock.FrameId(), 30u * 3601);
    EXPECT_EQ(client.session.InstanceCounter(), 1u);
    EXPECT_TRUE(exchangeTime());
    EXPECT_EQ(client.received.at(0).opcode, TransferMessage::Opcode);
}

}  // namespace Marlis::ClientTransport

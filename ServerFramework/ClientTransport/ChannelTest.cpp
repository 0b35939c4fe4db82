/*
 * Drives two channel ends against each other on a test clock, without sockets or real waiting.
 * Packets an end sends pile up in its list until a test hands them to the peer, in full, in part,
 * twice or out of order; the long test sends them through a lossy network instead. Time passes
 * only when a test steps it, and repetitions and bare acknowledgements appear only when it calls
 * Update. Results are read from what each end recorded and from the counters of its channel.
 */
#include "ServerFramework/ClientTransport/Channel.h"

#include <functional>
#include <numeric>

#include "ServerFramework/ClientTransport/ControlMessages.h"
#include "ServerFramework/ClientTransport/TestNetwork.h"
#include "ServerFramework/ClientTransport/TransportLog.h"

namespace Marlis::ClientTransport {

using namespace std::chrono_literals;
using testing::Each;
using testing::ElementsAre;

namespace {

constexpr std::uint16_t Ack = AckMessage::Opcode, SequenceUpdate = SequenceUpdateMessage::Opcode;

// One channel of one end. Its packets wait in `sent`, unless they are to go elsewhere.
struct End : IBLPConnection {
    // Both directions and both ends use the same key, so either end can open what the other has
    // sealed. The clock and the context are declared before the channel because it is built from
    // them.
    End(ProtocolMode mode, const Korrin::Clock& time, Semantic id = Semantic::FirstReliable)
        : clock(30, time),
          context{*this, clock, mode, 1, Korrin::ChaCha8(std::string(16, 'k')), Korrin::ChaCha8(std::string(16, 'k'))},
          channel(id, context) {}

    void Send(std::uint16_t opcode, QueryId queryId = {}, std::string_view payload = {}) {
        auto buffer = context.Buffers.Alloc(opcode, queryId);
        std::ranges::copy(payload, buffer->Data.begin());
        buffer->Length = payload.size();
        channel.SendMessage(std::move(buffer));
    }
    // Open decrypts in place, so the bytes are used up afterwards. The opcode is noted before the
    // channel decides what to do with it, so acknowledgements and duplicates appear in opcodes but
    // not in delivered.
    void Receive(std::span<std::uint8_t> packet) {
        const auto opened = channel.Open(packet);
        ASSERT_TRUE(opened);
        opcodes.push_back(opened->Opcode);
        channel.Receive(*opened);
    }
    // Gives the peer what waits, or only that which stands at these places.
    void DeliverTo(End& peer) {
        // Empties the list first, so the places in it count from 0 again for what is sent next.
        for (std::string& packet : std::exchange(sent, {}))
            peer.Receive(std::span(reinterpret_cast<std::uint8_t*>(packet.data()), packet.size()));
    }
    // Works on copies and leaves the list alone, so a place can be delivered several times and
    // keeps its number.
    void DeliverTo(End& peer, std::initializer_list<std::size_t> places) {
        for (const std::size_t place : places) {
            std::string packet = sent.at(place);
            peer.Receive(std::span(reinterpret_cast<std::uint8_t*>(packet.data()), packet.size()));
        }
    }

    void TransmitPacket(Korrin::ByteView packet) override {
        if (channel.Id().IsReliable()) {
            // The head ends with the sequence word: 8 bytes for a client, whose session id comes
            // first, and 4 for a server. The epoch is not in it, so an end that ran through all
            // 20-bit numbers would fail here without reason.
            const auto [head, isNew] =
                heads.emplace(packet.Text().substr(0, context.Mode == ProtocolMode::Client ? 8 : 4));
            EXPECT_TRUE(isNew) << "two packets with one keystream";
        }
        if (network)
            network(packet);
        else
            sent.emplace_back(packet.Text());
    }
    void DispatchReceived(Semantic, std::uint16_t opcode, QueryId queryId, Korrin::ByteView payload,
                          std::uint32_t) override {
        // Everything is recorded before the exception, so a test still sees the message that
        // failed.
        delivered.push_back(opcode);
        queryIds.push_back(queryId);
        payloads.emplace_back(payload.Text());
        if (opcode == 60000) throw Korrin::Failure("a message that nobody could bear");
    }
    bool AcceptsMessages() const override { return accepts; }

    ConnectionClock clock;
    ChannelContext context;
    Channel channel;
    std::function<void(Korrin::ByteView packet)> network;
    bool accepts = true;
    std::vector<std::string> sent;
    std::set<std::string> heads;         // the plain bytes, from which the keystream follows
    std::vector<std::uint16_t> opcodes;  // of all genuine packets
    std::vector<std::uint16_t> delivered;
    std::vector<QueryId> queryIds;
    std::vector<std::string> payloads;
};

struct ChannelTest : testing::Test {
    Korrin::TestClock time;
    End client{ProtocolMode::Client, time};
    End server{ProtocolMode::Server, time};

    // Both bounds are included: Numbers(1, 1) has one element.
    std::vector<std::uint16_t> Numbers(int first, int last) {
        std::vector<std::uint16_t> numbers(static_cast<std::size_t>(last - first + 1));
        std::iota(numbers.begin(), numbers.end(), first);
        return numbers;
    }
};

}  // namespace

// ---- the whole ----

// Both directions at once, across the wrap of the 20-bit number.
TEST_F(ChannelTest, DeliversEverythingOnceAndInOrder) {
    // Both ends start 1000 numbers before the wrap and send 3000 messages, so about two thirds go
    // out in the next epoch. The opcodes count from 0, which lets one comparison find losses,
    // duplicates and wrong order.
    constexpr int count = 3000;
    for (std::uint32_t seed = 1; seed <= 8; ++seed) {
        End one(ProtocolMode::Client, time), other(ProtocolMode::Server, time);
        TestNetwork network(time, seed, {.lost = 0.05, .doubled = 0.02, .late = 0.05});
        one.network = [&](Korrin::ByteView packet) { network.Send(packet, [&](auto p) { other.Receive(p); }); };
        other.network = [&](Korrin::ByteView packet) { network.Send(packet, [&](auto p) { one.Receive(p); }); };
        one.channel.RestartAt(0xFFFFF - 1000);
        other.channel.RestartAt(0xFFFFF - 1000);

        const auto begin = time.BootTime();
        // Goes on after the last message until neither end has anything unconfirmed, since lost
        // packets still need their repetitions. The limit of ten minutes on the test clock ends a
        // run that would hang.
        for (int i = 0; i < count || one.channel.Unconfirmed() + other.channel.Unconfirmed() > 0;) {
            for (int burst = 0; burst < 3 && i < count; ++burst, ++i) {
                one.Send(static_cast<std::uint16_t>(i), i % 2 ? QueryId(i) : QueryId(), std::to_string(i));
                other.Send(static_cast<std::uint16_t>(i), {}, std::string(static_cast<std::size_t>(i % 1400), 'x'));
            }
            network.Step(10ms);
            one.channel.Update();
            other.channel.Update();
            ASSERT_LT(time.BootTime() - begin, 10min) << "seed " << seed;
            ASSERT_FALSE(one.channel.Broken() || other.channel.Broken());
        }
        EXPECT_EQ(one.delivered, Numbers(0, count - 1)) << "seed " << seed;
        EXPECT_EQ(other.delivered, Numbers(0, count - 1)) << "seed " << seed;
        for (int i = 0; i < count; ++i) {
            ASSERT_EQ(other.queryIds[i], i % 2 ? QueryId(i) : QueryId());
            ASSERT_EQ(other.payloads[i], std::to_string(i));
        }
    }
}

// ---- sending ----

TEST_F(ChannelTest, KeepsWhatExceedsTheWindow) {
    // Numbers 1 to 32 fill the window and 33 to 40 go to the backlog. Number 35 alone has a query
    // id there, which shows that it stays with its message.
    for (int i = 1; i <= 32; ++i) client.Send(static_cast<std::uint16_t>(i), 100 + i, "with a query id");
    for (int i = 33; i <= 40; ++i) client.Send(static_cast<std::uint16_t>(i), i == 35 ? QueryId(135) : QueryId(), "x");
    EXPECT_EQ(client.sent.size(), 32u);
    EXPECT_EQ(client.channel.Unconfirmed(), 40u);

    client.DeliverTo(server);
    // The server owes one acknowledgement however many messages came, and its position 32 frees
    // the whole window, so all 8 waiting messages follow.
    server.channel.Update();
    server.DeliverTo(client);  // one acknowledgement for all
    EXPECT_EQ(client.sent.size(), 8u);
    client.DeliverTo(server);
    EXPECT_EQ(server.delivered, Numbers(1, 40));
    for (int i = 33; i <= 40; ++i) {
        EXPECT_EQ(server.queryIds[i - 1], i == 35 ? QueryId(135) : QueryId());
        EXPECT_EQ(server.payloads[i - 1], "x");
    }
}

TEST_F(ChannelTest, RepeatsUntilItIsAcknowledged) {
    client.Send(1);
    std::vector<std::int64_t> waits;
    for (int i = 0; i < 1000 && !client.channel.Broken(); ++i) {
        const auto sentAt = time.BootTime();
        client.sent.clear();
        // Steps of 100 ms until a packet goes out or the channel breaks, so the last entry of
        // waits belongs to the attempt that found no counter left.
        while (client.sent.empty() && !client.channel.Broken()) {
            time.Step(100ms);
            client.channel.Update();
        }
        waits.push_back((time.BootTime() - sentAt) / 100ms);
    }
    EXPECT_TRUE(client.channel.Broken());
    ASSERT_EQ(waits.size(), 256u) << "255 repetitions, and then none is left";
    // The wait must be exceeded, not just reached: 1 s is over only at the 11th step. Four times
    // that is cut to 3 s, which gives 31 steps from then on.
    EXPECT_EQ(waits[0], 11) << "a second before anything is known of the way";
    waits.erase(waits.begin());
    EXPECT_THAT(waits, Each(31));
}

TEST_F(ChannelTest, RepeatsOnlyWhatIsMissing) {
    for (int i = 1; i <= 5; ++i) client.Send(static_cast<std::uint16_t>(i));
    // The server then stands at 1 with 3 and 5 held, a window of 0b1010. For the client, whose
    // newest is 5, that leaves 2 and 4 open.
    client.DeliverTo(server, {0, 2, 4});
    server.channel.Update();
    server.DeliverTo(client);
    EXPECT_EQ(client.channel.Unconfirmed(), 2u);

    client.sent.clear();
    time.Step(2s);
    client.channel.Update();
    client.DeliverTo(server);
    EXPECT_EQ(server.delivered, Numbers(1, 5));
    EXPECT_THAT(server.opcodes, ElementsAre(1, 3, 5, 2, 4));
}

// Many overdue messages mean that the way is congested; an acknowledgement, that it is open again.
TEST_F(ChannelTest, RepeatsWithCare) {
    for (int i = 1; i <= 5; ++i) client.Send(static_cast<std::uint16_t>(i));
    const auto repeatedAfter = [&](std::chrono::milliseconds span) {
        client.sent.clear();
        time.Step(span);
        client.channel.Update();
        return client.sent.size();
    };
    // All five are repeated, as none was before. Their next wait is 3 s, so nothing goes after 1.1
    // s more, and after another 2 s only message 1 does, while the other four begin a new wait.
    EXPECT_EQ(repeatedAfter(1100ms), 5u);
    EXPECT_EQ(repeatedAfter(1100ms), 0u);
    EXPECT_EQ(repeatedAfter(2000ms), 1u) << "one at a time from the second repetition on";
    EXPECT_EQ(repeatedAfter(10ms), 0u) << "and the others wait as long again";
    EXPECT_EQ(repeatedAfter(3100ms), 1u);

    // Repeating starts with the oldest number, so this is message 1. Its acknowledgement sets the
    // Backoff of the other four from 1 to 0, and all of them are overdue after 1 s again.
    server.Receive(std::span(reinterpret_cast<std::uint8_t*>(client.sent.at(0).data()), client.sent.at(0).size()));
    server.channel.Update();
    server.DeliverTo(client);
    EXPECT_EQ(repeatedAfter(1100ms), 4u);
}

TEST(ChannelTiming, WaitsAsLongAsTheWayTakes) {
    struct Case {
        std::int64_t rto;
        int resends;
        std::int64_t wait;
    };
    // An rto below 50 ms counts as 50 ms, so one repetition makes 200 ms. At 100 ms the third
    // would make 6.4 s and is cut to 3 s; 255 shows that a huge power does no harm.
    for (const Case& c : {Case{20'000, 0, 50'000}, Case{20'000, 1, 200'000}, Case{100'000, 0, 100'000},
                          Case{100'000, 2, 1'600'000}, Case{100'000, 3, 3'000'000}, Case{20'000, 255, 3'000'000}})
        EXPECT_EQ(Channel::Backoff(c.rto, c.resends), c.wait);

    RTT rtt;
    EXPECT_EQ(rtt.Timeout(), 8'000'000);
    EXPECT_EQ(Channel::RTO(rtt), 1'000'000);
    // One sample of 80 ms moves the roundtrip by an eighth, to 10 ms. The timeout is still 6.09 s,
    // far above the 1 s to which RTO cuts it; only many short samples bring it to the lower bound
    // of 20 ms.
    rtt.Update(80'000);
    EXPECT_EQ(rtt.Roundtrip(), 10'000);
    EXPECT_EQ(rtt.Timeout(), 10'000 + 4 * 1'520'000);
    for (int i = 0; i < 200; ++i) rtt.Update(1'000);
    EXPECT_EQ(Channel::RTO(rtt), 20'000);
}

TEST_F(ChannelTest, LearnsOnlyFromTheNewestMessage) {
    // Message 1 has been away for 88 ms and message 2 for 8 ms when one acknowledgement covers
    // both. Only the 8 ms count, and an eighth of them is 1 ms.
    client.Send(1);
    time.Step(80ms);
    client.Send(2);
    client.DeliverTo(server);
    time.Step(8ms);
    server.channel.Update();
    server.DeliverTo(client);
    EXPECT_EQ(client.context.RTT.Roundtrip(), 1'000);
}

TEST_F(ChannelTest, LearnsOnlyFromMessagesThatWereSentOnce) {
    client.Send(1);
    client.DeliverTo(server);
    time.Step(40ms);
    server.channel.Update();
    server.DeliverTo(client);
    // An eighth of 40 ms. The second message is repeated after 2 s, so its acknowledgement fits
    // either transmission, and the value must stay as it is.
    EXPECT_EQ(client.context.RTT.Roundtrip(), 5'000);

    client.Send(2);
    time.Step(2s);
    client.channel.Update();
    client.DeliverTo(server);
    server.channel.Update();
    server.DeliverTo(client);
    EXPECT_EQ(client.channel.Unconfirmed(), 0u);
    EXPECT_EQ(client.context.RTT.Roundtrip(), 5'000);
}

// ---- receiving ----

TEST_F(ChannelTest, HoldsWhatComesEarly) {
    for (int i = 1; i <= 5; ++i) client.Send(static_cast<std::uint16_t>(i));
    // Places count from 0, so message 2 is missing here and 3 to 5 are held, two of them twice.
    // Place 1 then closes the gap and releases the rest, and the later duplicates change nothing.
    client.DeliverTo(server, {0, 2, 3, 4, 3, 2});
    EXPECT_EQ(server.delivered, Numbers(1, 1));
    client.DeliverTo(server, {1, 1, 4, 0});
    EXPECT_EQ(server.delivered, Numbers(1, 5));
}

TEST_F(ChannelTest, GoesOnAfterAMessageThatFails) {
    for (const std::uint16_t opcode : {60000, 2, 3}) client.Send(opcode);
    client.DeliverTo(server);
    EXPECT_THAT(server.delivered, ElementsAre(60000, 2, 3));
}

// An idle client that only gets pushes.
TEST_F(ChannelTest, TakesANewNumberAfterManyAcknowledgements) {
    for (int i = 0; i < 130; ++i) {
        server.Send(1);
        server.DeliverTo(client);
        client.channel.Update();
        // Session id, sequence word, opcode and two words of acknowledgement make 18 bytes, and
        // the checksum takes the other 4. The empty message that takes a new number has the same
        // size.
        EXPECT_EQ(client.sent.at(0).size(), 22u);
        client.DeliverTo(server);
        EXPECT_EQ(server.channel.Unconfirmed(), 0u);
    }
    std::vector<std::uint16_t> expected(130, Ack);
    // The client has sent no message, so its acknowledgements go under number 0 with the counters
    // 1 to 128. The 129th needs number 1, and the one after it is a plain acknowledgement again.
    expected[128] = SequenceUpdate;
    EXPECT_EQ(server.opcodes, expected);
    EXPECT_EQ(server.context.Buffers.Allocated(), 1u) << "buffers are used again";
}

TEST_F(ChannelTest, TakesNoNewNumberWhileTheWindowIsFull) {
    // The full window rules out a new number, so after 128 acknowledgements the client falls
    // silent and 12 of the 140 pushes stay open. The clock stands still meanwhile, so no
    // repetition can help out.
    for (int i = 0; i < 32; ++i) client.Send(1);  // and all of them are lost
    client.sent.clear();
    for (int i = 0; i < 140; ++i) {
        server.Send(1);
        server.DeliverTo(client);
        client.channel.Update();
        client.DeliverTo(server);
    }
    EXPECT_EQ(client.channel.Unconfirmed(), 32u);
    EXPECT_EQ(server.opcodes, std::vector(128, Ack));
    EXPECT_EQ(server.channel.Unconfirmed(), 12u);

    time.Step(2s);
    client.channel.Update();
    client.DeliverTo(server);
    EXPECT_EQ(server.channel.Unconfirmed(), 0u) << "the repetition has carried the acknowledgement";
}

TEST_F(ChannelTest, LeavesMessagesWithThePeerWhileNobodyTakesThem) {
    const auto exchange = [&](std::chrono::seconds span) {
        std::size_t packets = 0;
        for (const auto end = time.BootTime() + span; time.BootTime() < end; time.Step(10ms)) {
            client.channel.Update();
            packets += client.sent.size();
            client.DeliverTo(server);
            server.channel.Update();
            server.DeliverTo(client);
        }
        return packets;
    };
    server.accepts = false;
    for (int i = 1; i <= 100; ++i) client.Send(static_cast<std::uint16_t>(i));
    // 32 packets go out at first. Then only message 1 is repeated, unanswered and so about every 3
    // s, which adds some 100 in 300 s.
    EXPECT_LT(exchange(300s), 150u) << "it should not repeat them all the time";
    EXPECT_TRUE(server.delivered.empty());
    // The server holds 1 to 32 but does not acknowledge 1, the next to be taken. That keeps the
    // client's window full, with 68 messages behind it.
    EXPECT_EQ(client.channel.Unconfirmed(), 69u) << "31 are here, the others wait there";
    EXPECT_FALSE(client.channel.Broken());

    server.accepts = true;
    exchange(1s);
    EXPECT_EQ(server.delivered, Numbers(1, 100));
    EXPECT_EQ(client.channel.Unconfirmed(), 0u);
}

TEST_F(ChannelTest, IgnoresAcknowledgementsOfWhatWasNeverSent) {
    client.Send(1);
    server.channel.RestartAt(5);  // so it would acknowledge 5
    server.Send(2);
    client.channel.RestartAt(5);  // where it accepts the packet
    client.Send(3);
    server.DeliverTo(client);
    EXPECT_EQ(client.delivered, Numbers(2, 2));
}

// Anybody can send garbage: a line a second is enough.
TEST(RejectionLogTest, TellsHowManyWerePassedOver) {
    Log::SetLogLevel(Korrin::LogLevel::Information);
    std::vector<std::string> lines;
    const auto hook = Korrin::HookLog([&](const Korrin::LogRecord& record) { lines.emplace_back(record.text); });
    RejectionLog log;
    std::vector<bool> due;
    // The call at 5 makes 1'000'005 the next time that is due, so 6, 7 and 1'000'004 are counted.
    // At 2'000'005 nothing has been passed over, so no second line appears.
    for (const std::int64_t now : {5, 6, 7, 1'000'004, 1'000'005, 2'000'005}) due.push_back(log.IsDue(now));
    EXPECT_THAT(due, ElementsAre(true, false, false, false, true, true));
    EXPECT_THAT(lines, ElementsAre("3 more packets were rejected"));
}

// ---- unreliable channels ----

struct UnreliableChannelTest : testing::Test {
    Korrin::TestClock time;
    End client{ProtocolMode::Client, time, Semantic::FirstUnreliable};
    End server{ProtocolMode::Server, time, Semantic::FirstUnreliable};
};

TEST_F(UnreliableChannelTest, DeliversWhateverArrives) {
    for (const std::uint16_t opcode : {1, 2, 3}) {
        client.Send(opcode, opcode, "payload");
        time.Step(1s);
    }
    // The newest message comes first, then an older one twice; unlike on a reliable channel,
    // nothing is put in order or dropped as a duplicate.
    client.DeliverTo(server, {2, 0, 0});
    EXPECT_THAT(server.delivered, ElementsAre(3, 1, 1));
    EXPECT_THAT(server.payloads, Each("payload"));
    EXPECT_THAT(server.queryIds, ElementsAre(3, 1, 1));

    server.accepts = false;
    // This message is lost for good, as an unreliable channel holds nothing back. Place 3 is the
    // time message, because delivering by places has left the first three in the list.
    client.DeliverTo(server, {1});
    client.Send(TimeSyncMessage::Opcode);
    client.DeliverTo(server, {3});
    EXPECT_EQ(server.delivered.back(), TimeSyncMessage::Opcode);
    EXPECT_EQ(server.delivered.size(), 4u);
}

TEST_F(UnreliableChannelTest, SendsAtMost256MessagesInAFrame) {
    time.Step(1s);
    for (int i = 0; i < 260; ++i) client.Send(1);
    EXPECT_EQ(client.sent.size(), 256u);
    // By now a new frame has begun, and the count starts again. The 4 messages refused before are
    // gone, not sent later.
    time.Step(34ms);
    client.Send(1);
    EXPECT_EQ(client.sent.size(), 257u);
}

TEST_F(UnreliableChannelTest, BreaksWhenFramesJumpTooFar) {
    time.Step(546134ms);
    client.Send(1);
    EXPECT_EQ(client.sent.size(), 1u);
    EXPECT_FALSE(client.channel.Broken());
    // Slightly longer than the first jump, and already too far: the message is dropped and the
    // channel is broken.
    time.Step(546201ms);
    client.Send(1);
    EXPECT_EQ(client.sent.size(), 1u);
    EXPECT_TRUE(client.channel.Broken());
}

TEST(SequenceWord, FindsTheEpochOfANumber) {
    struct Case {
        State state;
        std::uint32_t number;
        std::optional<std::uint32_t> epoch;
    };
    // Within an epoch a number may be up to 0x3FFF away in either direction. Across the wrap it
    // matters where both stand: 0xFC000 takes 0x3FFF as the next epoch, though that is 0x7FFF
    // ahead, while 0xFBFFF does not take 0x10.
    const Case cases[] = {
        {{0xFFFFF, 3}, 5, 4},        {{5, 4}, 0xFFFFF, 3},         {{5, 4}, 0x5000, {}},      {{100, 1}, 100, 1},
        {{100, 1}, 100 + 0x3FFF, 1}, {{100, 1}, 100 + 0x4000, {}}, {{0x8000, 1}, 0x4001, 1},  {{0x8000, 1}, 0x4000, {}},
        {{0x4000, 1}, 0xFFFFF, {}},  {{0xFBFFF, 1}, 0x10, {}},     {{0xFC000, 1}, 0x3FFF, 2},
    };
    for (const Case& c : cases) EXPECT_EQ(GetEpoch(c.state, c.number), c.epoch) << c.number;
}

}  // namespace Marlis::ClientTransport

// The connection with all its threads, under more load than a game makes. It is short here; for the whole measure, in
// an optimised build:
//
//     FULL_LOAD=1 ClientTransportTests --gtest_filter=LoadTest.*
#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <random>
#include <thread>

#include "Base/Errors.h"
#include "ServerFramework/ClientTransport/BLPConnection.h"
#include "ServerFramework/ClientTransport/TestServer.h"

namespace Marlis::ClientTransport {

using namespace std::chrono_literals;
using Korrin::Bind;
using Clock = std::chrono::steady_clock;
using enum BLPConnection::ConnState;

namespace {

const bool isFull = std::getenv("FULL_LOAD") != nullptr;

class Times {
public:
    template <class Work>
    void Measure(Work work) {
        const auto start = Clock::now();
        work();
        Add(Clock::now() - start);
    }
    void Add(Clock::duration time) { m_times.push_back(time); }
    std::chrono::duration<double, std::milli> Share(double share) {
        std::ranges::sort(m_times);
        return m_times[static_cast<std::size_t>(share * static_cast<double>(m_times.size() - 1))];
    }
    void Print(const char* name) {
        if (isFull)
            std::printf("%-10s median %.3f ms, 99 %% %.3f ms, worst %.3f ms\n", name, Share(0.5).count(),
                        Share(0.99).count(), Share(1).count());
    }

private:
    std::vector<Clock::duration> m_times;
};

}  // namespace

struct LoadTest : testing::Test {
    LoadTest() {
        connection.AddListener(Bind<&LoadTest::OnAnswer>(this));
        connection.BeginConnect(server.peer.AddSession());
        thread = std::jthread([this](const std::stop_token& stop) {
            while (!stop.stop_requested()) {
                server.peer.Wait(1ms);
                server.peer.Update();
            }
        });
        EXPECT_TRUE(RunUntil([this] { return connection.State() == Established; }));
    }
    void OnAnswer(const Answer& answer, QueryId queryId) { onAnswer(answer, queryId); }

    // A frame takes no time here, so the thread yields.
    bool RunUntil(const std::function<bool()>& condition) {
        const auto end = Clock::now() + 60s;
        while (!condition()) {
            if (Clock::now() > end || connection.State() == TimedOut) return false;
            connection.Update();
            std::this_thread::yield();
        }
        return true;
    }
    void Send(const Ask& question, QueryId queryId = {}) {
        sending.Measure([&] { connection.Send(question, queryId); });
    }

    // Commands with replies, 32 in flight: each is answered once. Answers the time from command to reply.
    Times Exchange(std::uint32_t count) {
        std::vector<Clock::time_point> sentAt(count);
        Times waiting;
        std::uint32_t sent = 0, answered = 0;
        const auto ask = [&] {
            if (sent == count) return;
            sentAt[sent] = Clock::now();
            Send(Ask{sent}, sent);
            ++sent;
        };
        onAnswer = [&](const Answer& answer, QueryId queryId) {
            EXPECT_EQ(answer.number, answered);
            EXPECT_EQ(queryId, QueryId(answered));
            waiting.Add(Clock::now() - sentAt[answered++]);
            ask();
        };
        for (int i = 0; i < 32; ++i) ask();
        EXPECT_TRUE(RunUntil([&] { return answered == count; })) << answered;
        return waiting;
    }

    std::function<void(const Answer&, QueryId)> onAnswer = [](const Answer&, QueryId) {};
    Times sending;
    TestServer server;
    BLPConnection connection{TestProtocol(), true, 30, 15, std::nullopt};
    std::jthread thread;  // the server's
};

TEST_F(LoadTest, AnswersEveryCommandOnce) {
    const auto start = Clock::now();
    Times waiting = Exchange(isFull ? 100'000 : 3'000);
    if (isFull) std::printf("took %.2f s\n", std::chrono::duration<double>(Clock::now() - start).count());
    waiting.Print("replies");
    sending.Print("Send");
}

// The game loads for a while and takes no messages. Then it has many to catch up with, and sends meanwhile.
TEST_F(LoadTest, KeepsTheOrderWhenTheGameStalls) {
    const std::uint32_t count = isFull ? 200'000 : 20'000;
    server.handler = [count](TestServer::Connection& client, const Ask& question, QueryId) {
        if (question.number != 0) return;
        const std::string large(500'000, 'l');
        for (std::uint32_t i = 0; i < count; ++i) client.Send(i % 10'000 == 5'000 ? Answer{i, large} : Answer{i});
    };
    std::uint32_t heard = 0;
    onAnswer = [&](const Answer& answer, QueryId) {
        ASSERT_EQ(answer.number, heard++);
        if (heard % 50 == 0) Send(Ask{heard});
    };
    Send(Ask{0});
    std::this_thread::sleep_for(isFull ? 2s : 300ms);
    EXPECT_TRUE(RunUntil([&] { return heard == count; })) << heard;
    EXPECT_EQ(connection.State(), Established);
    sending.Print("Send");
    EXPECT_LT(sending.Share(0.99), isFull ? 10ms : 100ms);  // a busy machine may take the core away
}

TEST_F(LoadTest, MindsNoFloodOfStrangers) {
    sockaddr_in bound{};
    socklen_t length = sizeof bound;
    ASSERT_EQ(getsockname(connection.Socket(), reinterpret_cast<sockaddr*>(&bound), &length), 0);
    const IPEndPoint client = IPEndPoint::Loopback(ntohs(bound.sin_port));

    const std::uint32_t count = isFull ? 100'000 : 3'000;
    Times quiet = Exchange(count);
    quiet.Print("quiet");
    std::atomic<int> flooded = 0;
    {
        const std::jthread stranger([&](const std::stop_token& stop) {
            UdpSocket socket;
            socket.Open(AF_INET);
            std::mt19937 random(7);
            std::string bytes(3000, '\0');
            for (auto next = Clock::now(); !stop.stop_requested(); next += 1ms) {
                for (int i = 0; i < 50; ++i, ++flooded) {
                    const std::size_t size = std::array{0, 60, 1400, 3000}[random() % 4];
                    for (std::size_t at = 0; at < 12; ++at) bytes[at] = static_cast<char>(random());
                    sendto(socket.Handle(), bytes.data(), size, 0, client.Address(), client.Length());
                }
                std::this_thread::sleep_until(next);
            }
        });
        Times flood = Exchange(count);
        flood.Print("flood");
        sending.Print("Send");
        EXPECT_TRUE(!isFull || flood.Share(0.99) < 3 * quiet.Share(0.99));
        EXPECT_GT(flooded, 0);
    }
}

// Ends and pauses at any moment.
TEST(LoadThreads, PausesResumesAndEndsAnywhere) {
    std::mt19937 random(7);
    const auto rest = [&] { std::this_thread::sleep_for(std::chrono::microseconds(random() % 2000)); };
    TestServer server;
    server.handler = [](TestServer::Connection& client, const Ask&, QueryId) {
        for (std::uint32_t i = 0; i < 300; ++i) client.Send(Answer{i});
    };
    for (int round = 0; round < (isFull ? 300 : 30); ++round) {
        BLPConnection connection(TestProtocol(), true, 30, 15, std::nullopt);
        connection.BeginConnect(server.peer.AddSession());
        for (int i = 0; i < 20; ++i) {
            rest();
            server.peer.Update();
            if (random() % 4 == 0) connection.PauseNetworkThread();
            if (random() % 2 == 0) connection.Update();
            connection.Send(Ask{1});
            if (random() % 2 == 0) connection.ResumeNetworkThread();
        }
    }
}

}  // namespace Marlis::ClientTransport

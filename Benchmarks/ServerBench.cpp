// The local server with a thousand players who each send ten commands a second: how long they wait for their replies.
// The server has one thread, and all players share another one.
#include <sched.h>
#include <sys/epoll.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <memory>
#include <thread>
#include <vector>

#include "Base/Log.h"
#include "Base/SteppedClock.h"
#include "Benchmarks/Bench.h"
#include "Engine/Transport/contracts/GameMessages.h"
#include "Engine/Transport/contracts/GameProtocol.h"
#include "LocalServer/GameServer.h"
#include "Login/LoginExt.h"
#include "ServerFramework/ClientTransport/BLPConnection.h"

namespace Korrin::Benchmarks {
namespace {

using namespace std::chrono_literals;
using namespace Korrin::Transport;
using LocalServer::GameServer;
using Marlis::ClientTransport::BLPConnection;
using Marlis::ClientTransport::QueryId;
using Time = std::chrono::steady_clock::time_point;
using Seconds = std::chrono::duration<double>;

constexpr int Players = 1000;
constexpr auto Pause = 100ms;  // between two commands of a player

Protobuf::Login::LoginRequest RequestOf(int number) {
    return {.identifiers = {{.verification = "player " + NumberToText(number)}},
            .initial_user_name = "Player " + NumberToText(number)};
}

class Client {
public:
    explicit Client(const Protobuf::Login::LoginResponse& login) {
        m_connection.OnQuery.Add(Bind<&Client::OnReply>(this));
        m_connection.BeginConnect(Login::Client::LoginExt::GetConnectParams(login));
    }

    int Socket() const { return m_connection.Socket(); }
    bool IsEstablished() const { return m_connection.State() == BLPConnection::ConnState::Established; }
    bool IsWaiting() const { return m_isWaiting; }
    void Update() { m_connection.Update(); }

    template <class Command>
    void Send(const Command& command) {
        m_sentAt = std::chrono::steady_clock::now();
        m_isWaiting = true;
        m_connection.Send(command, ++m_lastQuery);
    }
    // What players do all the time at home.
    void SendNext() {
        switch (m_lastQuery % 3) {
            case 0:
                return Send(CmdCollectProduction());
            case 1:
                return Send(CmdSetDefenceHero{.defence_hero = "u_rambo.1"});
            default:
                return Send(CmdGetReinforcements{.hex_pos = Objects::HexPos()});
        }
    }
    std::vector<Seconds> times;

private:
    void OnReply(const ServerFramework::AnyMessage&, std::optional<Marlis::ClientTransport::Frame>, QueryId) {
        times.push_back(std::chrono::steady_clock::now() - m_sentAt);
        m_isWaiting = false;
    }

    BLPConnection m_connection{GameProtocol(), false, 30, 15, LogLevel::Error};
    std::uint32_t m_lastQuery = 0;
    Time m_sentAt;
    bool m_isWaiting = false;
};

class Crowd {
public:
    Crowd() {
        for (int i = 0; i < Players; ++i) {
            m_clients.push_back(std::make_unique<Client>(m_server.Login(RequestOf(i))));
            epoll_event ready{.events = EPOLLIN, .data = {.u32 = static_cast<std::uint32_t>(i)}};
            epoll_ctl(m_ready, EPOLL_CTL_ADD, m_clients.back()->Socket(), &ready);
        }
        m_thread = std::jthread([this](const std::stop_token& stop) {
            while (!stop.stop_requested()) {
                m_server.Wait(10ms);
                m_server.Update();
            }
        });
        UpdateAllUntil([](const Client& client) { return client.IsEstablished(); });
    }
    ~Crowd() { close(m_ready); }

    // Everybody plays for so long. Answers the times of all replies, in ascending order.
    std::vector<Seconds> Play(Seconds span) {
        for (const auto& client : m_clients) client->times.clear();
        const Time start = std::chrono::steady_clock::now();
        const int commands = static_cast<int>(span / Pause * Players);
        for (int sent = 0; sent < commands;) {
            const auto due = static_cast<int>((std::chrono::steady_clock::now() - start) * Players / Pause);
            for (; sent < std::min(due, commands); ++sent)
                m_clients[static_cast<std::size_t>(sent % Players)]->SendNext();
            UpdateReady();
        }
        UpdateAllUntil([](const Client& client) { return !client.IsWaiting(); });
        std::vector<Seconds> times;
        for (const auto& client : m_clients) times.insert(times.end(), client->times.begin(), client->times.end());
        std::ranges::sort(times);
        return times;
    }

private:
    void UpdateReady() {
        m_clock.Step();
        std::array<epoll_event, 256> ready;
        const int count = epoll_wait(m_ready, ready.data(), ready.size(), 0);
        for (int i = 0; i < count; ++i) m_clients[ready[static_cast<std::size_t>(i)].data.u32]->Update();
    }
    template <class Condition>
    void UpdateAllUntil(Condition condition) {
        for (bool isDone = false; !isDone;) {
            isDone = true;
            m_clock.Step();
            for (const auto& client : m_clients) {
                client->Update();
                isDone &= condition(*client);
            }
        }
    }

    FrameClock m_clock;  // or a slow machine would lose players
    ClockReplacement m_replaced{m_clock};
    GameServer m_server{{.HasComputerPlayers = false}};
    std::vector<std::unique_ptr<Client>> m_clients;
    const int m_ready = epoll_create1(0);
    std::jthread m_thread;
};

// Of the replies to 2,000 commands.
auto Replies(bool isWorst) {
    return [isWorst] {
        return Sides([isWorst, crowd = std::make_shared<Crowd>()] {
            const std::vector<Seconds> times = crowd->Play(200ms);
            Report(isWorst ? times.back() : times[times.size() / 2]);
        });
    };
}

const Bench paths[] = {
    {"server: 1,000 players, median reply", "", Replies(false)},
    {"server: 1,000 players, worst of 2,000", "", Replies(true)},
};

}  // namespace
}  // namespace Korrin::Benchmarks

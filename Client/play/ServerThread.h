// The local server on a thread of its own. Its world goes on while the game's window is minimised and makes no frames.
#pragma once
#include <future>
#include <string>
#include <thread>

#include "LocalServer/GameServer.h"

namespace Korrin::Client {

class ServerThread {
public:
    explicit ServerThread(const LocalServer::GameServer::Settings& settings)
        : m_thread([this, settings](const std::stop_token& end) { Serve(settings, end); }) {}

    // Waits for it. Raises what the server raised when it could not start.
    std::string LoginAddress() { return m_loginAddress.get_future().get(); }

private:
    void Serve(const LocalServer::GameServer::Settings& settings, const std::stop_token& end) {
        std::optional<LocalServer::GameServer> server;
        try {
            server.emplace(settings);
        } catch (...) {
            return m_loginAddress.set_exception(std::current_exception());
        }
        m_loginAddress.set_value(server->LoginAddress());
        while (!end.stop_requested()) {
            server->Wait(std::chrono::milliseconds(10));
            Guarded("The server", [&] { server->Update(); });
        }
    }

    std::promise<std::string> m_loginAddress;
    std::jthread m_thread;  // last: it uses the others
};

}  // namespace Korrin::Client

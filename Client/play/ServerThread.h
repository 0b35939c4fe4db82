// The local server on a thread of its own. Its world goes on while the game's window is minimised and makes no frames.
// When it has ended, a new one begins at the same address.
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
    void Serve(LocalServer::GameServer::Settings settings, const std::stop_token& end) {
        std::optional<LocalServer::GameServer> server;
        try {
            server.emplace(settings);
        } catch (...) {
            return m_loginAddress.set_exception(std::current_exception());
        }
        m_loginAddress.set_value(server->LoginAddress());
        settings.Port = server->LoginPort();
        while (!end.stop_requested()) {
            Guarded("The server", [&] {
                if (!server || server->World().HasEnded()) server.emplace(settings);
                server->Wait(std::chrono::milliseconds(10));
                server->Update();
            });
            if (!server) std::this_thread::sleep_for(std::chrono::seconds(1));  // somebody has taken its port for now
        }
    }

    std::promise<std::string> m_loginAddress;
    std::jthread m_thread;  // last: it uses the others
};

}  // namespace Korrin::Client

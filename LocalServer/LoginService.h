// An HTTP service on this machine: the login service of the local server, and the other end of every test that speaks
// HTTP. It serves bytes; what they mean is its user's affair.
//
//     LoginService service;
//     service.Enqueue("/api/login", {.body = Encode(reply)});
//     ... http.Send({.url = service.Url() + "/api/login"}, {}) ...
//     service.Requests().at(0).body
//
// It answers on threads of its own. Every operation may be called from any thread.
#pragma once
#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "Base/IHttpClient.h"

namespace Korrin::LocalServer {

struct ServiceRequest {
    std::string method{};
    std::string path{};
    std::string mediaType{};  // of the body, without its parameters
    std::vector<HttpHeader> headers{};
    std::string body{};  // whole, however it was sent; at most 1 MB, or it is refused
};

struct ServiceAnswer {
    int status = 200;
    std::string contentType = "application/x-protobuf";  // none is sent when this and the body are empty
    std::string body{};
    std::chrono::milliseconds delay{};
    std::vector<HttpHeader> headers{};
    bool isCut = false;  // the connection ends before the announced length is reached
};

class LoginService {
public:
    // A certificate and its key, as files, make it an https service.
    struct Identity {
        std::string certificate;
        std::string key;
    };
    explicit LoginService(std::uint16_t port = 0);  // http on 127.0.0.1; port 0 is any free one
    explicit LoginService(const Identity& identity);
    ~LoginService();  // waits for no answer that is delayed

    std::uint16_t Port() const;
    std::string Url() const;  // "http://127.0.0.1:40123"

    // Answers for this path, each given once, in their order.
    void Enqueue(const std::string& path, ServiceAnswer answer);
    // Answers whatever finds nothing in the queues. Without a handler that is a 404.
    void Handle(std::function<ServiceAnswer(const ServiceRequest&)> handler);

    std::vector<ServiceRequest> Requests() const;  // the newest thirty, in the order of their arrival

private:
    class Server;
    std::unique_ptr<Server> m_server;
};

}  // namespace Korrin::LocalServer

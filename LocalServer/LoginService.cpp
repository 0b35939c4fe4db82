#include "LocalServer/LoginService.h"

#include <httplib.h>
#include <condition_variable>
#include <deque>

#include "Base/Errors.h"

namespace Korrin::LocalServer {

class LoginService::Server {
public:
    Server(std::unique_ptr<httplib::Server> http, const std::string& scheme, std::uint16_t wantedPort = 0)
        : m_http(std::move(http)) {
        m_http->Get(".*", [this](const httplib::Request& request, httplib::Response& response) {
            Serve(request, "", response);
        });
        m_http->Post(".*", [this](const httplib::Request& request, httplib::Response& response,
                                  const httplib::ContentReader& reader) {
            // The library limits only bodies whose length is told in advance.
            std::string body;
            const bool isWhole = reader([&](const char* data, std::size_t size) {
                body.append(data, size);
                return body.size() <= LongestBody;
            });
            if (isWhole)
                Serve(request, std::move(body), response);
            else
                response.status = 413;
        });
        // A client that keeps its connection would hold up the end of the service.
        m_http->set_keep_alive_max_count(1);
        m_http->set_payload_max_length(LongestBody);
        const int port = Bind(wantedPort);
        if (port <= 0) throw IoError("No port for the HTTP service");
        m_port = static_cast<std::uint16_t>(port);
        m_url = scheme + "://127.0.0.1:" + NumberToText(port);

        m_thread = std::thread([this] { Guarded("HTTP service", [&] { m_http->listen_after_bind(); }); });
        while (!m_http->is_running()) std::this_thread::yield();  // stop() would not be heard before
    }
    ~Server() {
        m_end.request_stop();
        m_http->stop();
        m_thread.join();
    }

    std::uint16_t Port() const { return m_port; }
    const std::string& Url() const { return m_url; }

    void Enqueue(const std::string& path, ServiceAnswer answer) {
        const std::scoped_lock hold(m_lock);
        m_answers[path].push_back(std::move(answer));
    }
    void Handle(std::function<ServiceAnswer(const ServiceRequest&)> handler) {
        const std::scoped_lock hold(m_lock);
        m_handler = std::move(handler);
    }
    std::vector<ServiceRequest> Requests() const {
        const std::scoped_lock hold(m_lock);
        return {m_requests.begin(), m_requests.end()};
    }

private:
    static constexpr std::size_t LongestBody = 1 << 20, MostRequestsKept = 30;

    // Answers −1 when the port is taken.
    int Bind(std::uint16_t port) {
        if (port == 0) return m_http->bind_to_any_port("127.0.0.1");
        return m_http->bind_to_port("127.0.0.1", port) ? port : -1;
    }

    void Serve(const httplib::Request& request, std::string body, httplib::Response& response) {
        ServiceRequest received{.method = request.method, .path = request.path, .body = std::move(body)};
        for (const auto& [name, value] : request.headers) received.headers.push_back({name, value});
        const std::string contentType = request.get_header_value("Content-Type");
        received.mediaType = Trim(std::string_view(contentType).substr(0, contentType.find(';')));

        const ServiceAnswer answer = AnswerTo(received);
        if (!Wait(answer.delay)) {
            response.status = 503;  // else the library says that all went well
            return;
        }
        response.status = answer.status;
        for (const auto& [name, value] : answer.headers) response.set_header(name, value);
        if (answer.isCut)
            response.set_content_provider(answer.body.size() + 1, answer.contentType,
                                          [body = answer.body](std::size_t, std::size_t, httplib::DataSink& sink) {
                                              sink.write(body.data(), body.size());
                                              return false;
                                          });
        else if (answer.contentType.empty())
            response.body = answer.body;
        else
            response.set_content(answer.body, answer.contentType);
    }

    ServiceAnswer AnswerTo(const ServiceRequest& request) {
        std::unique_lock hold(m_lock);
        m_requests.push_back(request);
        if (m_requests.size() > MostRequestsKept) m_requests.pop_front();
        if (const auto queue = m_answers.find(request.path); queue != m_answers.end() && !queue->second.empty()) {
            ServiceAnswer answer = std::move(queue->second.front());
            queue->second.pop_front();
            return answer;
        }
        const auto handler = m_handler;
        hold.unlock();
        return handler ? handler(request) : ServiceAnswer{.status = 404};
    }

    // False when the service ends before the time is up.
    bool Wait(std::chrono::milliseconds delay) {
        std::unique_lock hold(m_lock);
        m_ending.wait_for(hold, m_end.get_token(), delay, [] { return false; });
        return !m_end.stop_requested();
    }

    const std::unique_ptr<httplib::Server> m_http;
    std::uint16_t m_port = 0;
    std::string m_url;
    std::stop_source m_end;
    std::condition_variable_any m_ending;

    mutable std::mutex m_lock;  // guards what follows
    std::map<std::string, std::deque<ServiceAnswer>> m_answers;
    std::function<ServiceAnswer(const ServiceRequest&)> m_handler;
    std::deque<ServiceRequest> m_requests;

    std::thread m_thread;
};

LoginService::LoginService(std::uint16_t port)
    : m_server(std::make_unique<Server>(std::make_unique<httplib::Server>(), "http", port)) {}
LoginService::LoginService(const Identity& identity)
    : m_server(std::make_unique<Server>(
          std::make_unique<httplib::SSLServer>(identity.certificate.c_str(), identity.key.c_str()), "https")) {}
LoginService::~LoginService() = default;

std::uint16_t LoginService::Port() const { return m_server->Port(); }
std::string LoginService::Url() const { return m_server->Url(); }
void LoginService::Enqueue(const std::string& path, ServiceAnswer answer) {
    m_server->Enqueue(path, std::move(answer));
}
void LoginService::Handle(std::function<ServiceAnswer(const ServiceRequest&)> handler) {
    m_server->Handle(std::move(handler));
}
std::vector<ServiceRequest> LoginService::Requests() const { return m_server->Requests(); }

}  // namespace Korrin::LocalServer

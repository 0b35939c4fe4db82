#include "Platform/device/HttpClient.h"

#include <netinet/in.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <sys/socket.h>
#include <unistd.h>

#include "Base/Errors.h"
#include "Base/TestFolder.h"
#include "LocalServer/LoginService.h"

namespace Korrin::Platform {
namespace {

using namespace std::chrono_literals;
using LocalServer::LoginService;
using LocalServer::ServiceRequest;

HttpResponse Ask(HttpClient& client, HttpRequest request) {
    return *PumpUntilDone(client.Send(std::move(request), {}));
}

const std::string* HeaderOf(const ServiceRequest& request, std::string_view name) {
    for (const HttpHeader& header : request.headers)
        if (EqualsIgnoreCase(header.name, name)) return &header.value;
    return nullptr;
}

TEST(HttpClient, SendsABodyWithAndWithoutItsLength) {
    LoginService service;
    service.Handle([](const ServiceRequest& request) {
        return LocalServer::ServiceAnswer{.body = "got " + NumberToText(request.body.size())};
    });
    HttpClient client;
    for (bool chunked : {false, true})
        for (std::size_t size : {0u, 10u, 300'000u}) {
            HttpRequest request{.method = "POST", .url = service.Url() + "/api/login", .chunked = chunked};
            request.headers = {{"Content-Type", "application/x-protobuf; charset=none"}};
            request.body = std::string(size, '\0');
            EXPECT_EQ(Ask(client, request).body, "got " + NumberToText(size));

            const ServiceRequest seen = service.Requests().back();
            EXPECT_EQ(seen.method, "POST");
            EXPECT_EQ(seen.path, "/api/login");
            EXPECT_EQ(seen.mediaType, "application/x-protobuf");
            EXPECT_EQ(seen.body, request.body);
            EXPECT_EQ(HeaderOf(seen, "Content-Length") == nullptr, chunked);
            EXPECT_EQ(HeaderOf(seen, "Transfer-Encoding") != nullptr, chunked);
        }
}

TEST(HttpClient, AnyStatusIsAReply) {
    LoginService service;
    service.Enqueue("/a", {.status = 500, .contentType = "text/plain; charset=utf-8", .body = "broken"});
    service.Enqueue("/a", {.contentType = ""});
    HttpClient client;

    HttpResponse reply = Ask(client, {.url = service.Url() + "/a"});
    EXPECT_EQ(reply.status, 500);
    EXPECT_FALSE(reply.IsSuccess());
    EXPECT_EQ(reply.body, "broken");
    ASSERT_TRUE(reply.Header("content-type"));
    EXPECT_EQ(*reply.Header("content-type"), "text/plain; charset=utf-8");

    reply = Ask(client, {.url = service.Url() + "/a"});
    EXPECT_TRUE(reply.IsSuccess());
    EXPECT_FALSE(reply.Header("Content-Type"));
    EXPECT_EQ(Ask(client, {.url = service.Url() + "/a"}).status, 404);
}

TEST(HttpClient, APartOfAReplyIsNone) {
    LoginService service;
    const std::string body(100'000, 'x');
    for (int i = 0; i < 2; ++i) service.Enqueue("/large", {.body = body});
    service.Enqueue("/cut", {.body = body, .isCut = true});
    HttpClient client;
    EXPECT_EQ(Ask(client, {.url = service.Url() + "/large", .replyLimit = body.size()}).body, body);
    EXPECT_THROW(Ask(client, {.url = service.Url() + "/large", .replyLimit = body.size() - 1}), IoError);
    EXPECT_THROW(Ask(client, {.url = service.Url() + "/cut"}), IoError);
}

// Also lines behind a body in pieces count as headers. The library's server writes none, so this one does it by hand.
TEST(HttpClient, EndsAReplyWhoseHeadersNeverEnd) {
    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t length = sizeof address;
    ASSERT_EQ(bind(listener, reinterpret_cast<const sockaddr*>(&address), length), 0);
    ASSERT_EQ(listen(listener, 1), 0);
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &length);

    std::size_t written = 0;
    std::jthread server([&] {
        const int peer = accept(listener, nullptr, nullptr);
        std::string text = "HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n0\r\n";
        while (written < std::size_t{64} << 20 && send(peer, text.data(), text.size(), MSG_NOSIGNAL) > 0) {
            written += text.size();
            text = "X-Line: " + std::string(1000, 'x') + "\r\n";
        }
        close(peer);
    });
    HttpClient client;
    EXPECT_THROW(Ask(client, {.url = "http://127.0.0.1:" + NumberToText(ntohs(address.sin_port))}), IoError);
    server.join();
    EXPECT_LT(written, std::size_t{32} << 20);
    close(listener);
}

TEST(HttpClient, RefusesWhatWouldTravelInClear) {
    HttpClient client;
    for (const char* url : {"http://192.0.2.1/", "http://128.0.0.1/", "http://localhost.example/", "ftp://127.0.0.1/",
                            "file:///etc/hostname", "127.0.0.1", "https://", ""}) {
        const auto task = client.Send({.url = url}, {});
        EXPECT_THROW(PumpUntilDone(task, 10s), IoError) << url;  // connecting in vain takes longer
    }
    EXPECT_THROW(Ask(client, {.url = "https://127.0.0.1/", .headers = {{"A", "b\r\nHost: other"}}}), ArgumentError);
}

// It would read all, and would look for "this machine" on its own.
TEST(HttpClient, KeepsWhatIsForThisMachineFromAProxy) {
    LoginService service, proxy;
    service.Enqueue("/", {.body = "here"});
    setenv("http_proxy", proxy.Url().c_str(), 1);
    HttpClient client;
    const std::string body = Ask(client, {.url = service.Url() + "/"}).body;
    unsetenv("http_proxy");
    EXPECT_EQ(body, "here");
    EXPECT_TRUE(proxy.Requests().empty());
}

TEST(HttpClient, FollowsOnlySafeRedirects) {
    LoginService service, other;
    other.Handle([](const ServiceRequest&) { return LocalServer::ServiceAnswer{.body = "other"}; });
    service.Enqueue("/here", {.body = "here"});
    const struct {
        std::string method;
        std::string target;
        int status;
        std::string body;
    } cases[] = {
        {"GET", "/here", 200, "here"},
        {"GET", other.Url() + "/there", 200, "other"},
        {"POST", "/here", 302, "moved"},
        {"GET", "http://192.0.2.1/", 302, "moved"},
        {"GET", "file:///etc/hostname", 302, "moved"},
        {"GET", "/start", 302, "moved"},  // round and round
    };
    HttpClient client;
    for (const auto& c : cases) {
        service.Handle([&](const ServiceRequest&) {
            return LocalServer::ServiceAnswer{.status = 302, .body = "moved", .headers = {{"Location", c.target}}};
        });
        const HttpRequest request{
            .method = c.method, .url = service.Url() + "/start", .headers = {{"X-Token", "secret"}}};
        const HttpResponse reply = Ask(client, request);
        EXPECT_EQ(reply.status, c.status) << c.target;
        EXPECT_EQ(reply.body, c.body) << c.target;
    }
    ASSERT_EQ(other.Requests().size(), 1u);
    EXPECT_FALSE(HeaderOf(other.Requests()[0], "X-Token"));
}

TEST(HttpClient, StopsAtOnce) {
    LoginService service;
    service.Handle([](const ServiceRequest&) { return LocalServer::ServiceAnswer{.delay = 1min}; });
    auto client = std::make_unique<HttpClient>();
    const HttpRequest request{.url = service.Url() + "/slow"};

    std::stop_source stop;
    const auto stopped = client->Send(request, stop.get_token());
    const auto abandoned = client->Send(request, {});
    while (service.Requests().size() < 2) std::this_thread::sleep_for(1ms);
    const auto start = std::chrono::steady_clock::now();
    std::jthread([&] { stop.request_stop(); });
    EXPECT_THROW(PumpUntilDone(stopped), Cancelled);
    EXPECT_THROW(PumpUntilDone(client->Send(request, stop.get_token())), Cancelled);
    EXPECT_FALSE(abandoned.Done());
    client.reset();
    EXPECT_THROW(PumpUntilDone(abandoned), Cancelled);
    EXPECT_LT(std::chrono::steady_clock::now() - start, 20s);  // the answer takes a minute
}

TEST(HttpClient, GivesUpOnASilentServer) {
    LoginService service;
    service.Enqueue("/", {.delay = 1min});
    HttpClient client({.silencePatience = 1s});
    EXPECT_THROW(Ask(client, {.url = service.Url() + "/"}), IoError);
}

TEST(HttpClient, ServesManyAtOnce) {
    LoginService service;
    service.Handle([](const ServiceRequest& request) { return LocalServer::ServiceAnswer{.body = request.path}; });
    HttpClient client;
    std::vector<std::jthread> threads;
    std::atomic<int> right = 0;
    for (int thread = 0; thread < 4; ++thread)
        threads.emplace_back([&, thread] {
            for (int i = 0; i < 25; ++i) {
                const std::string path = FormatText("/{0}/{1}", thread, i);
                right += Ask(client, {.url = service.Url() + path}).body == path;
            }
        });
    threads.clear();
    EXPECT_EQ(right, 100);
}

// ---- who a server is ----
// A certificate that vouches for itself, and its key.
LoginService::Identity MakeIdentity(const TestFolder& folder, const char* name, long secondsLeft) {
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    const std::unique_ptr<X509, decltype(&X509_free)> certificate(X509_new(), X509_free);
    X509* x = certificate.get();
    X509_set_version(x, X509_VERSION_3);
    X509_gmtime_adj(X509_getm_notBefore(x), -3600);
    X509_gmtime_adj(X509_getm_notAfter(x), secondsLeft);
    X509_set_pubkey(x, key.get());
    X509_NAME_add_entry_by_txt(X509_get_subject_name(x), "CN", MBSTRING_ASC,
                               reinterpret_cast<const unsigned char*>("A test"), -1, -1, 0);
    X509_set_issuer_name(x, X509_get_subject_name(x));
    const std::unique_ptr<X509_EXTENSION, decltype(&X509_EXTENSION_free)> names(
        X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, name), X509_EXTENSION_free);
    X509_add_ext(x, names.get(), -1);
    X509_sign(x, key.get(), EVP_sha256());

    const LoginService::Identity files{folder / "certificate.pem", folder / "key.pem"};
    const std::unique_ptr<FILE, decltype(&fclose)> certificateFile(fopen(files.certificate.c_str(), "w"), fclose);
    const std::unique_ptr<FILE, decltype(&fclose)> keyFile(fopen(files.key.c_str(), "w"), fclose);
    PEM_write_X509(certificateFile.get(), x);
    PEM_write_PrivateKey(keyFile.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr);
    return files;
}

TEST(HttpClient, ChecksWhoTheServerIs) {
    const struct {
        const char* name;
        long secondsLeft;
        bool isTrusted;
        bool isAccepted;
    } cases[] = {
        {"IP:127.0.0.1", 3600, true, true},
        {"IP:127.0.0.1", 3600, false, false},          // an unknown authority
        {"DNS:elsewhere.example", 3600, true, false},  // a wrong host name
        {"IP:127.0.0.1", -60, true, false},            // expired
    };
    for (const auto& c : cases) {
        const TestFolder folder;
        const auto identity = MakeIdentity(folder, c.name, c.secondsLeft);
        LoginService service(identity);
        service.Enqueue("/", {.body = "hello"});
        HttpClient client({.authorities = c.isTrusted ? identity.certificate : ""});
        const HttpRequest request{.method = "POST", .url = service.Url() + "/", .body = "password"};
        if (c.isAccepted) {
            EXPECT_EQ(Ask(client, request).body, "hello");
        } else {
            EXPECT_THROW(Ask(client, request), IoError) << c.name << " " << c.isTrusted;
            EXPECT_TRUE(service.Requests().empty());
        }
    }
}

TEST(HttpClient, DoesNotLeaveHttpsForHttp) {
    const TestFolder folder;
    const auto identity = MakeIdentity(folder, "IP:127.0.0.1", 3600);
    LoginService safe(identity), clear;
    safe.Enqueue("/", {.status = 301, .headers = {{"Location", clear.Url()}}});
    HttpClient client({.authorities = identity.certificate});
    EXPECT_EQ(Ask(client, {.url = safe.Url() + "/"}).status, 301);
    EXPECT_TRUE(clear.Requests().empty());
}

}  // namespace
}  // namespace Korrin::Platform

#include "LocalServer/LoginService.h"

#include "Platform/device/HttpClient.h"

namespace Korrin::LocalServer {
namespace {

TEST(LoginService, AnswersFromThePathsQueueFirst) {
    LoginService service;
    service.Enqueue("/a", {.body = "first"});
    service.Enqueue("/a", {.status = 503, .body = "second"});
    service.Enqueue("/b", {.body = "other"});
    service.Handle([](const ServiceRequest& request) {
        if (request.body == "fail") throw std::runtime_error("a fault in the handler");
        return ServiceAnswer{.body = request.method + request.path};
    });

    Platform::HttpClient client;
    const auto ask = [&](const std::string& path, const std::string& body) {
        const auto reply = client.Send({.method = "POST", .url = service.Url() + path + "?query", .body = body}, {});
        const HttpResponse got = *PumpUntilDone(reply);
        return NumberToText(got.status) + " " + got.body;
    };
    EXPECT_EQ(ask("/a", "1"), "200 first");
    EXPECT_EQ(ask("/b", "2"), "200 other");
    EXPECT_EQ(ask("/a", "3"), "503 second");
    EXPECT_EQ(ask("/a", "4"), "200 POST/a");
    EXPECT_EQ(ask("/a", "fail"), "500 ");

    for (const bool isChunked : {false, true}) {
        const auto sending = client.Send({.method = "POST",
                                          .url = service.Url() + "/a",
                                          .body = std::string((1 << 20) + 1, 'x'),
                                          .chunked = isChunked},
                                         {});
        EXPECT_EQ(PumpUntilDone(sending)->status, 413);
    }

    std::string seen;
    for (const ServiceRequest& request : service.Requests()) seen += request.path + request.body;
    EXPECT_EQ(seen, "/a1/b2/a3/a4/afail");

    // It is not to be filled up.
    for (int i = 0; i < 40; ++i) ask("/" + NumberToText(i), "");
    EXPECT_EQ(service.Requests().size(), 30u);
    EXPECT_EQ(service.Requests().back().path, "/39");
}

TEST(LoginService, RefusesWhatItCantAnswerBeforeItsEnd) {
    auto service = std::make_optional<LoginService>();
    service->Enqueue("/a", {.body = "late", .delay = std::chrono::minutes(1)});
    Platform::HttpClient client;
    const auto reply = client.Send({.url = service->Url() + "/a"}, {});
    while (service->Requests().empty()) std::this_thread::yield();
    service.reset();
    EXPECT_EQ(PumpUntilDone(reply)->status, 503);
}

}  // namespace
}  // namespace Korrin::LocalServer

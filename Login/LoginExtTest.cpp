/*
 * Checks both conversions on values built in place, without a device or a service. Addresses in a
 * reply are raw bytes, four for IPv4 and sixteen for IPv6, so the tests write them as byte
 * strings. Results are compared as text where that shows several fields at once.
 */
#include "Login/LoginExt.h"

#include "Base/Errors.h"
#include "Base/Text.h"

namespace Korrin::Login::Client {
namespace {

using Protobuf::Login::LoginResponse;

TEST(LoginExt, TakesTheNameOffTheEndOfThePathOnly) {
    // The word is cut only as the last part of a path, and the slash before it stays. As a host
    // name or in the middle of a path it is kept.
    const std::vector<std::pair<std::string, std::string>> cases{
        {"https://login.example/api/login", "https://login.example/api/"},
        {"https://a.example/login/v2/login", "https://a.example/login/v2/"},
        {"https://login", "https://login"},
        {"https://a.example/api/", "https://a.example/api/"},
    };
    for (const auto& [endPoint, base] : cases) EXPECT_EQ(LoginExt::GetLoginBase(endPoint), base);
}

TEST(LoginExt, LeadsToTheFirstAddress) {
    // "skip" has four bytes and would pass for an address too, so the result shows that the first
    // one was taken. 65535 is the highest port that is let through.
    const LoginResponse reply{
        .connection_params = Protobuf::Shared::ConnectionParams{.ip_addresses = {std::string("\x7F\0\0\1", 4), "skip"},
                                                                .port = 65535,
                                                                .client_secret = "c",
                                                                .server_secret = "s",
                                                                .session_id = 7}};
    const auto connect = LoginExt::GetConnectParams(reply);
    EXPECT_EQ(ToText(connect.IPEndPoint), "127.0.0.1:65535");
    // Joined in this order, swapped secrets would show as "sc7".
    EXPECT_EQ(connect.ClientSecret + connect.ServerSecret + NumberToText(connect.SessionID), "cs7");

    auto v6 = reply;
    // Fifteen zero bytes and a one are the sixteen bytes of ::1.
    v6.connection_params->ip_addresses = {std::string(15, '\0') + "\1"};
    EXPECT_EQ(ToText(LoginExt::GetConnectParams(v6).IPEndPoint), "[::1]:65535");
}

TEST(LoginExt, RefusesWhatLeadsNowhere) {
    const auto reply = [](std::vector<std::string> addresses, std::int32_t port) {
        Protobuf::Shared::ConnectionParams params{.ip_addresses = std::move(addresses), .port = port};
        return LoginResponse{.connection_params = std::move(params)};
    };
    EXPECT_THROW(LoginExt::GetConnectParams({}), ArgumentError);
    EXPECT_THROW(LoginExt::GetConnectParams(reply({}, 1)), OutOfRange);
    // Five bytes fit neither kind of address.
    EXPECT_THROW(LoginExt::GetConnectParams(reply({"12345"}, 1)), ArgumentError);
    // 65536 and -1 lie just outside the range of ports on either side.
    EXPECT_THROW(LoginExt::GetConnectParams(reply({"1234"}, 65536)), OutOfRange);
    EXPECT_THROW(LoginExt::GetConnectParams(reply({"1234"}, -1)), OutOfRange);
}

}  // namespace
}  // namespace Korrin::Login::Client

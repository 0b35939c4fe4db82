#include "Client/account/CloudSession.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <limits>

#include "Base/SteppedClock.h"
#include "Base/records/Codec.h"
#include "Client/core/Core.h"
#include "CloudSdk/Application.h"
#include "CloudSdk/session/Player.h"
#include "CloudSdk/session/Session.h"
#include "Engine/Transport/contracts/LoginMessages.h"
#include "LocalServer/LoginService.h"
#include "Platform/device/FakeDevice.h"
#include "Platform/scene/TestStage.h"

namespace Korrin::Client::CloudSession {
namespace {

TEST(CloudSessionTest, AccessIsRenewedInTimeAndNeverWithoutAPause) {
    const DateTime now = DateTime::FromUnix(1'700'000'000);
    const std::pair<std::int64_t, std::int64_t> cases[]{{3600, 2880}, {604'801, 483'840}, {0, 30}, {-5, 30}, {1, 30}};
    for (const auto& [expiresIn, seconds] : cases)
        EXPECT_EQ(ComputeNextRefresh({.expires_in = expiresIn}, now).UnixSeconds() - now.UnixSeconds(), seconds);
    EXPECT_GT(ComputeNextRefresh({.expires_in = std::numeric_limits<std::int64_t>::max()}, now), now);
}

TEST(CloudSessionTest, OnlyARefusalTakesTheAccessAway) {
    using namespace Protobuf::Login;
    using namespace std::chrono_literals;
    SteppedClock clock(Clock::System());
    const ClockReplacement replaced(clock);
    const Platform::TestDevice device;
    Platform::TestStage stage;
    LocalServer::LoginService server;
    const std::pair<OstrelRefreshResponse, bool> cases[]{{{.response = OstrelLoginResponse{.json_data = "{}"}}, true},
                                                         {{.response = OstrelRefreshFailed()}, false},
                                                         {{}, true}};
    for (const auto& [answer, isKept] : cases) {
        server.Enqueue("/api/refresh", {.body = Records::ToBytes(answer)});
        SetupOstrelSession({.login = OstrelLoginResponse{.json_data = "{}"}, .refresh_request = OstrelRefreshRequest()},
                           server.Url());
        // With the next request the answer to this one has been read.
        for (const auto count = server.Requests().size(); server.Requests().size() < count + 2; stage.Step())
            clock.Sleep(100ms);
        Nimbo::Application::Activate();  // asks for the access that there is
        Nimbo::Application::Update();
        EXPECT_EQ(Core::OstrelSession()->GetCurrentPlayer() != nullptr, isKept) << answer.response.index();
    }
    CloseOstrelSession();
}

}  // namespace
}  // namespace Korrin::Client::CloudSession

// The way into the game, and all that can keep a player from it.
#include "Base/records/Codec.h"
#include "Client/Bootstrap.h"
#include "Client/core/FPSCounter.h"
#include "Client/play/Journey.h"
#include "Login/InstallationIdentityProvider.h"
#include "Platform/scene/SceneList.h"
#include "Platform/scene/canvas/Image.h"
#include "Platform/services/LocalHelpDesk.h"
#include "Platform/services/Services.h"

namespace Korrin::Client {
namespace {

using Protobuf::Shared::SessionStatus;

int CountRequests(PlayedGame& game, std::string_view path) {
    return static_cast<int>(std::ranges::count_if(game.server->Http().Requests(),
                                                  [&](const auto& request) { return request.path.starts_with(path); }));
}

TEST_F(Journey, StandsInTheBaseASecondTimeWithoutADownload) {
    Start();
    See("Base");
    const std::int64_t player = Core::Player().Id();
    EXPECT_EQ(CountRequests(*this, "/config/"), 1);

    Start();
    EXPECT_EQ(Core::Player().Id(), player);
    EXPECT_EQ(CountRequests(*this, "/config/"), 1);
}

TEST_F(Journey, BeginsOnceWhateverSceneIsLoaded) {
    Open("Main");  // sends the player to "Boot"
    UntilInBase();
    const Bootstrap* const first = Bootstrap::Instance();
    const auto logins = CountRequests(*this, "/api/login");

    Platform::Stage::Current().Scenes().Load("Boot", Platform::LoadMode::Add);
    Step(30);
    EXPECT_EQ(Bootstrap::Instance(), first);
    EXPECT_EQ(CountRequests(*this, "/api/login"), logins);
    EXPECT_TRUE(NetworkManager::Current().IsConnected());
}

// What the player reads, and how he is back in the game once the server lets him in.
struct Refusal {
    SessionStatus status;
    std::string title;
    std::string button;  // empty: no button leads on
};
void PrintTo(const Refusal& refusal, std::ostream* out) { *out << ToText(refusal.status); }

class RefusedStart : public Journey, public testing::WithParamInterface<Refusal> {};
TEST_P(RefusedStart, SaysWhyAndLeadsBack) {
    const auto& [status, title, button] = GetParam();
    ExpectError("is not properly handed");
    server->RefuseLogins(status);
    Open();
    Until([&, title = title] { return hand.Sees(title); });
    See("Refusal");
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::GenericPopup);

    server->RefuseLogins({});
    if (button.empty()) {
        device.application->opened.clear();
        hand.Tap("Go to store");
        EXPECT_THAT(device.application->opened, testing::SizeIs(1));
        return Start();
    }
    hand.Tap(button);
    UntilInBase();
}
INSTANTIATE_TEST_SUITE_P(Journey, RefusedStart,
                         testing::Values(Refusal{SessionStatus::Maintenance, "Under Maintenance", "Reload"},
                                         Refusal{SessionStatus::Banned, "You have been banned", "Contact us"},
                                         Refusal{SessionStatus::UpdateRequired, "Update Required", ""},
                                         Refusal{SessionStatus::ClientTooNew, "Under Maintenance", "Reload"},
                                         Refusal{SessionStatus::SimultaneousLogin, "Different device connected",
                                                 "Reload"},
                                         Refusal{SessionStatus::NoCapacity, "That doesn't work", "Reload"},
                                         Refusal{SessionStatus::NoAccountFound, "That doesn't work", "Reload"}),
                         [](const auto& refusal) { return ToText(refusal.param.status); });

class LoginReply : public Journey {
protected:
    // What the service will answer next, but for what the test changes in it.
    Protobuf::Login::LoginResponse Reply() {
        const std::string identity = ToBase64(Login::InstallationIdentityProvider::GetInstallationID(0));
        return server->Login({.identifiers = {{.verification = identity}}});
    }
    void Answer(const Protobuf::Login::LoginResponse& reply) {
        server->Http().Enqueue("/api/login", {.body = Records::ToBytes(reply)});
    }
};

// The game is there before anybody could have read the message.
TEST_F(LoginReply, TellsOfAKickOverTheGame) {
    auto reply = Reply();
    reply.status = SessionStatus::KickedByAdmin;
    Answer(reply);
    Start();
    EXPECT_TRUE(hand.Sees("Continue"));
    See("Message");
    hand.Tap("Continue");
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::BaseScreen);
    EXPECT_TRUE(Core::Ready());
    EXPECT_EQ(CountRequests(*this, "/api/login"), 1);
}

// Nothing can follow from these, and the player is not left waiting.
TEST_F(LoginReply, WithoutWhatAGameNeedsIsAFailedLogin) {
    ExpectError("Login failed.");
    ExpectError("The login");
    auto withoutPlayer = Reply(), withoutCloud = Reply(), withoutServer = Reply();
    withoutPlayer.user_id.reset();
    withoutCloud.ostrel.reset();
    withoutServer.connection_params.reset();
    for (const auto& reply : {withoutPlayer, withoutCloud, withoutServer}) {
        Answer(reply);
        Open();
        Until([&] { return hand.Sees("Under Maintenance"); });
        hand.Tap("Reload");
        UntilInBase();
    }
}

TEST_F(LoginReply, ThatNeverComesIsAFailedLogin) {
    ExpectError("Login failed.");
    ExpectError("cancelled");
    server->Http().Enqueue("/api/login", {.delay = 1h});
    Open();
    Until([&] { return CountRequests(*this, "/api/login") == 1; });
    for (int second = 0; second < 61; ++second) {
        clock.Sleep(1s);  // only time in which frames are made counts
        Step();
    }
    Until([&] { return hand.Sees("Our servers are unreachable"); });
    hand.Tap("Reload");
    UntilInBase();
}
TEST_F(LoginReply, ThatComesWhileThePlayerIsElsewhereIsHeard) {
    Open();
    Until([&] { return server->Http().Requests().size() == 1; });
    clock.Sleep(5min);
    UntilInBase();
}

TEST_F(LoginReply, OfTheBannedLeadsToTheHelpDesk) {
    auto reply = Reply();
    reply.status = SessionStatus::Banned;
    Answer(reply);
    Open();
    Until([&] { return hand.Sees("You have been banned"); });
    const auto& desk = dynamic_cast<const Platform::LocalHelpDesk&>(*Platform::Services::Current().helpDesk);
    const int shown = desk.timesShown;
    hand.Tap("Contact us");
    EXPECT_EQ(desk.timesShown, shown + 1);
    EXPECT_FALSE(desk.site.address.empty());
    UntilInBase();
}

TEST_F(Journey, AsksForTheTermsOnceAndSaysWhenThatFails) {
    ExpectError("The service is out of order");
    setenv("NIMBOSDK_TOS", "fail", true);
    Open();
    Until([&] { return hand.Sees("Something went wrong. Reload to play on."); });
    See("Failure");
    Step(30);
    unsetenv("NIMBOSDK_TOS");
    Step(30);
    EXPECT_FALSE(Core::Ready());
    hand.Tap("Reload");
    UntilInBase();
}

// In the frame in which the first game opens, and the first screens go.
TEST_F(Journey, HearsWhatTheServerSaysWhileTheGameOpens) {
    Open();
    const auto kicked = Core::OnReady.Subscribe([&] {
        server->Kick(Core::Player().Id(), SessionStatus::Maintenance);
        for (int i = 0; i < 20; ++i) {
            server->Wait(1ms);
            server->Update();
        }
    });
    Until([&] { return hand.Sees("Under Maintenance"); });
    Step(30);
    EXPECT_TRUE(hand.Sees("Under Maintenance"));
}

TEST_F(Journey, SeesHowFarTheGameIs) {
    std::vector<float> seen;
    between = [&] {
        const auto* const screen = BLWScreenManager::GetOpenScreen(ScreenID::Loading);
        if (!screen) return;
        const float amount = screen->Owner().Child("Progress")->Child("Fill")->Find<Platform::Image>()->FillAmount();
        if (seen.empty() || seen.back() != amount) seen.push_back(amount);
    };
    Start();
    EXPECT_GE(seen.size(), 3u);  // of four steps two may fall into one frame, here and below
    EXPECT_TRUE(std::ranges::is_sorted(seen)) << testing::PrintToString(seen);
    seen.clear();
    Bootstrap::Instance()->ReloadGame();
    Until([] { return !Core::Ready(); });
    UntilInBase();
    EXPECT_GE(seen.size(), 2u);
    EXPECT_TRUE(std::ranges::is_sorted(seen)) << testing::PrintToString(seen);
}

TEST_F(Journey, CountsItsFrames) {
    Start();
    Core::ShowFPS();
    EXPECT_TRUE(FPSCounter::Instance());
}

// Only where the player has chosen the server himself.
TEST_F(Journey, RenewsItsAccessToTheCloudAtAChosenServer) {
    ExpectError("Jump in timestamps too large");  // where a packet was still on its way when it fell asleep
    Start();
    clock.Sleep(24h);
    Until([] { return !Core::Ready(); });
    UntilInBase();
    EXPECT_EQ(CountRequests(*this, "/api/refresh"), 0);

    Bootstrap::Instance()->SetServerURI(server->LoginAddress());
    Bootstrap::Instance()->StartLogin(ServerEnvironment{.name = "test", .end_point = server->LoginAddress()});
    UntilInBase();
    clock.Sleep(24h);
    Until([&] { return CountRequests(*this, "/api/refresh") == 1; });
}

}  // namespace
}  // namespace Korrin::Client

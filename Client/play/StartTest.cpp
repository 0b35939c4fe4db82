// The way into the game, and all that can keep a player from it.
#include "Base/records/Codec.h"
#include "Client/Bootstrap.h"
#include "Client/play/Journey.h"
#include "Login/InstallationIdentityProvider.h"
#include "Platform/scene/SceneList.h"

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
INSTANTIATE_TEST_SUITE_P(
    Journey, RefusedStart,
    testing::Values(Refusal{SessionStatus::Maintenance, "Under Maintenance", "Reload"},
                    Refusal{SessionStatus::Banned, "You have been banned", "Contact us"},
                    Refusal{SessionStatus::UpdateRequired, "Update Required", ""},
                    Refusal{SessionStatus::ClientTooNew,
                            "This version of the game is newer than our servers. Try again later.", ""},
                    Refusal{SessionStatus::SimultaneousLogin, "Different device connected", "Reload"},
                    Refusal{SessionStatus::NoCapacity, "Error", "Reload"},
                    Refusal{SessionStatus::NoAccountFound, "Error", "Reload"}),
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
    Until([&] { return hand.Sees("Under Maintenance"); });
    hand.Tap("Reload");
    UntilInBase();
}

// Only where the player has chosen the server himself.
TEST_F(Journey, RenewsItsAccessToTheCloudAtAChosenServer) {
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

// Who plays here, as whom, and where: identities, consents and environments.
#include <thread>

#include "Base/Crypto.h"
#include "Client/Bootstrap.h"
#include "Client/account/AccountConflict.h"
#include "Client/account/EnvironmentScreen.h"
#include "Client/account/LinkedAccountScreen.h"
#include "Client/account/PrivacyScreen.h"
#include "Client/core/server/ServerCmds.h"
#include "Client/play/Journey.h"
#include "Client/screens/LegalScreen.h"
#include "CloudSdk/Application.h"
#include "CloudSdk/session/Session.h"
#include "Login/InstallationIdentityProvider.h"
#include "Platform/input/Input.h"
#include "Platform/scene/Stage.h"

namespace Korrin::Client {
namespace {

class Accounts : public Journey {
protected:
    Accounts() { ExpectError("another login attempt canceled this one"); }

    // The player signs in at the other service from now on, whenever he is asked.
    void SignIn(const std::string& id) {
        device.playGames->user = {id, "Ada"};
        device.playGames->answers.assign(100, {true, ""});
    }
    std::int64_t AddAccount(const std::string& name, const std::string& id) {
        using namespace Protobuf::Login;
        const auto reply = server->Login({.identifiers = {{.provider_type = ProviderType::GooglePlay,
                                                           .auth_id = id,
                                                           .verification = GooglePlayRequest{}}},
                                          .initial_user_name = name});
        return reply.user_id.value();
    }
};

TEST_F(Accounts, LinksAndUnlinks) {
    Start();
    LinkedAccountScreen::Open();
    See("Off");
    hand.Tap("Off", "Play Games");  // the player doesn't sign in
    Step(30);
    EXPECT_FALSE(hand.Sees("On"));
    SignIn("g-1");
    hand.Tap("Off", "Play Games");
    Until([&] { return hand.Sees("On"); });
    See("On");
    hand.Tap("On", "Play Games");
    Until([&] { return !hand.Sees("On"); });
}

// The answer comes when the screen that asked is gone, and not only hidden.
TEST_F(Accounts, LinksThoughTheScreenWasClosedMeanwhile) {
    Start();
    LinkedAccountScreen::Open();
    device.playGames->user = {"g-2", "Ada"};
    device.playGames->answers.clear();
    hand.Tap("Off", "Play Games");
    ASSERT_TRUE(device.playGames->waiting);
    hand.Back();
    Step(30);
    BLWScreenManager::GarbageCollect();
    Step(2);
    ASSERT_EQ(BLWScreenManager::GetScreen(ScreenID::LinkedAccounts), nullptr);

    const std::size_t asked = server->Http().Requests().size();
    std::exchange(device.playGames->waiting, {})(true, "");
    Until([&] { return server->Http().Requests().size() > asked; });
    Step(30);
    LinkedAccountScreen::Open();
    Until([&] { return hand.Sees("On"); });
}

TEST_F(Accounts, ReadsTheTerms) {
    Start();
    const auto areOpen = std::make_shared<bool>();
    Nimbo::Application::SetLogger(
        [=](const std::string& line) { *areOpen |= line.find("privacy pages") != line.npos; });
    LegalScreen::Open();
    See("Legal");
    hand.Tap("Read them");
    Until([&] { return *areOpen; });
    Nimbo::Application::SetLogger(nullptr);
}

// One that began on this device, and one from another, where the same friend signed in.
TEST_F(Accounts, OfTwoThePlayerChoosesOne) {
    server->Login(
        {.identifiers = {{.verification = ToBase64(Login::InstallationIdentityProvider::GetInstallationID(0))}}});
    const std::int64_t second = AddAccount("Eve", "g-1");
    SignIn("g-1");
    Open();
    Until([] { return BLWScreenManager::TopmostID() == ScreenID::AccountConflict; });
    See("Choice");
    hand.Tap("Keep this one", "Eve");
    UntilInBase();
    EXPECT_EQ(Core::Player().Id(), second);

    Start();  // and is not asked again
    EXPECT_EQ(Core::Player().Id(), second);
}

TEST_F(Accounts, AConflictIsSettledByTheChoice) {
    Start();
    const std::int64_t other = AddAccount("Eve", "g-1");
    SignIn("g-1");
    LinkedAccountScreen::Open();
    hand.Tap("Off", "Play Games");
    Until([] { return BLWScreenManager::TopmostID() == ScreenID::AccountConflict; });
    See("Conflict");
    hand.TapAt({100, 100});  // beside it
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::AccountConflict);

    ServerCmds::SetDefenceHero("u_rambo.1");  // which the first account never hears of
    hand.Tap("Keep this one", "Eve");
    EXPECT_FALSE(ServerCmds::IsSetDefenceHeroPending());
    UntilInBase();
    EXPECT_EQ(Core::Player().Id(), other);
    EXPECT_EQ(Me().PlayerName().Name, "Eve");
}

TEST_F(Accounts, PlaysElsewhereAsSomebodyElse) {
    Start();
    const std::int64_t first = Core::Player().Id();
    const auto open = [&] {
        EnvironmentScreen::Open({.environments = {{.name = "Here", .end_point = server->LoginAddress()},
                                                  {.name = "Nowhere", .end_point = "http://127.0.0.1:1/api/login"}}});
    };
    open();
    hand.Tap("Third");
    See("Environments");
    hand.Tap("Here");
    EXPECT_FALSE(Core::Ready());
    UntilInBase();
    EXPECT_NE(Core::Player().Id(), first);
    EXPECT_EQ(device.preferences->GetInt("korrin.login.player_number"), 2);

    open();  // it remembers both
    hand.Tap("First");
    Platform::Stage::Current().Inputs().KeyUp(Platform::Key::Return);
    Until([] { return !Core::Ready(); });
    UntilInBase();
    EXPECT_EQ(Core::Player().Id(), first);
}

// The answer comes on a thread of the cloud library. It loads the game once more, and there is still one.
TEST_F(Accounts, ConsentsAndGoesOn) {
    Start();
    const auto consents = Nimbo::Consents::New(*Core::OstrelSession());
    std::optional<Nimbo::Consents::Consent> consent;
    consents->GetConsents(
        "", [&](const auto& all) { consent.emplace(all.at(0)); }, [](auto, const std::string&) {});
    Until([&] { return consent.has_value(); });
    PrivacyScreen::Open(*consent);
    See("Consent");
    int loads = 0;
    const auto listening = Core::OnReady.Subscribe([&] { ++loads; });
    hand.Tap("Accept");
    EXPECT_EQ(device.preferences->GetText("GDPRApproved"), "true");
    {
        const std::jthread elsewhere([](const std::stop_token& end) {
            while (!end.stop_requested()) Nimbo::Application::Update();
        });
        Until([&] { return loads == 1; });
    }
    UntilInBase();
    ServerCmds::SetDefenceHero("u_rambo.1");
    Until([] { return !ServerCmds::IsSetDefenceHeroPending(); });
    EXPECT_EQ(loads, 1);
}

}  // namespace
}  // namespace Korrin::Client

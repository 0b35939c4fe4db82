// The way into the game, and all that can keep a player from it.
#include "Base/records/Codec.h"
#include "Client/Bootstrap.h"
#include "Client/play/Journey.h"
#include "LocalServer/GameConfig.h"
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
    for (int i = 0; i < 30; ++i) Step();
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

}  // namespace
}  // namespace Korrin::Client

#include "Login/GooglePlayGamesIdentityProvider.h"

#include "Login/TestLogin.h"

namespace Korrin::Login {
namespace {

using testing::ElementsAre;

class GooglePlayGamesTest : public LoginTest {
protected:
    void Start() {
        const auto starting = provider.Startup([this] { ++pauses; }, {});
        PumpUntilDone(starting);
    }

    GooglePlayGamesIdentityProvider provider;
    int pauses = 0;
};

TEST_F(GooglePlayGamesTest, TakesOverASignInWithoutAsking) {
    device.playGames->user = {"g-1", "Ada"};
    device.playGames->authCode = "secret code";
    device.playGames->answers = {{true, ""}};
    Start();
    Start();  // holds the identity already
    EXPECT_THAT(device.playGames->signIns, ElementsAre(true));
    EXPECT_EQ(pauses, 0);
    EXPECT_EQ(provider.PublicUserName(), "Ada");

    const Identifier identifier = provider.GetIdentifier();
    EXPECT_EQ(identifier.auth_id, "g-1");
    const auto& proof = std::get<Protobuf::Login::GooglePlayRequest>(identifier.verification);
    EXPECT_EQ(proof.single_use_token, "secret code");
    EXPECT_EQ(proof.bundle_id, "korrin.test");

    PumpUntilDone(provider.Signout({}));
    EXPECT_EQ(device.playGames->signOuts, 1);
    EXPECT_EQ(provider.GetIdentifier().auth_id, std::nullopt);
    EXPECT_EQ(provider.GetIdentifier().verification.index(), 0u);
}

TEST_F(GooglePlayGamesTest, AsksThePlayerOtherwise) {
    device.playGames->user = {"g-1", "Ada"};
    device.playGames->answers = {{false, "no consent"}, {true, ""}};
    Start();
    EXPECT_THAT(device.playGames->signIns, ElementsAre(true, false));
    EXPECT_EQ(pauses, 1);
    EXPECT_EQ(provider.GetIdentifier().auth_id, "g-1");
    EXPECT_THAT(log, ElementsAre("GPGS: Silent authenticate failed: PlayGamesPlatform.Authenticate: error: no consent; "
                                 "trying non-silent"));
}

TEST_F(GooglePlayGamesTest, GoesWithoutAnIdentity) {
    device.playGames->answers = {{true, ""}, {false, "cancelled"}};  // the first without a user
    Start();
    EXPECT_EQ(provider.GetIdentifier().auth_id, std::nullopt);
    EXPECT_EQ(provider.PublicUserName(), std::nullopt);
    EXPECT_THAT(log, ElementsAre("GPGS: Silent authenticate failed: PlayGamesPlatform.Authenticate: success, but no "
                                 "user id available; trying non-silent",
                                 "GPGS: Authenticate failed: PlayGamesPlatform.Authenticate: error: cancelled"));
}

}  // namespace
}  // namespace Korrin::Login

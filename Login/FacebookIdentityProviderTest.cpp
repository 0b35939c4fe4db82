#include "Login/FacebookIdentityProvider.h"

#include "Base/Errors.h"
#include "Login/TestLogin.h"

namespace Korrin::Login {
namespace {

using testing::ElementsAre;

class FacebookTest : public LoginTest {
protected:
    std::string SignIn() {
        const auto signingIn = provider.Signin([this] { ++pauses; }, {});
        try {
            PumpUntilDone(signingIn);
        } catch (const Failure& failure) {
            return failure.what();
        }
        const Identifier identifier = provider.GetIdentifier();
        return identifier.auth_id.value_or("nobody");
    }

    FacebookIdentityProvider provider{"app"};
    int pauses = 0;
};

TEST_F(FacebookTest, NeedsAnAppAndPermissions) {
    const auto parameterAtFault = [](const std::string& appId, std::vector<std::string> permissions) {
        try {
            FacebookIdentityProvider(appId, std::move(permissions));
        } catch (const OutOfRange& error) {
            return error.parameter + ": " + error.what();
        }
        return std::string();
    };
    EXPECT_EQ(parameterAtFault(" ", {"email"}), "appId: Facebook app ID required");
    EXPECT_EQ(parameterAtFault("app", {}), "permissions: Must request at least one permission");
}

TEST_F(FacebookTest, TakesOverALoginWithoutADialog) {
    device.facebook->current = {"f-1", "secret text"};
    EXPECT_EQ(SignIn(), "f-1");
    EXPECT_EQ(std::get<Protobuf::Login::FacebookRequest>(provider.GetIdentifier().verification).access_token,
              "secret text");
    EXPECT_TRUE(device.facebook->logins.empty());
    EXPECT_EQ(pauses, 0);

    device.facebook->hide(true);  // the game has the focus
    EXPECT_EQ(pauses, 0);
    device.facebook->hide(false);
    EXPECT_EQ(pauses, 1);

    PumpUntilDone(provider.Signout({}));
    PumpUntilDone(provider.Signout({}));
    EXPECT_EQ(device.facebook->logOuts, 1);
    EXPECT_EQ(provider.GetIdentifier().auth_id, std::nullopt);
}

TEST_F(FacebookTest, AsksThePlayerOtherwise) {
    device.facebook->login = {.isCancelled = true, .error = "ignored"};
    EXPECT_EQ(SignIn(), "FB.LogInWithReadPermission: Cancelled");
    device.facebook->login = {.error = "no network"};
    EXPECT_EQ(SignIn(), "FB.LogInWithReadPermission: no network");
    device.facebook->login = {.token = Platform::FacebookToken{"f-2", "secret text"}};
    EXPECT_EQ(SignIn(), "f-2");
    EXPECT_EQ(pauses, 3);
    EXPECT_THAT(device.facebook->logins.back(), ElementsAre("public_profile"));
}

TEST_F(FacebookTest, FailsWhenThePlatformDoesNotStart) {
    device.facebook->canInitialise = false;
    EXPECT_EQ(SignIn(), "FB init failed");
}

}  // namespace
}  // namespace Korrin::Login

/*
 * Runs the provider on the preferences of a test device. Tests plant values there or read back
 * what the provider left, and the fixture's teardown then searches the log for secrets. Teardown
 * knows the secrets still stored by then, so a test that deletes some has to list them in hidden
 * itself.
 */
#include "Login/InstallationIdentityProvider.h"

#include "Base/Crypto.h"
#include "Login/TestLogin.h"

namespace Korrin::Login {
namespace {

using InstallationIdentityProviderTest = LoginTest;
using Provider = InstallationIdentityProvider;

const std::string Key = "korrin.login.installation_id_";

TEST_F(InstallationIdentityProviderTest, MakesASecretForEachPlayerNumberOnce) {
    const std::string id = Provider::GetInstallationID(2);
    ASSERT_EQ(id.size(), 36u);
    // The length 4 is needed because the text holds zero bytes, at which it would otherwise end.
    EXPECT_EQ(id.substr(32), std::string("\2\0\0\0", 4));
    EXPECT_EQ(Provider::GetInstallationID(2), id);
    EXPECT_NE(Provider::GetInstallationID(3).substr(0, 32), id.substr(0, 32));

    // A second reader of the file finds the secret only if it was saved, not just set in memory.
    const Platform::FilePreferences nextRun(device.folder / "preferences.json");
    EXPECT_EQ(nextRun.GetText(Key + "2"), ToBase64(id));

    const Identifier identifier = Provider(2).GetIdentifier();
    EXPECT_EQ(identifier.auth_id, "");
    EXPECT_EQ(std::get<std::string>(identifier.verification), ToBase64(id));
}

TEST_F(InstallationIdentityProviderTest, ReplacesWhatIsNoSecret) {
    for (const std::string damaged : {"", "  ", "not Base64!"}) {
        device.preferences->SetText(Key + "0", damaged);
        EXPECT_EQ(Provider::GetInstallationID(0).size(), 36u) << damaged;
        // 36 bytes make 36 / 3 * 4 = 48 characters of Base64, so a full secret has replaced the
        // damaged text.
        EXPECT_EQ(Preference(Key + "0").size(), 48u) << damaged;
    }
}

TEST_F(InstallationIdentityProviderTest, ForgetsTheFirstFourPlayerNumbers) {
    // Number 4 is the first one past the range of the reset, so its key has to stay.
    for (const int number : {0, 3, 4}) hidden.push_back(ToBase64(Provider::GetInstallationID(number)));
    Provider::ResetInstallationID();
    EXPECT_FALSE(device.preferences->HasKey(Key + "0"));
    EXPECT_FALSE(device.preferences->HasKey(Key + "3"));
    EXPECT_TRUE(device.preferences->HasKey(Key + "4"));
    // Numbers 1 and 2 have no key here and so leave no line.
    EXPECT_THAT(log, testing::ElementsAre("removing the installation id of login number 0",
                                          "removing the installation id of login number 3"));
}

TEST_F(InstallationIdentityProviderTest, NamesTheKeychainAfterTheResets) {
    EXPECT_EQ(Provider::GetKeychainID(), "korrin_device_");
    device.preferences->SetInt("korrin.login.reset_count", 3);
    EXPECT_EQ(Provider::GetKeychainID(), "korrin_device_3_");
}

}  // namespace
}  // namespace Korrin::Login

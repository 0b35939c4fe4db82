/*
 * Takes identities through saving, loading and clearing on a test device, with both readable and
 * damaged text under the key. The fixture collects the log, so the tests can compare its lines,
 * and its teardown makes sure that no token stands in them.
 */
#include "Login/PrefsIdentityPersistence.h"

#include "Base/Errors.h"
#include "Login/TestLogin.h"

namespace Korrin::Login {
namespace {

using PrefsIdentityPersistenceTest = LoginTest;

// The token contains the word that teardown looks for in the log. "test" has no identities, and
// the expected log therefore has no line for it.
const IdentityStorage Stored{.Environments = {{"prod",
                                               {.Identities = {{"GooglePlay", {.AuthId = "g", .AuthToken = "secret t"}},
                                                               {"Facebook", {.AuthId = "f"}}}}},
                                              {"test", {}}}};

TEST_F(PrefsIdentityPersistenceTest, KeepsIdentitiesBetweenRuns) {
    PrefsIdentityPersistence persistence;
    for (const std::string nothing : {"", " \n"}) {
        device.preferences->SetText("korrin.identities", nothing);
        EXPECT_TRUE(persistence.Load().Environments.empty());
    }
    persistence.Save(Stored);
    // Comparing the encoded bytes covers the tokens as well, which the log leaves out.
    EXPECT_EQ(Records::ToBytes(persistence.Load()), Records::ToBytes(Stored));
    const Platform::FilePreferences nextRun(device.folder / "preferences.json");
    EXPECT_EQ(nextRun.GetText("korrin.identities"), Stored.Serialize());
}

TEST_F(PrefsIdentityPersistenceTest, ForgetsThemAndSaysWhichTheyWere) {
    PrefsIdentityPersistence persistence;
    persistence.Save(Stored);
    // After the clearing, teardown can't find this text in the preferences any more, so it is
    // listed here.
    hidden.push_back(Stored.Serialize());
    PrefsIdentityPersistence::ClearPrefIdentities();
    EXPECT_TRUE(persistence.Load().Environments.empty());
    EXPECT_THAT(log, testing::ElementsAre("stored identity: environment prod, provider GooglePlay, auth id g",
                                          "stored identity: environment prod, provider Facebook, auth id f"));
}

TEST_F(PrefsIdentityPersistenceTest, ForgetsWhatItCannotRead) {
    // The second text has padding in its middle. The third is well-formed Base64, so its error
    // comes from the bytes inside.
    for (const std::string damaged : {"no Base64!", "CgA=CgA=", "Cv8="}) {
        device.preferences->SetText("korrin.identities", damaged);
        EXPECT_THROW(PrefsIdentityPersistence().Load(), FormatError) << damaged;
        PrefsIdentityPersistence::ClearPrefIdentities();
        EXPECT_FALSE(device.preferences->HasKey("korrin.identities")) << damaged;
    }
}

}  // namespace
}  // namespace Korrin::Login

/*
 * Gives the stock only after the screen is open, so the labels it looks for depend on the refill
 * that an inventory change sets off.
 */
#include "Client/screens/ResourcesBreakdownScreen.h"

#include "Client/core/TestGame.h"
#include "Client/core/TestPicture.h"
#include "Client/screens/Components.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Engine/Core/economy/StructureOps.h"

namespace Korrin::Client {
namespace {

struct ResourcesBreakdownScreenTest : TestGame {
    ResourcesBreakdownScreenTest() : TestGame(AddScreenComponents) {}
};

TEST_F(ResourcesBreakdownScreenTest, PartsWhatIsSafeFromWhatCanBeLooted) {
    BLWScreenManager::Show(ScreenID::ResourcesBreakdownScreen);
    const int vault =
        Rules::StructureOps::GetVaultLimit(Core::Config(), Core::Player(), Rules::CapabilityEffect::VaultLimitA);
    // With an empty vault there would be no split to see.
    ASSERT_GT(vault, 0);
    Give("t_rss_token_a", 111);
    Give("t_rss_a", vault + 2222);
    EXPECT_TRUE(hand.Sees("2,222"));
    EXPECT_TRUE(hand.Sees("111"));
    stage.StepSeconds(0.3f);
    ShowPicture(stage, "Resources");
    // This sets the amount and does not add to it: 333 and the 111 tokens from before make the 444
    // below.
    Give("t_rss_a", 333);
    EXPECT_TRUE(hand.Sees("333"));
    EXPECT_TRUE(hand.Sees("444"));  // in all
    EXPECT_THAT(stage.TakeErrors(), testing::IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client

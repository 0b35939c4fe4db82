/*
 * Checks how many items are offered, which questions come before a use, and when the popup goes
 * away by itself. The upgrade tests start real work through the server commands, set its end by
 * hand, and then tap through the popup. What the callbacks did is collected in one text, so that
 * its order and amounts can be compared at once. The army test changes the client's state directly
 * and looks whether the popup stays open for one step.
 */
#include "Client/screens/UseItemPopup.h"

#include "Client/core/GenericPopup.h"
#include "Client/core/TestGame.h"
#include "Client/core/state/WritableState.h"
#include "Client/screens/Components.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/ItemOps.h"
#include "Engine/Core/economy/TimeSkip.h"
#include "Engine/Core/economy/UpgradeOps.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/world/GameState.h"

namespace Korrin::Client {
namespace {

using namespace std::chrono_literals;
using Rules::ItemType;
using Rules::Strings::ITEM_TIME_SKIP;
using testing::IsEmpty;

TEST(UseItemPopupAmountTest, IsTheNearestNumberThatThePlayerHas) {
    // Covers both sides of the half (2101 and 2100), too few items held, none held, durations that
    // make no sense, and work with no time left, which still offers one.
    const struct {
        int held;
        std::int64_t left;
        int seconds, amount;
    } cases[] = {
        {5, 2400, 600, 4},  {5, 2399, 600, 4}, {5, 2101, 600, 4},  {5, 2100, 600, 3},  // half an item isn't worth it
        {5, 5400, 3600, 1}, {5, 10, 3600, 1},  {3, 90000, 600, 3}, {0, 600, 600, 0},
        {5, 600, 0, 0},     {5, 600, -1, 0},   {5, 0, 600, 1},
    };
    for (const auto& [held, left, seconds, amount] : cases)
        EXPECT_EQ(UseItemPopup::AmountOfUse(held, left, seconds), amount) << held << " " << left << " " << seconds;
}

struct UseItemPopupTest : TestGame {
    UseItemPopupTest() : TestGame(AddScreenComponents) {}

    // An upgrade that still takes so long, and the items for it as the building offers them.
    void OpenForUpgrade(std::int64_t seconds) {
        // Takes the first structure that the rules allow to be upgraded. Once it is found, the
        // others are not tested any more.
        for (Rules::Structure& each : Core::Writable::Player().Structures())
            if (!structure && Rules::UpgradeOps::TestUpgrade(each, Core::Config(), Core::Player()) == Rules::Status::OK)
                structure = Share(each);
        ServerCmds::Upgrade(*structure);
        EXPECT_TRUE(Until([&] { return structure->IsUpgradeInProgress(); }));
        const std::int64_t now = Core::Now();
        // The client and the server each have their own copy. Both get the same times, or they
        // would disagree about when the upgrade ends.
        for (Rules::Structure* const side : {structure.get(), PlayerAtServer().GetStructureWithGuid(structure->Id())})
            side->SetTimes({seconds, seconds, now, now + seconds});

        // The unknown item in the list has to be dropped by Open with no more than a warning: the
        // first test below expects no errors.
        UseItemPopup::Open({.title = "ui.use_item.time_skip_title",
                            .layout = "time skip",
                            .items = {"t_time_skip_structure_upgrade", "t_unknown", std::string(ITEM_TIME_SKIP)},
                            .itemType = ItemType::TimeSkip,
                            .ok = [this](const auto& item, bool buys, int amount) { SkipTime(item, buys, amount); },
                            .finished = [this] { done += "finished"; },
                            .structure = structure});
    }
    void SkipTime(const std::string& item, bool purchase, int amount) {
        done += FormatText(purchase ? "buys {0}, " : "uses {0}, ", amount);
        ServerCmds::SkipTime(
            *structure, {.TimeSkipItem = item, .Amount = static_cast<std::uint64_t>(amount), .Purchase = purchase});
        // Waits for the answer, so that the next tap meets the times and the inventory after this
        // use.
        EXPECT_TRUE(Until([] { return !ServerCmds::IsSkipTimePending(); }));
    }
    static bool IsOpen(ScreenID id) { return BLWScreenManager::GetOpenScreen(id) != nullptr; }

    std::shared_ptr<Rules::Structure> structure;
    std::string done;
};

TEST_F(UseItemPopupTest, AfterTheFirstItemOffersAllThatAreStillOfUse) {
    // With 1500 seconds to go, the first hourglass of 300 leaves 1200. That is worth four more, so
    // the button says x4 although five are still held, and those four finish the work.
    Give(ITEM_TIME_SKIP, 6);
    OpenForUpgrade(1500);
    hand.Tap("Use", "6");
    ShowPicture(stage, "UseItems");
    hand.Tap("x4");
    EXPECT_TRUE(Until([] { return !IsOpen(ScreenID::ItemsPointOfUse); }));
    EXPECT_EQ(done, "uses 1, uses 4, finished");
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(UseItemPopupTest, AsksBeforeTimeIsWastedAndBeforeItBuys) {
    Give("t_time_skip_structure_upgrade", 0);  // nobody sells it
    Give(ITEM_TIME_SKIP, 0);
    OpenForUpgrade(200);
    // None is held, so this tap must do nothing: no question, and no use noted.
    hand.Tap("Use");
    EXPECT_FALSE(IsOpen(ScreenID::GenericPopup));
    hand.Tap("Buy and use");
    // The hourglass skips 300 seconds and 200 are left, which wastes 100.
    EXPECT_TRUE(hand.Sees("This skips 1m 40s more than is left."));
    hand.Tap("No");
    // The refusal used nothing and left the popup open, so the same item can be chosen again.
    EXPECT_EQ(done, "");
    hand.Tap("Buy and use");
    hand.Tap("Yes");
    // The second question follows the first: agreeing to the waste is not yet agreeing to the
    // price.
    EXPECT_TRUE(hand.Sees("Hourglass, 5m: it costs gold, and is used at once."));
    hand.Tap("Yes");
    EXPECT_TRUE(Until([] { return !IsOpen(ScreenID::ItemsPointOfUse); }));
    EXPECT_EQ(done, "buys 1, finished");
}

TEST_F(UseItemPopupTest, TakesItsQuestionWithItWhenTheWorkIsDone) {
    Give(ITEM_TIME_SKIP, 1);
    OpenForUpgrade(200);
    hand.Tap("Use", "Hourglass, 5m");
    EXPECT_TRUE(IsOpen(ScreenID::GenericPopup));
    // Jumps past the end of the 200 seconds while the question is still unanswered. The popup has
    // to close both, and since only the end is noted, the hourglass was not used.
    clock.Step(300s);
    EXPECT_TRUE(Until([] { return !IsOpen(ScreenID::ItemsPointOfUse); }));
    EXPECT_FALSE(IsOpen(ScreenID::GenericPopup));
    EXPECT_EQ(done, "finished");
}

TEST_F(UseItemPopupTest, LeavesAMessageWhenTheWorkIsDone) {
    OpenForUpgrade(200);
    // The same kind of popup as a question, but with nothing to decide, so it has to outlast the
    // one below it.
    GenericPopup::Open("Another device", "", "reload");
    clock.Step(300s);
    EXPECT_TRUE(Until([] { return !IsOpen(ScreenID::ItemsPointOfUse); }));
    EXPECT_TRUE(hand.Sees("Another device"));
}

TEST_F(UseItemPopupTest, ClosesWhenTheArmyCantBeCalledAnyMore) {
    const auto out = [] {
        // An army on its way for 60 seconds, known to the client's state alone, since no server is
        // needed to watch it.
        const auto army = Rules::OutArmy::NewTraveling(Core::Player().Id(), Core::TimeNow(), Rules::Duration(60));
        Core::Writable::GameState().Armies().Add(army->Id(), army);
        return army;
    };
    const auto isOpenFor = [&](const std::shared_ptr<Rules::OutArmy>& army, ItemType type) {
        UseItemPopup::Open({.title = "ui.use_item.recall.title",
                            .items = Rules::ItemOps::GetItemsForRecall(),
                            .itemType = type,
                            .army = army});
        // The popup opens in any case. Only the frame after it finds out that the army doesn't
        // fit, and closes it.
        Step();
        return IsOpen(ScreenID::ItemsPointOfUse);
    };
    const auto army = out(), other = out();
    EXPECT_TRUE(isOpenFor(army, ItemType::Recall));
    EXPECT_FALSE(isOpenFor(army, ItemType::Retreat));  // it doesn't fight
    // A recalled army is no longer going out, so there is nothing left to recall.
    army->SetRecalled(Core::TimeNow());
    EXPECT_FALSE(isOpenFor(army, ItemType::Recall));
    EXPECT_TRUE(isOpenFor(other, ItemType::Recall));
    // The test still holds the army itself, but the state doesn't, and that must be enough to
    // close the popup.
    Core::Writable::GameState().Armies().Remove(other->Id());
    Step();
    EXPECT_FALSE(IsOpen(ScreenID::ItemsPointOfUse));
}

}  // namespace
}  // namespace Korrin::Client

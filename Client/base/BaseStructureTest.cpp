/*
 * Checks what a building answers about its work, what a tap does to it and which layout its visual
 * shows. State puts the answers and the layout into one string, so a single expectation covers
 * them together. Time moves in two ways: Later steps the game's clock, for work and upgrades,
 * while the stage's frames pass the short waits after a tap. What the server is asked for shows up
 * later, hence the Until around such checks.
 */
#include "Client/base/BaseStructure.h"

#include "Client/base/TestBase.h"
#include "Client/base/buildings/StructureResource.h"
#include "Client/core/state/GameStateNotification.h"
#include "Client/core/state/WritableState.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Utils/widgets/BLWLayout.h"

namespace Korrin::Client {
namespace {

using namespace std::chrono_literals;
using testing::IsEmpty;

struct BaseStructureTest : TestBase {
    // What a building answers, and the layout of its visual.
    static std::string State(int slot) {
        const BaseStructure& view = View(slot);
        std::string state;
        const auto add = [&state](bool answer, std::string_view word) {
            if (answer) (state += word) += ' ';
        };
        // The words come in this order with a space after each, so a building that answers no to
        // everything gives just "- " and the layout.
        add(view.CanBeUpgraded(), "upgradable");
        add(view.IsUpgrading(), "upgrading");
        add(view.IsIdle(), "idle");
        add(view.IsWorking(), "working");
        add(view.CanCollectWork(), "ready");
        add(view.IsWorkFinished(), "finished");
        add(view.CanProduce(), "can produce");
        // The visual is the last child of the building's object.
        const auto& layout = *view.Owner().Children().back()->Find<BLWLayout>();
        return state + "- " + layout.LayoutNames()[static_cast<std::size_t>(layout.EnabledLayout())];
    }
    void Later(std::chrono::seconds span) {
        clock.Step(span);
        Step();
        Step();
    }
};

TEST_F(BaseStructureTest, EachKindAnswersForItsWork) {
    EXPECT_EQ(State(TownHall), "upgradable - Idle");
    EXPECT_EQ(State(Academy), "upgradable - Idle");
    EXPECT_EQ(State(Barracks), "upgradable idle can produce - Idle");
    EXPECT_EQ(State(Hospital), "upgradable - Idle");
    EXPECT_EQ(State(Site), "upgradable working finished - Idle");
    EXPECT_EQ(State(Locked), "working finished - Locked");
    EXPECT_EQ(State(Foundry), "upgradable working ready - Production_Active");

    Train(10);
    Later(2s);  // the server's clock may be ahead by a part of a second
    EXPECT_EQ(State(Barracks), "working - Production_Active");
    EXPECT_EQ(View(Barracks).GetWorkTimer().back(), 's');
    EXPECT_GT(View(Barracks).GetProgress(), 0);

    StartUpgrade(TownHall);
    StartUpgrade(Hospital);
    EXPECT_EQ(State(TownHall), "upgradable upgrading - Construction_Active");

    Later(10h);
    // The work is done but not collected, so the barracks are not idle yet.
    EXPECT_EQ(State(Barracks), "working ready - Production_Complete");
    // Likewise an upgrade goes on counting as one until a tap collects it.
    EXPECT_EQ(State(TownHall), "upgradable upgrading - Construction_Complete");
    EXPECT_EQ(State(Foundry), "upgradable working ready finished - Production_Complete");

    // The wounded wait in a hospital that could heal them.
    EXPECT_FALSE(View(Hospital).StructureClicked());
    EXPECT_TRUE(Until([] { return View(Hospital).Structure().Level() == 1; }));
    // Written straight into the client's state, so there is no answer to wait for; one Step shows
    // it.
    Core::Writable::Player().Armies().Add(Rules::PlayerArmy::NewHospitalized(Core::Player().Id()));
    Core::Writable::Player().GetHospitalizedArmy()->Units().Emplace(Core::Config().GetArmyUnit("u_test.1"), 3);
    Step();
    EXPECT_EQ(State(Hospital), "upgradable idle - Production_Available");
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(BaseStructureTest, ATapCollectsWhatIsDoneAndSelectsTheRest) {
    EXPECT_TRUE(View(TownHall).StructureClicked());
    EXPECT_TRUE(View(Barracks).StructureClicked());

    Train(10);
    StartUpgrade(TownHall);
    // Selected, as the training isn't done yet.
    EXPECT_TRUE(View(Barracks).StructureClicked());
    Later(10h);

    EXPECT_FALSE(View(Barracks).StructureClicked());
    EXPECT_TRUE(ServerCmds::IsCollectUnitsPending());
    EXPECT_FALSE(View(TownHall).StructureClicked());
    EXPECT_TRUE(ServerCmds::IsCollectUpgradePending());
    // Kept for comparing alone: the old visual may be gone by then.
    const Object* const visual = View(TownHall).Owner().Children().back().get();
    EXPECT_TRUE(Until([] { return View(TownHall).Structure().Level() == 2 && !View(Barracks).IsWorking(); }));
    EXPECT_NE(View(TownHall).Owner().Children().back().get(), visual);
    EXPECT_TRUE(View(TownHall).StructureClicked());
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(BaseStructureTest, AResourceIsCollectedAgainAfterSomeSecondsOrAChange) {
    const auto copper = [] { return Core::Player().Inventory().Num("t_rss_a"); };
    const auto collect = [&] {
        const int before = copper();
        EXPECT_FALSE(View(Foundry).StructureClicked());
        EXPECT_TRUE(Until([&] { return copper() > before; }));
        // The minute goes by on the game's clock, so the foundry has made something again, but its
        // wait isn't over.
        Later(1min);
        EXPECT_FALSE(View(Foundry).CanCollectWork());  // although there is something again
    };
    collect();
    // One frame that lasts a second longer than the wait.
    stage.stage.Frame(static_cast<float>(Core::Config().Consts.ResourceCollectDelay) + 1);
    EXPECT_TRUE(View(Foundry).CanCollectWork());
    collect();
    // A change of the buildings ends the wait at once, without time passing.
    GameStateNotification::Notify(NotificationType::PlayerStructures);  // in the first minute of the run, too
    EXPECT_TRUE(View(Foundry).CanCollectWork());
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

// Whoever taps along a row of producers has collected from all of them with the first tap.
TEST_F(BaseStructureTest, AQuickSecondTapSelectsNoProducer) {
    EXPECT_FALSE(View(Foundry).StructureClicked());
    // The foundry was emptied just now, yet this tap doesn't select it: it comes too soon after
    // the first.
    EXPECT_FALSE(View(Foundry).StructureClicked());
    stage.StepSeconds(0.8f);
    // Late enough to count as a new wish, and with nothing to collect it selects.
    EXPECT_TRUE(View(Foundry).StructureClicked());
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(BaseStructureTest, AQuickTapOnAnotherResourceWaitsForTheFirst) {
    const auto stock = [] {
        std::vector<int> amounts;
        for (const char* resource : {"t_rss_a", "t_rss_b", "t_rss_c"})
            amounts.push_back(Core::Player().Inventory().Num(resource));
        return amounts;
    };
    const auto before = stock();
    // The foundry is asked twice; farm and quarry come while its answer is still out.
    for (const Slot slot : {Foundry, Foundry, Farm, Quarry}) View(slot).CollectWork();
    EXPECT_EQ(stock(), before);
    // Each amount must have grown: {12, 7, 9} after {10, 5, 5} passes, {12, 5, 9} doesn't.
    EXPECT_TRUE(Until([&] { return std::ranges::equal(stock(), before, std::ranges::greater()); }));
    EXPECT_FALSE(ServerCmds::IsCollectProductionPending());
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(BaseStructureTest, ASiteIsABuildingWhenThePlayerComesBackFromTheMap) {
    const auto visual = [] { return View(Hospital).Owner().Children().back().get(); };
    StartUpgrade(Hospital);
    Later(10h);
    EXPECT_FALSE(View(Hospital).StructureClicked());
    const Object* const site = visual();
    Object& base = Base3D::Instance()->Owner();
    // The answer comes while the base is off, so the new visual has to be there once it is on
    // again.
    base.SetActive(false);  // before the answer has come
    EXPECT_TRUE(Until([] { return View(Hospital).Structure().Level() == 1; }));
    base.SetActive(true);
    EXPECT_NE(visual(), site);
}

TEST(StructureResourceTest, MoreIconsFlyForMore) {
    // A full limit is worth 25 icons: 500 of 1000 would be 12.5 and gives 13, while 28000 would be
    // 700 and stops at 100. A limit of 0 still gives 1.
    const struct {
        std::int32_t collected;
        std::int64_t limit;
        int icons;
    } cases[] = {{5, 1000, 1}, {500, 1000, 13}, {1000, 1000, 25}, {28000, 1000, 100}, {5, 0, 1}};
    for (const auto& [collected, limit, icons] : cases)
        EXPECT_EQ(StructureResource::FlyingIcons(collected, limit), icons) << collected << " of " << limit;
}

}  // namespace
}  // namespace Korrin::Client

#include "Client/base/screens/HospitalScreen.h"

#include "Client/base/TestBase.h"
#include "Client/base/screens/RequirementRow.h"
#include "Client/core/TestPicture.h"
#include "Client/screens/ArmyCompositionSlider.h"
#include "Utils/widgets/BLWButton.h"

namespace Korrin::Client {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

struct HospitalScreenTest : TestBase {
    HospitalScreenTest() { RaiseAtOnce(Slot::Hospital); }
    static BaseStructure& Hospital() { return View(Slot::Hospital); }
    HospitalScreen& Open() {
        Hospital().ActionClicked();
        stage.StepSeconds(0.3f);
        return *dynamic_cast<HospitalScreen*>(BLWScreenManager::TopmostScreen());
    }
    // What its sliders say, from the top.
    static std::vector<int> Chosen(const HospitalScreen& screen) {
        std::vector<int> chosen;
        for (const auto* row : screen.Owner().FindAllBelow<ArmyCompositionSlider>()) chosen.push_back(row->Value());
        return chosen;
    }
    static int AtHome(std::string_view unit) {
        return Rules::ArmyExt::CountUnits(Core::Player().GetBaseArmy()->Units(), unit);
    }
};

TEST_F(HospitalScreenTest, HealsThoseWhoAreChosen) {
    Open();
    EXPECT_TRUE(hand.Sees("Nobody is wounded."));
    ShowPicture(stage, "HospitalEmpty");
    Wound("u_test.1", 12);
    Wound("u_rocket.1", 3);

    // Whoever comes while it is open can be chosen at once.
    auto& screen = *dynamic_cast<HospitalScreen*>(BLWScreenManager::TopmostScreen());
    const auto rows = screen.Owner().FindAllBelow<ArmyCompositionSlider>();
    ASSERT_EQ(rows.size(), 2u);
    ShowPicture(stage, "Hospital");
    for (auto* row : rows) row->SetValue(0);
    for (auto* row : rows) screen.AdjustUnitAmount(row->Units(), 0);
    screen.UpdateArmyTotals();
    screen.HealClicked();
    EXPECT_EQ(BLWScreenManager::TopmostScreen(), &screen);  // nobody is chosen
    hand.Tap("Heal");
    EXPECT_TRUE(hand.Sees("Choose at least one unit."));
    hand.Tap("OK");
    screen.AdjustUnitAmount(rows[0]->Units(), 2);
    screen.UpdateArmyTotals();
    hand.Tap("Heal");
    screen.HealClicked();
    EXPECT_TRUE(Until([] { return Hospital().IsWorking(); }));

    Open();
    EXPECT_TRUE(hand.Sees("x2"));
    ShowPicture(stage, "HospitalAtWork");
    const int gold = Gold();
    hand.Tap("Finish now");
    screen.FinishNowClicked();
    EXPECT_TRUE(Until([] { return Hospital().CanCollectWork(); }));
    EXPECT_LT(Gold(), gold);

    // Whoever wants to dismiss others is not disturbed by those who wait.
    HospitalScreen::OpenToDismiss();
    stage.StepSeconds(0.3f);
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::HospitalScreen);
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

// Its list is the narrowest one with prices.
TEST_F(HospitalScreenTest, ShowsWholePricesBesideTheWayToBuy) {
    Wound("u_test.1", 12);
    const auto rows = Open().Owner().FindAllBelow<RequirementRow>();
    ASSERT_FALSE(rows.empty());
    const Object& row = rows[0]->Owner();
    const auto buy = row.Child("Button")->Child("ButtonLook")->Rect()->ScreenBounds();
    for (const char* const text : {"Name", "Count"})
        EXPECT_LE(row.Child(text)->Rect()->ScreenBounds().Max().x, buy.Min().x) << text;
}

TEST_F(HospitalScreenTest, WhatWasChosenStaysWhileOthersCome) {
    Wound("u_test.1", 12);
    const HospitalScreen& screen = Open();
    EXPECT_THAT(Chosen(screen), ElementsAre(12));
    hand.Tap("Slider");
    EXPECT_THAT(Chosen(screen), ElementsAre(6));
    Wound("u_test.1", 8);
    Wound("u_rocket.1", 3);
    EXPECT_THAT(Chosen(screen), UnorderedElementsAre(6, 0));
}

TEST_F(HospitalScreenTest, EachHospitalTellsTheTimeThatHealingTakes) {
    const int smaller = Slot::Hospital + 1;
    RaiseAtOnce(smaller);
    RaiseAtOnce(TownHall);
    RaiseAtOnce(Slot::Hospital);
    Wound("u_test.1", 60);
    for (const int slot : {smaller, static_cast<int>(Slot::Hospital)}) {
        View(slot).ActionClicked();
        stage.StepSeconds(0.3f);
        const auto texts =
            BLWScreenManager::TopmostScreen()->Owner().Child("Box")->Child("Heal")->FindAllBelow<BLWText>();
        EXPECT_EQ(texts.back()->Text(), "0:00:50") << slot;
    }
}

TEST_F(HospitalScreenTest, OpenedBeforeTheAnswerItOffersNobodyTwice) {
    Wound("u_test.1", 12);
    Open();
    hand.Tap("Heal");
    Hospital().ActionClicked();
    const auto& look =
        *BLWScreenManager::TopmostScreen()->Owner().Child("Box")->Child("GetNow")->Find<BLWButton>()->Layout();
    EXPECT_EQ(look.LayoutNames()[static_cast<std::size_t>(look.EnabledLayout())], "disabled_cost");
    EXPECT_TRUE(Until([] { return Hospital().IsWorking(); }));
    EXPECT_TRUE(hand.Sees("x12"));
    EXPECT_FALSE(hand.Sees("Slider"));
}

TEST_F(HospitalScreenTest, NobodyCanBeDismissedWhileAllAreOut) {
    Rules::UnitList& home = PlayerAtServer().GetBaseArmy()->Units();
    const Rules::UnitList army = Rules::ArmyUnits::DeepClone(home);
    home.Clear();
    EXPECT_TRUE(Until([] { return Core::Player().GetBaseArmy()->Units().Empty(); }));
    BLWScreenManager::Show(ScreenID::ArmyInfoScreen);
    hand.Tap("Dismiss units");
    stage.StepSeconds(0.3f);
    EXPECT_TRUE(hand.Sees("Nobody is at home."));
    EXPECT_FALSE(hand.Sees("Dismiss"));
    ShowPicture(stage, "DismissNobody");
    Rules::ArmyUnits::CombineInPlace(home, army);
    EXPECT_TRUE(Until([&] { return hand.Sees("Dismiss"); }));
    EXPECT_FALSE(hand.Sees("Nobody is at home."));
}

TEST_F(HospitalScreenTest, DismissesAfterAQuestion) {
    Wound("u_test.1", 12);
    BLWScreenManager::Show(ScreenID::ArmyInfoScreen);
    hand.Tap("Dismiss units");
    stage.StepSeconds(0.3f);
    hand.Tap("Dismiss");
    EXPECT_TRUE(hand.Sees("Choose at least one unit."));
    hand.Tap("OK");

    auto& screen = *dynamic_cast<HospitalScreen*>(BLWScreenManager::TopmostScreen());
    for (auto* row : screen.Owner().FindAllBelow<ArmyCompositionSlider>())
        if (row->Units().ConfigId() == "u_test.1") {
            EXPECT_EQ(row->Units().Amount(), 22);  // at home and wounded
            row->SetValue(15);
            screen.AdjustUnitAmount(row->Units(), 15);
        }
    screen.UpdateArmyTotals();
    ShowPicture(stage, "Dismiss");
    hand.Tap("Dismiss");
    stage.StepSeconds(0.3f);
    ShowPicture(stage, "DismissConfirmation");
    hand.Tap("Cancel");
    EXPECT_FALSE(ServerCmds::IsDismissUnitsPending());
    hand.Tap("Dismiss");
    stage.StepSeconds(0.3f);
    hand.Tap("Dismiss", "Cancel");
    EXPECT_TRUE(ServerCmds::IsDismissUnitsPending());
    EXPECT_TRUE(Until([] { return AtHome("u_test.1") + Wounded() == 7; }));
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client

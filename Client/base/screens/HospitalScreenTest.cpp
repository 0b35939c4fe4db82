#include "Client/base/screens/HospitalScreen.h"

#include "Client/base/TestBase.h"
#include "Client/core/TestPicture.h"
#include "Client/screens/ArmyCompositionSlider.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/PlayerArmy.h"

namespace Korrin::Client {
namespace {

using namespace std::chrono_literals;
using testing::IsEmpty;

struct HospitalScreenTest : TestBase {
    HospitalScreenTest() {
        ServerCmds::GetNow(Hospital().Structure(), 1000);
        EXPECT_TRUE(Until([] { return Hospital().Structure().Level() == 1; }));
    }
    static BaseStructure& Hospital() { return View(Slot::Hospital); }
    HospitalScreen& Open() {
        Hospital().ActionClicked();
        stage.StepSeconds(0.3f);
        return *dynamic_cast<HospitalScreen*>(BLWScreenManager::TopmostScreen());
    }
    void Wound(std::string_view unit, int count) {
        const int before = Wounded();
        Rules::Player& player = PlayerAtServer();
        if (!player.GetHospitalizedArmy()) player.Armies().Add(Rules::PlayerArmy::NewHospitalized(player.Id()));
        player.GetHospitalizedArmy()->Units().Emplace(Core::Config().GetArmyUnit(unit), count);
        EXPECT_TRUE(Until([&] { return Wounded() == before + count; }));
    }
    static int Wounded() {
        const auto* const army = Core::Player().GetHospitalizedArmy();
        return army ? Rules::ArmyExt::CountUnits(army->Units()) : 0;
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
    EXPECT_EQ(rows[0]->Value() + rows[1]->Value(), 15);
    ShowPicture(stage, "Hospital");
    for (auto* row : rows) row->SetValue(0);
    for (auto* row : rows) screen.AdjustUnitAmount(row->Units(), 0);
    screen.UpdateArmyTotals();
    screen.HealClicked();
    EXPECT_EQ(BLWScreenManager::TopmostScreen(), &screen);  // nobody is chosen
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
    screen.InitDismiss();
    BLWScreenManager::Show<HospitalScreen>(ScreenID::HospitalScreen)->InitDismiss();
    stage.StepSeconds(0.3f);
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::HospitalScreen);
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(HospitalScreenTest, DismissesAfterAQuestion) {
    Wound("u_test.1", 12);
    BLWScreenManager::Show(ScreenID::ArmyInfoScreen);
    hand.Tap("Dismiss units");
    stage.StepSeconds(0.3f);
    hand.Tap("Dismiss");
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::HospitalScreen);  // nobody is chosen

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

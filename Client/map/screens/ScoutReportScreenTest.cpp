#include "Client/map/screens/ScoutReportScreen.h"

#include "Client/core/TestGame.h"
#include "Client/core/TestPicture.h"
#include "Client/map/Components.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/army/ScoutReport.h"

namespace Korrin::Client {
namespace {

struct ScoutReportScreenTest : TestGame {
    ScoutReportScreenTest() : TestGame(AddMapComponents) {}

    // The server keeps it for the player.
    Guid Report(int copper, int armies) {
        Rules::ScoutReport report;
        report.Resources.Add("t_rss_a", copper);
        const auto& home = *PlayerAtServer().GetBaseArmy();
        for (int i = 0; i < armies; ++i)
            report.Armies.push_back({PlayerAtServer().Id(), Rules::ArmyUnits::DeepClone(home.Units()),
                                     i == 0 ? Rules::Hero::DeepClone(home.Heroes()) : Rules::HeroList()});
        const Guid id = report.Id;
        server.World().AddScoutReport(PlayerAtServer(), std::move(report));
        return id;
    }

    int answers = 0;
    Subscription counting = ServerCmds::OnScoutReport.Subscribe([this](const auto&) { ++answers; });
};

TEST_F(ScoutReportScreenTest, ShowsWhoIsThereAndWhatThereIsToTake) {
    ScoutReportScreen::Open(Report(12345, 7));
    EXPECT_TRUE(Until([&] { return hand.Sees("12,345"); }));
    EXPECT_TRUE(hand.Sees(ToText(Core::Player().PlayerName())));
    const auto& home = *Core::Player().GetBaseArmy();
    EXPECT_TRUE(hand.Sees(NumberToText(Rules::ArmyOps::TotalArmyPower(home))));
    ShowPicture(stage, "ScoutReport");

    ScoutReportScreen::Open(Report(0, 0));
    EXPECT_FALSE(hand.Sees("12,345"));
    EXPECT_TRUE(Until([&] { return hand.Sees("Nobody defends it."); }));
    ShowPicture(stage, "ScoutReportOfNobody");
    hand.Tap("Close");
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::Invalid);
    EXPECT_THAT(stage.TakeErrors(), testing::IsEmpty());
}

TEST_F(ScoutReportScreenTest, AsksOnceWhateverWasAskedBefore) {
    const Guid gone = Guid::Random();
    for (const Guid& earlier : {Report(11, 1), gone}) {
        answers = 0;
        ScoutReportScreen::Open(earlier);
        ScoutReportScreen::Open(Report(222, 1));  // while the first question is on its way
        EXPECT_TRUE(Until([&] { return hand.Sees("222"); }));
        EXPECT_EQ(answers, 2);
    }
    answers = 0;
    ScoutReportScreen::Open(gone);
    EXPECT_TRUE(Until([&] { return hand.Sees("This report is no longer kept."); }));
    for (int i = 0; i < 30; ++i) Step();
    EXPECT_EQ(answers, 1);
}

}  // namespace
}  // namespace Korrin::Client

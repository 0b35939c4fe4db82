#include "Client/Bootstrap.h"
#include "Client/play/Journey.h"
#include "Engine/Core/values/ItemCollection.h"
#include "Platform/scene/Stage.h"
#include "Platform/services/Services.h"

namespace Korrin::Client {
namespace {

class Developer : public Journey {
protected:
    Developer() : Journey({.HasComputerPlayers = false, .ServesTesters = true}) {
        panel = std::make_shared<Platform::DebugPanel>();
    }
    ~Developer() override {
        Close();
        panel.reset();
    }
    void OpenPanel() {
        const Vector2 screen = Platform::Stage::Current().ScreenSize();
        for (int i = 0; i < 3; ++i) hand.TapAt({screen.x / 2, screen.y - 10});
        Step();
    }
    // By hand. The panel remembers what was open.
    void Press(const std::string& category, const std::string& option) {
        OpenPanel();
        if (!hand.Sees(option)) hand.Tap(category);
        hand.Tap(option);
    }

    std::shared_ptr<Platform::DebugPanel>& panel = Platform::Services::Current().debugPanel;
};

TEST_F(Developer, GivesHimselfMoney) {
    Open();
    Step(10);
    See("Trigger");
    UntilInBase();
    const auto money = [] { return Core::Player().Inventory().Num("t_hc"); };
    const int before = money();
    OpenPanel();
    See("Panel");
    hand.Tap("Hacks - Name");
    See("Name");
    hand.Tap("Hacks - Inventory");
    hand.Tap("GetHC");
    EXPECT_FALSE(panel->IsOpen());
    Until([&] { return money() == before + 5000; });
}

TEST_F(Developer, ChangesTheWorldAtOnce) {
    Start();
    Press("Hacks - Armies", "ScoutMe");
    Until([&] { return hand.Sees("Scouts are coming to your base"); });
    See("ScoutMe");
    Press("Hacks - Armies", "AttackMe");
    Until([&] { return hand.Sees("Enemies are coming for your base"); });
    See("AttackMe");
    Press("Hacks - Armies", "ReinforceMe");
    See("ReinforceMe");
    hand.Tap("Map");
    See("Map");
    Press("Hacks - Outposts", "CloseAllOutposts");
    Step(30);
    See("CloseAllOutposts");
    Press("Hacks - Outposts", "OpenAllOutposts");
    Step(30);
    See("OpenAllOutposts");
    March(Nearest(Rules::POI::POIType::Outpost));
    Press("Hacks - Armies", "ArmiesToTarget");
    Pass(3s);
    See("ArmiesToTarget");
    Press("Hacks - Outposts", "ElapseAllOutpostContests");
    Pass(3s);
    See("ElapseAllOutpostContests");
    Press("Hacks - Armies", "AttackMyMine");
    See("Refused");
    hand.Tap("Reload");
    UntilInBase();
    Press("Hacks - Armies", "AttackMeX50");
    Pass(3s);
    See("AttackMeX50");
    hand.Tap("Map");
    See("Map50");
    Press("Hacks - Armies", "ReinforceMeX50");
    Pass(3s);
    See("ReinforceMeX50");
    Press("Hacks", "KickMe");
    Until([&] { return hand.Sees("You have been kicked"); });
    See("KickMe");
    hand.Tap("Reload");
    UntilInBase();
}

TEST_F(Developer, TakesBackHisConsentAndIsAskedAnew) {
    Start();
    panel->Press("Utilities", "ResetTosApproval");
    Until([&] { return hand.Sees("Under Maintenance"); });
    hand.Tap("Reload");
    UntilInBase();
}

// This server obeys few of them. Whatever it answers, the game is still there afterwards.
TEST_F(Developer, MayPressEverything) {
    Start();
    ExpectError("");
    for (const Platform::DebugEntry& entry : std::vector(panel->entries)) {
        if (entry.name == "CrashReporterTestCrash" || entry.name.ends_with("X50")) continue;
        SCOPED_TRACE(entry.name);
        EXPECT_TRUE(panel->Press(entry.category, entry.name));
        Step(5);
    }
    Bootstrap::Instance()->ReloadGame();
    UntilInBase();
    EXPECT_TRUE(Core::DisplayFPS());
}

}  // namespace
}  // namespace Korrin::Client

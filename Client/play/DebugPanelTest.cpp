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

#include "Client/Bootstrap.h"
#include "Client/core/GenericPopup.h"
#include "Client/core/server/ServerCmds.h"
#include "Client/play/Journey.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/values/ItemCollection.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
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
    hand.Back();
    Step(10);
    EXPECT_FALSE(panel->IsOpen() || hand.Sees("Leave the game?"));
    OpenPanel();
    hand.Tap("Hacks - Inventory");
    hand.Tap("GetHC");
    EXPECT_FALSE(panel->IsOpen());
    Until([&] { return money() == before + 5000; });
}

TEST_F(Developer, SeesAtOnceWhatEachOptionDoes) {
    Start();
    const auto press = [&](const char* category, const char* option, const char* sign) {
        Press(category, option);
        EXPECT_FALSE(panel->IsOpen());
        Until([&] { return hand.Sees(sign); });
        See(option);
    };
    press("Hacks - Inventory", "GetRSS", "55,000");
    press("Hacks", "GetAllStructures", "9");
    press("Hacks - Armies", "GetUnits", "625/1100");
    press("Hacks - Armies", "ReinforceMe", "Friends are on their way to help you.");
    press("Hacks - Armies", "ScoutMe", "Scouts are coming to your base");
    press("Hacks - Armies", "AttackMe", "Enemies are coming for your base");

    hand.Tap("Map");
    March(Nearest(Rules::POI::POIType::Outpost));
    press("Hacks - Armies", "ArmiesToTarget", "Conquering");
    press("Hacks - Outposts", "ElapseAllOutpostContests", "On guard");
    const Rules::HexPos free = Nearest(Rules::POI::POIType::Outpost);
    Press("Hacks - Outposts", "CloseAllOutposts");
    Until([&] { return Core::Map().TryGetPOI(free)->HasEffect(Rules::POI::POIEffect::Shield); });
    See("CloseAllOutposts");
    press("Hacks", "KickMe", "You have been kicked");
    hand.Tap("Reload");
    UntilInBase();
}

TEST_F(Developer, SeesASiegeToItsEnd) {
    Start();
    for (const char* const option : {"AttackMeX50", "ReinforceMeX50", "ScoutMeX50"}) Press("Hacks - Armies", option);
    hand.Tap("Map");
    const auto& base = World().Map().POIs().At(Me().BaseHexPos());
    PassUntil([&] { return base.CombatId().has_value(); });
    Pass(30s);
    See("Siege");
    PassUntil([&] { return !base.CombatId(); });
    See("End");
    Pass(3min);
    See("Later");
    EXPECT_EQ(World().State().Armies().Count(), 0);
}

// Its silence is all that the client hears of it.
TEST_F(Developer, KillsTheServer) {
    Start();
    Press("Hacks - Server", "KillServer");
    Until([&] { return !server; });
    hand.Tap("Close");
    clock.Sleep(16s);
    ExpectError("Login failed.");
    ExpectError("No reply from");
    Until([&] { return hand.Sees("Our servers are unreachable"); });
    See("Unreachable");
}

TEST_F(Developer, TakesBackHisConsentAndIsAskedAnew) {
    Start();
    panel->Press("Utilities", "ResetTosApproval");
    Until([&] { return hand.Sees("Under Maintenance"); });
    hand.Tap("Reload");
    UntilInBase();
}

// In a newcomer's game some have nothing to do. The developer reads why.
TEST_F(Developer, MayPressEverything) {
    constexpr const char *noArmy = "You have no army there.", *noFight = "Nobody is fighting there any more.",
                         *noUnits = "An army needs at least one unit. Choose some, or train more.";
    const std::map<std::string_view, const char*> texts{
        {"ResetTosApproval", "Under Maintenance"},
        {"CauseServerError", noUnits},
        {"KickMe", "You have been kicked"},
        {"StartBaseUpgrader", "The base upgrader is not part of this game."},
        {"AdvanceTime", "This game leaves the server's clock alone."},
        {"ArmiesToTarget", "Your army isn't on its way any more."},
        {"HospitalizeBaseArmy", noUnits},
        {"ReinforceMeX50", "Everybody who could come has set out."},
        {"AttackMyMine", noArmy},
        {"AttackMyOutpost", noArmy},
        {"ReinforceMyOutpost", noArmy},
        {"ResetAllOutpostContests", noFight},
        {"ResetOurOutpostContests", noArmy},
        {"ResetMyOutpostContests", noArmy},
        {"ElapseAllOutpostContests", noFight},
        {"ElapseOurOutpostContests", noArmy},
        {"ElapseMyOutpostContests", noArmy},
        {"OpenOurOutposts", noArmy},
        {"OpenMyOutposts", noArmy},
        {"CloseOurOutposts", noArmy},
        {"CloseMyOutposts", noArmy},
        {"ServerUnreachable", "Our servers are unreachable"},
        {"ServerMaintenance", "Under Maintenance"},
        {"UpdateRequired", "Update Required"},
        {"PlayerBanned", "You have been banned"},
        {"DownloadContent", "There is more to load"},
        {"ErrorScreen", "Something went wrong. Reload to play on."},
    };
    Start();
    for (const char* const error : {"A null pointer", "NO_UNITS_IN_ARMY", "ARMY_NOT_GOING_OUT", "ARMY_NOT_FOUND",
                                    "NO_COMBAT_IN_POI", "another login attempt canceled this one"})
        ExpectError(error);
    for (const Platform::DebugEntry& entry : std::vector(panel->entries)) {
        if (entry.name == "CrashReporterTestCrash" || entry.name == "KillServer") continue;
        SCOPED_TRACE(entry.name);
        EXPECT_TRUE(panel->Press(entry.category, entry.name));
        const auto text = texts.find(entry.name);
        if (text != texts.end()) Until([&] { return hand.Sees(text->second); });
        Until([] { return !ServerCmds::IsAnyCommandPending() || GenericPopup::IsDemanding(); });
        EXPECT_TRUE(text != texts.end() || !GenericPopup::IsDemanding());
        if (GenericPopup::IsDemanding()) Bootstrap::Instance()->ReloadGame();
        UntilInBase();
    }
    EXPECT_TRUE(Core::DisplayFPS());
}

}  // namespace
}  // namespace Korrin::Client

#include "Client/screens/HUD.h"

#include "Client/core/TestGame.h"
#include "Client/core/state/GameStateNotification.h"
#include "Client/core/state/WritableState.h"
#include "Client/screens/Components.h"
#include "Client/screens/PlayerArmy.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Transport/contracts/ChatMessages.h"
#include "Platform/input/PointerEvents.h"
#include "Platform/scene/canvas/Label.h"

namespace Korrin::Client {
namespace {

using namespace std::chrono_literals;
using Rules::Duration;
using Rules::OutArmy;
using Rules::OutArmyType;
using Rules::POI;

struct HUDTest : TestGame {
    HUDTest() : TestGame(AddScreenComponents) {}

    static OutArmy& AddArmy(const char* hero = "u_rambo.1") {
        const auto army = OutArmy::NewTraveling(Core::Player().Id(), Core::TimeNow(), Duration(134));
        army->Heroes().Emplace(Core::Config().GetHero(hero));
        return Core::Writable::GameState().Armies().Add(army->Id(), army);
    }
    static void Tell(NotificationType changed = NotificationType::PlayerArmy) {
        GameStateNotification::Notify(changed);
    }

    bool IsSeen(std::string_view name) const {
        const Object& content = *hud.Owner().Child("Safe")->Child("Content");
        const Object* const part = content.Child(name);
        return (part ? part : content.Child("Player")->Child(name))->IsActiveInHierarchy();
    }
    // A screen with these flags comes.
    void ShowScreen(bool showsHud, bool showsResources) const {
        const auto json = FormatText(
            R"({{ "name": "Screen", "with": [{{ "is": "BLWScreen", "m_showHud": {0}, "m_showResources": {1} }}] }})",
            showsHud ? "true" : "false", showsResources ? "true" : "false");
        auto* const screen = Object::Create<BLWScreen>(Platform::TestScreen::Read(json));
        BLWScreenManager::OnScreenChanged().Raise(screen);
    }

    HUD& hud = *Object::Create<HUD>(Platform::Resources::LoadTemplate("Main/HUD"));
};

TEST_F(HUDTest, ShowsWithEachScreenWhatThatWants) {
    const auto seen = [&] {
        std::string names;
        for (const std::string name : {"Card", "Units", "Resources", "Gold", "Bottom"})
            if (IsSeen(name)) names += name + " ";
        return names;
    };
    EXPECT_EQ(seen(), "Card Units Resources Gold Bottom ");
    const struct {
        bool showsHud, showsResources;
        std::string seen;
    } screens[] = {
        {false, false, ""},
        {false, true, "Units Resources Gold "},
        {true, false, "Card Units Resources Gold Bottom "},
        {true, true, "Card Units Resources Gold Bottom "},
    };
    for (const auto& before : screens)
        for (const auto& screen : screens) {
            ShowScreen(before.showsHud, before.showsResources);
            ShowScreen(screen.showsHud, screen.showsResources);
            EXPECT_EQ(seen(), screen.seen);
        }
}

TEST_F(HUDTest, TellsWhatEachArmyDoesAndForHowLong) {
    OutArmy& army = AddArmy();
    POI& mine = [] {
        for (auto [position, point] : Core::Writable::Map().POIs())
            if (point.Type() == POI::POIType::MiningSpot && !point.PlayerId()) return std::ref(point);
        throw Failure("There is no free mine");
    }();
    const auto told = [&] {
        Tell();
        const auto* const entry = hud.Owner().FindBelow<PlayerArmy>(Platform::Among::All);
        std::string text;
        for (const auto* label : entry->Owner().FindAllBelow<Platform::Label>(Platform::Among::All))
            if (label->Owner().IsActive()) text += (text.empty() ? "" : " ") + label->Text();
        return text;
    };
    EXPECT_EQ(told(), "On the way 0:02:14");
    clock.Step(10s);
    Step();
    EXPECT_EQ(told(), "On the way 0:02:04");

    army.SetTargetHexPos(mine.HexPos());
    army.SetHasArrivedAtPoi(true);
    army.SetArrived(Core::TimeNow());
    mine.SetPlayerId(Core::Player().Id());
    EXPECT_EQ(told(), "Mining");  // nobody knows for how long
    army.SetProjectedRecall(Core::TimeNow() + Duration(3600));
    EXPECT_EQ(told(), "Mining 1:00:00");
    clock.Step(2h);
    Step();
    EXPECT_EQ(told(), "Mining 0:00:00");

    mine.SetCombat(Guid::Random());
    EXPECT_EQ(told(), "Waiting to fight");
    army.SetCombatId(mine.CombatId());
    EXPECT_EQ(told(), "Fighting");
}

TEST_F(HUDTest, WarnsOnceOfEachArmyThatComes) {
    stage.Create("Audio/SoundEngineAudioManager");
    const auto send = [](OutArmyType type) {
        const auto army =
            std::make_shared<OutArmy>(Guid::Random(), Core::Player().Id() + 1,
                                      OutArmy::Values{.Type = type, .TargetHexPos = Core::Player().BaseHexPos()});
        Core::Writable::GameState().Armies().Add(army->Id(), army);
    };
    const auto warnings = [&] {
        stage.sound.ForgetCalls();
        Tell();
        Tell();
        std::string heard;
        for (const std::string& call : stage.sound.Calls())
            if (call.starts_with("post ui_alert_")) heard += call.substr(14, call.find(' ', 5) - 14) + " ";
        return heard;
    };
    EXPECT_EQ(warnings(), "");
    send(OutArmyType::Traveling);
    EXPECT_EQ(warnings(), "red ");
    send(OutArmyType::Scout);
    EXPECT_EQ(warnings(), "yellow ");
    send(OutArmyType::Traveling);
    EXPECT_EQ(warnings(), "red ");
    EXPECT_EQ(warnings(), "");
}

TEST_F(HUDTest, DrawsNothingWhenAPushChangesNothing) {
    AddArmy();
    AddArmy("u_marshal.1");
    Tell();
    stage.StepSeconds(1);
    const std::uint64_t before = stage.stage.PictureRevision();
    Tell(NotificationType::All);
    EXPECT_EQ(stage.stage.PictureRevision(), before);
    Core::Writable::Player().Inventory().Set("t_rss_a", 7);
    Tell(NotificationType::PlayerInventory);
    EXPECT_GT(stage.stage.PictureRevision(), before);
}

TEST_F(HUDTest, TellsOneThingAfterTheOther) {
    const Object& bar = *hud.Owner().Child("Safe")->Child("Notification");
    const auto sees = [&](std::string_view text) { return hand.Sees(text); };
    EXPECT_FALSE(bar.IsActive());
    ShowScreen(false, false);  // also over what hides the rest
    ServerCmds::OnNotification.Raise("First");
    HUD::ShowNotification("Second");
    stage.StepSeconds(2.9f);
    EXPECT_TRUE(sees("First"));
    EXPECT_FALSE(Platform::PointerEvents::GraphicAt(bar.Rect()->ScreenBounds().Center()))
        << "what lies behind is touched";
    stage.StepSeconds(0.3f);
    EXPECT_TRUE(sees("Second"));
    HUD::ShowNotification("Third");
    HUD::ShowFeatureNotImplemented();
    EXPECT_TRUE(sees("Coming soon."));
    for (const auto* text : {"Second", "Third"}) {  // nobody has read the second yet
        stage.StepSeconds(3.2f);
        EXPECT_TRUE(sees(text));
    }
    stage.StepSeconds(3.2f);
    EXPECT_FALSE(bar.IsActive());
}

TEST_F(HUDTest, TellsNothingOverTheButtonsOfAPopup) {
    const Object& bar = *hud.Owner().Child("Safe")->Child("Notification");
    const auto top = [&] { return bar.Rect()->ScreenBounds().Max().y / hud.Owner().Rect()->ScreenBounds().Max().y; };
    HUD::ShowNotification("This item can't move your base there. Choose another place or item.");  // two lines
    Step();
    const float aboveHud = top();
    ShowScreen(false, true);
    Step();
    EXPECT_LT(top(), 0.1f);  // the tallest popup ends there
    ShowScreen(true, true);
    Step();
    EXPECT_EQ(top(), aboveHud);
}

// A warning comes in time, however often the player has tried what can't be done.
TEST_F(HUDTest, SaysNothingTwice) {
    for (int tap = 0; tap < 8; ++tap)
        for (const auto* reason : {"No copper", "No grain"}) HUD::ShowNotification(reason);
    HUD::ShowNotification("Enemies!");
    stage.StepSeconds(6.5f);
    EXPECT_TRUE(hand.Sees("Enemies!"));
    stage.StepSeconds(3.2f);
    HUD::ShowNotification("No copper");  // a new reason to say so
    EXPECT_TRUE(hand.Sees("No copper"));
}

TEST_F(HUDTest, KeepsTheLastTenLinesOfTheChat) {
    for (int line = 1; line <= 11; ++line)
        ServerCmds::OnChatMessage.Raise(
            {.author = Transport::TilloUser::Of(Transport::TilloUserType::Player, 7), .text = NumberToText(line)});
    std::string expected = "player-7: 2";
    for (int line = 3; line <= 11; ++line) expected += "\nplayer-7: " + NumberToText(line);
    EXPECT_TRUE(hand.Sees(expected));
}

TEST_F(HUDTest, ShowsWholeMessagesOfTheChat) {
    const auto heightAfter = [&](std::string text) {
        ServerCmds::OnChatMessage.Raise({.text = std::move(text)});
        return hud.Owner().Child("Safe")->Child("Content")->Child("Bottom")->Child("Talk")->Rect()->Height();
    };
    const std::string hint = "Tap the bubbles to collect, then upgrade your town hall.";
    const float one = heightAfter("Hello!"), two = heightAfter("Hello again!");
    EXPECT_LT(one, two);
    EXPECT_GT(heightAfter(hint), two);  // it takes two lines, which leaves one for the greeting
    EXPECT_EQ(heightAfter(hint), two);  // the hint before would lack its beginning
    EXPECT_GT(heightAfter("Hello!"), two);
}

TEST_F(HUDTest, LetsWhatWasCollectedFlyToItsCounter) {
    Object& building = *Object::Create("Building", &hud.Owner());
    const Object& flying = *hud.Owner().Child("Safe")->Child("Flying");
    HUD::AddFlyingResources(building, "t_unknown", 3);
    EXPECT_TRUE(flying.Children().empty());
    HUD::AddFlyingResources(building, "t_rss_b", 3);
    stage.StepSeconds(0.5f);
    EXPECT_GT(flying.Children().size(), 1u);
    stage.StepSeconds(1.5f);
    EXPECT_EQ(flying.Children().size(), 1u);  // the effect waits to be used again
    EXPECT_THAT(stage.TakeErrors(), testing::IsEmpty());
}

TEST_F(HUDTest, IsEmptiedForAnotherPlayer) {
    const auto isChatSeen = [&] {
        return hud.Owner().Child("Safe")->Child("Content")->Child("Bottom")->Child("Talk")->IsActive();
    };
    ServerCmds::OnChatMessage.Raise({.text = "for you alone"});
    HUD::ShowNotification("Your mine is empty");
    HUD::ShowNotification("Your army is back");
    Core::ReloadComplete();  // the same player again
    EXPECT_TRUE(isChatSeen());
    EXPECT_TRUE(hand.Sees("Your mine is empty"));

    Core::SetPlayer(std::make_shared<Rules::Player>(4711));
    Core::ReloadComplete();
    EXPECT_FALSE(isChatSeen());
    HUD::ShowNotification("Welcome");
    stage.StepSeconds(4);
    EXPECT_FALSE(hand.Sees("Your mine is empty"));
    EXPECT_FALSE(hand.Sees("Your army is back"));
}

}  // namespace
}  // namespace Korrin::Client

#include "Client/base/screens/DefenceScreen.h"

#include "Client/base/Components.h"
#include "Client/core/TestGame.h"
#include "Client/core/TestPicture.h"
#include "Client/core/state/GameStateNotification.h"
#include "Client/core/state/WritableState.h"
#include "Client/screens/HeroSelectionButton.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Core/world/POIOps.h"

namespace Korrin::Client {
namespace {

using testing::IsEmpty;

struct ArmyAtHomeTest : TestGame {
    ArmyAtHomeTest() : TestGame(AddBaseComponents) {}

    static Rules::PlayerArmy& AtHome() { return *Core::Writable::Player().GetBaseArmy(); }
    void Open(ScreenID id) {
        BLWScreenManager::Show(id);
        stage.StepSeconds(0.3f);
    }
};

TEST_F(ArmyAtHomeTest, AnotherHeroTakesOverTheDefence) {
    DefenceScreen::Open();
    stage.StepSeconds(0.3f);
    ShowPicture(stage, "DefenceScreen");
    const std::string before = Core::Player().DefenceHero();
    const Rules::Hero& next = AtHome().Heroes()[AtHome().Heroes().Count() - 1];
    const std::string id = next.ConfigId(), name = LS::Get(next.Config()->Name);
    ASSERT_NE(id, before);

    hand.Tap("Change hero");
    stage.StepSeconds(0.3f);
    const BLWScreen* const popup = BLWScreenManager::TopmostScreen();
    ASSERT_EQ(popup->ScreenID(), ScreenID::HeroSelectionPopup);
    stage.Tap(popup->Owner().FindAllBelow<HeroSelectionButton>().back()->Owner());
    ShowPicture(stage, "HeroSelectionPopup");
    hand.Tap("Choose");
    EXPECT_TRUE(Until([&] { return Core::Player().DefenceHero() == id; }));
    EXPECT_EQ(PlayerAtServer().DefenceHero(), id);
    EXPECT_TRUE(hand.Sees(name));  // the screen has heard of it

    // Who has left the base is not shown any more.
    AtHome().Heroes().Clear();
    GameStateNotification::Notify(NotificationType::PlayerArmy);
    EXPECT_FALSE(hand.Sees(name));
    ShowPicture(stage, "DefenceScreenWithoutHero");
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(ArmyAtHomeTest, TellsHowManyOfEachKindThereAre) {
    AtHome().Units()[0].SetAmount(12'345);
    Open(ScreenID::ArmyInfoScreen);
    ShowPicture(stage, "ArmyInfoScreen");
    EXPECT_TRUE(hand.Sees("12,345"));
    AtHome().Units()[0].SetAmount(7'777);
    GameStateNotification::Notify(NotificationType::PlayerArmy);
    EXPECT_TRUE(hand.Sees("7,777"));

    Rules::POI& base = *Core::Writable::Map().TryGetPOI(Core::Player().BaseHexPos());
    Rules::POIOps::StartCombat(base, Guid::Random());
    hand.Tap("Dismiss units");
    EXPECT_TRUE(hand.Sees("Your base is under attack"));
    hand.Tap("OK");
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::ArmyInfoScreen);
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client

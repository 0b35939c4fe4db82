#include "Client/map/screens/ArmyCompositionScreen.h"

#include "Client/core/TestGame.h"
#include "Client/core/TestPicture.h"
#include "Client/core/state/GameStateNotification.h"
#include "Client/core/state/WritableState.h"
#include "Client/map/Components.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "Utils/widgets/BLWCollection.h"

namespace Korrin::Client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct ArmyCompositionScreenTest : TestGame {
    ArmyCompositionScreenTest() : TestGame(AddMapComponents) {}

    static Rules::HexPos AnyMine() {
        for (const auto [position, poi] : Core::GameState().Map()->POIs())
            if (poi.Type() == Rules::POI::POIType::MiningSpot) return position;
        throw Failure("There is none");
    }
    ArmyCompositionScreen& Open(Rules::HexPos target) {
        const auto army = Rules::ArmyOps::CreateMostPowerfulArmy(Core::Config(), Core::Player());
        ArmyCompositionScreen::Open(target, army.Units, army.Heroes, false);
        stage.StepSeconds(0.4f);
        return dynamic_cast<ArmyCompositionScreen&>(*BLWScreenManager::GetOpenScreen(ScreenID::ArmyCompositionScreen));
    }
    // The amounts in all rows, in order.
    static std::vector<int> Amounts() {
        const BLWScreen* const screen = BLWScreenManager::GetOpenScreen(ScreenID::ArmyCompositionScreen);
        std::vector<int> amounts;
        for (const auto* row : screen->Owner().FindAllBelow<ArmyCompositionSlider>()) amounts.push_back(row->Value());
        return amounts;
    }
    static const Object& Row(int index) {
        const BLWScreen* const screen = BLWScreenManager::GetOpenScreen(ScreenID::ArmyCompositionScreen);
        return screen->Owner().FindAllBelow<ArmyCompositionSlider>().at(static_cast<std::size_t>(index))->Owner();
    }
    void Write(const Object& row, const std::string& number) {
        stage.Tap(*row.Child("Number"));
        stage.stage.Inputs().Type(std::string(8, '\b') + number);
        stage.Step();
        stage.stage.Inputs().KeyDown(Platform::Key::Return);
        stage.Step(2);
    }
    void Drag(const Object& row, float from, float to) {  // as parts of the slider's length
        const Platform::Rect slider = row.Child("Slider")->Rect()->ScreenBounds();
        const auto at = [&](float part) { return Vector2{slider.x + part * slider.width, slider.Center().y}; };
        stage.Drag(at(from), at(to));
    }
};

TEST_F(ArmyCompositionScreenTest, PutsAnArmyTogetherAndSendsIt) {
    const Rules::HexPos mine = AnyMine();
    Open(mine);
    EXPECT_THAT(Amounts(), ElementsAre(10, 5, 10));
    EXPECT_TRUE(hand.Sees("95"));  // the power of the units, and once that of the hero
    ShowPicture(stage, "ArmyComposition");
    hand.Tap("None");
    EXPECT_THAT(Amounts(), ElementsAre(0, 0, 0));
    hand.Tap("March");  // nobody would go
    EXPECT_TRUE(hand.Sees("The army stays at home"));
    hand.Tap("OK");
    hand.Tap("Strongest");
    Drag(Row(1), 0.95f, 0);
    EXPECT_THAT(Amounts(), ElementsAre(10, 0, 10));

    hand.Tap("March");
    EXPECT_TRUE(ServerCmds::IsSendArmyPending());
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::Invalid);
    Open(mine).OnMarchButtonClicked();  // the first order is still on its way
    EXPECT_EQ(BLWScreenManager::TopmostID(), ScreenID::ArmyCompositionScreen);
    EXPECT_TRUE(Until([] { return !ServerCmds::IsSendArmyPending(); }));
    const auto armies = Rules::ArmyOps::GetPlayerArmiesOut(server.World().State(), Core::Player().Id());
    ASSERT_EQ(armies.size(), 1u);
    EXPECT_EQ(armies[0]->TargetHexPos(), mine);
    EXPECT_EQ(Rules::ArmyExt::CountUnits(armies[0]->Units()), 20);
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(ArmyCompositionScreenTest, WhoeverFallsAtHomeMeanwhileStaysAtHome) {
    Open(AnyMine());
    stage.StepSeconds(0.3f);  // until the popup stands still
    Drag(Row(2), 0.95f, 0);
    Core::Writable::Player().GetBaseArmy()->Units()[0].SetAmount(7);
    GameStateNotification::Notify(NotificationType::PlayerArmy);
    EXPECT_THAT(Amounts(), ElementsAre(7, 5, 0));
    hand.Tap("March");
    EXPECT_TRUE(ServerCmds::IsSendArmyPending());
}

TEST_F(ArmyCompositionScreenTest, NoSliderPromisesMoreThanMayGo) {
    Core::Writable::Player().GetBaseArmy()->Units()[0].SetAmount(1'000'000);
    const int limit = Rules::PlayerOps::MaxArmySize(Core::Config(), Core::Player());
    Open(AnyMine());
    hand.Tap("None");
    Drag(Row(0), 0.05f, 1);
    EXPECT_EQ(Amounts()[0], limit);
    Write(Row(0), "12");
    EXPECT_EQ(Amounts()[0], 12);
    Write(Row(0), "2000000000");
    EXPECT_EQ(Amounts()[0], limit);
    Write(Row(1), "3");
    EXPECT_THAT(Amounts(), ElementsAre(limit, 0, 0));
    ShowPicture(stage, "ArmyCompositionFull");

    // Where nobody can go, nobody goes.
    Open({1000, 1000});
    Write(Row(1), "3");
    EXPECT_EQ(Amounts()[1], 0);
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(ArmyCompositionScreenTest, AnyHeroAtHomeMayLeadButForWhoDefendsIt) {
    const ArmyCompositionScreen& screen = Open(AnyMine());
    hand.Tap("Change hero");
    ShowPicture(stage, "ArmyCompositionHeroes");
    const auto heroes = screen.Owner().FindAllBelow<HeroSelectionButton>();
    const auto& atHome = Core::Player().GetBaseArmy()->Heroes();
    ASSERT_EQ(static_cast<int>(heroes.size()), atHome.Count() - 1);
    stage.Tap(heroes.back()->Owner());
    EXPECT_TRUE(hand.Sees(LS::Get(atHome[atHome.Count() - 1].Config()->Name)));

    Core::Writable::Player().GetBaseArmy()->Heroes().Clear();
    Open(AnyMine());
    Drag(Row(0), 0.95f, 0.5f);
    ShowPicture(stage, "ArmyCompositionWithoutHero");
    hand.Tap("March");
    EXPECT_TRUE(hand.Sees("The army stays at home"));
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client

#include "Client/base/BaseCameraControl.h"
#include "Client/base/TestBase.h"
#include "Client/core/TestGame.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/config/Config.h"

namespace Korrin::Client {
namespace {

using namespace std::chrono_literals;
using BaseSceneTest = TestBase;

// For a person to judge.
TEST_F(BaseSceneTest, HasAPictureForEachOfItsStates) {
    const auto select = [&](int slot, const std::string& picture) {
        Screen().ClickedStructure(
            Base3D::Instance()->CameraManager().TargetCamera().WorldToScreen(View(slot).Owner().Position()).XY());
        ShowPicture(stage, picture);
        Screen().HideStructureButtons();
    };
    ShowPicture(stage, "Base");
    select(1, "BaseSelected");
    select(28, "BaseWall");
    Base3D::Instance()->SetDefaults();

    for (const int slot : {0, 10}) {
        ServerCmds::Upgrade(View(slot).Structure());
        EXPECT_TRUE(Until([&] { return View(slot).IsUpgrading(); }));
    }
    clock.Step(20s);
    const auto units = std::make_shared<Rules::ArmyUnits>(Core::Config().GetArmyUnit("u_test.1"), 20);
    ServerCmds::BuildUnits(*units, View(7).Structure().Id());
    EXPECT_TRUE(Until([] { return View(7).IsWorking(); }));
    ShowPicture(stage, "BaseAtWork");
    select(7, "BaseSelectedAtWork");
    Base3D::Instance()->SetDefaults();

    clock.Step(10h);
    ShowPicture(stage, "BaseDone");
    EXPECT_FALSE(View(0).StructureClicked());
    EXPECT_FALSE(View(12).StructureClicked());
    ShowPicture(stage, "BaseCollected");
    View(3).InfoClicked();
    ShowPicture(stage, "BuildingInfo");
    EXPECT_THAT(stage.TakeErrors(), testing::IsEmpty());
}

TEST_F(BaseSceneTest, AtRestItDrawsNoPictureAndWithTimersOneASecond) {
    stage.StepSeconds(1);
    EXPECT_EQ(Pass(3).pictures, 0);
    ServerCmds::Upgrade(View("b_town_hall").Structure());
    Until([] { return View("b_town_hall").IsUpgrading(); });
    stage.StepSeconds(1);
    const Passed passed = Pass(5);
    EXPECT_EQ(passed.pictures, passed.seconds);
}

TEST_F(BaseSceneTest, SparksFlyWhereSomethingWasFinishedUntilTheBaseIsLeft) {
    Base3D& base = *Base3D::Instance();
    const auto shown = [&] {
        std::string effects;
        for (const char* effect : {"EffectSmall", "EffectNormal", "EffectBig", "EffectWall"})
            if (base.Owner().Child(effect)->IsActive()) effects += effect;
        return effects;
    };
    for (const auto& [slot, effect] :
         {std::pair{0, "EffectBig"}, {28, "EffectWall"}, {12, "EffectSmall"}, {7, "EffectNormal"}}) {
        base.PlayStructureCollectedEffect(View(slot));
        EXPECT_EQ(shown(), effect);
        EXPECT_EQ(base.Owner().Child(effect)->Position(), View(slot).Owner().Position());
    }
    base.Owner().SetActive(false);
    EXPECT_EQ(shown(), "");
}

}  // namespace
}  // namespace Korrin::Client

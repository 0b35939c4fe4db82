/*
 * Takes the whole base scene through its states: at rest, selected, at work, done, collected and
 * wounded. The pictures are for the eye, but the steps between them are checked, and the run must
 * end without errors. The other tests count the pictures drawn and see which effect is shown.
 */
#include "Client/base/BaseCameraControl.h"
#include "Client/base/TestBase.h"

namespace Korrin::Client {
namespace {

using namespace std::chrono_literals;
using BaseSceneTest = TestBase;

// For a person to judge.
TEST_F(BaseSceneTest, HasAPictureForEachOfItsStates) {
    const auto select = [&](int slot, const std::string& picture) {
        // Clicks where the building stands on the screen, so the camera's place and the finding of
        // buildings take part.
        Screen().ClickedStructure(
            Base3D::Instance()->CameraManager().TargetCamera().WorldToScreen(View(slot).Owner().Position()).XY());
        ShowPicture(stage, picture);
        Screen().HideStructureButtons();
    };
    ShowPicture(stage, "Base");
    select(Academy, "BaseSelected");
    select(Wall, "BaseWall");
    Base3D::Instance()->SetDefaults();

    StartUpgrade(TownHall);
    StartUpgrade(Hospital);
    clock.Step(20s);
    Train(20);
    ShowPicture(stage, "BaseAtWork");
    select(Barracks, "BaseSelectedAtWork");
    Base3D::Instance()->SetDefaults();

    clock.Step(10h);
    ShowPicture(stage, "BaseDone");
    // False means that the tap collected something instead of selecting the building.
    EXPECT_FALSE(View(TownHall).StructureClicked());
    EXPECT_FALSE(View(Foundry).StructureClicked());
    ShowPicture(stage, "BaseCollected");
    EXPECT_TRUE(Until([] { return View(TownHall).Structure().Level() == 2; }));
    EXPECT_FALSE(View(Hospital).StructureClicked());
    EXPECT_TRUE(Until([] { return View(Hospital).Structure().Level() == 1; }));
    Wound("u_test.1", 5);
    ShowPicture(stage, "BaseWounded");
    View(Embassy).InfoClicked();
    ShowPicture(stage, "BuildingInfo");
    EXPECT_THAT(stage.TakeErrors(), testing::IsEmpty());
}

TEST_F(BaseSceneTest, AtRestItDrawsNoPictureAndWithTimersOneASecond) {
    stage.StepSeconds(1);
    EXPECT_EQ(Pass(3).pictures, 0);
    StartUpgrade(TownHall);
    stage.StepSeconds(1);
    const Passed passed = Pass(5);
    // The timer changes once a second. It is compared with the seconds that really passed, as slow
    // frames can make them more than 5.
    EXPECT_EQ(passed.pictures, passed.seconds);
}

TEST_F(BaseSceneTest, SparksFlyWhereSomethingWasFinishedUntilTheBaseIsLeft) {
    Base3D& base = *Base3D::Instance();
    const auto shown = [&] {
        std::string effects;
        // The names are joined, so an effect still left on from the building before would fail the
        // comparison.
        for (const char* effect : {"EffectSmall", "EffectNormal", "EffectBig", "EffectWall"})
            if (base.Owner().Child(effect)->IsActive()) effects += effect;
        return effects;
    };
    for (const auto& [slot, effect] : {std::pair{TownHall, "EffectBig"},
                                       {Wall, "EffectWall"},
                                       {Foundry, "EffectSmall"},
                                       {Barracks, "EffectNormal"}}) {
        base.PlayStructureCollectedEffect(View(slot));
        EXPECT_EQ(shown(), effect);
        EXPECT_EQ(base.Owner().Child(effect)->Position(), View(slot).Owner().Position());
    }
    base.Owner().SetActive(false);
    EXPECT_EQ(shown(), "");
}

}  // namespace
}  // namespace Korrin::Client

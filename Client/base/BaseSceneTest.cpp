#include "Client/base/BaseCameraControl.h"
#include "Client/base/TestBase.h"
#include "Client/core/GamePicture.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/economy/TimeSkip.h"

namespace Korrin::Client {
namespace {

using BaseSceneTest = TestBase;

TEST_F(BaseSceneTest, Whole) {
    TakePicture(stage, "Base");
    Base3D::Instance()->CameraManager().GoTo(0, -60);
    TakePicture(stage, "BaseWall");
    Base3D::Instance()->SetDefaults();
    ServerCmds::Upgrade(View("b_town_hall").Structure());
    Until([] { return View("b_town_hall").IsUpgrading(); });
    ServerCmds::Upgrade(View("b_hospital").Structure());
    Until([] { return View("b_hospital").IsUpgrading(); });
    clock.Step(std::chrono::seconds(20));
    for (const auto& [slot, unit] : {std::pair{6, "u_rocket.1"}, {7, "u_test.1"}}) {
        const auto units = std::make_shared<Rules::ArmyUnits>(Core::Config().GetArmyUnit(unit), 10);
        ServerCmds::BuildUnits(*units, View(slot).Structure().Id());
        Until([&] { return View(slot).IsWorking(); });
    }
    TakePicture(stage, "BaseAtWork");
    Screen().ShowStructureButtons(View(7));
    TakePicture(stage, "BaseSelected");
    Screen().ShowStructureButtons(View(0));
    TakePicture(stage, "BaseSelected2");
    clock.Step(std::chrono::hours(1));
    Screen().HideStructureButtons();
    TakePicture(stage, "BaseDone");
    Screen().ShowStructureButtons(View(1));
    TakePicture(stage, "BaseSelected3");
    EXPECT_THAT(stage.TakeErrors(), testing::IsEmpty());
}

TEST_F(BaseSceneTest, AtRestItDrawsNoPictureAndWithTimersOneASecond) {
    stage.StepSeconds(1);
    const auto changes = [&](int seconds) {
        int pictures = 0;
        for (int i = 0; i < seconds * 30; ++i) {
            const auto before = stage.stage.PictureRevision();
            if (i % 30 == 0) clock.Step(std::chrono::seconds(1));
            Step();
            pictures += stage.stage.PictureRevision() != before;
        }
        return pictures;
    };
    EXPECT_EQ(changes(3), 0);
    ServerCmds::Upgrade(View("b_town_hall").Structure());
    Until([] { return View("b_town_hall").IsUpgrading(); });
    stage.StepSeconds(1);
    EXPECT_EQ(changes(5), 5);
}

}  // namespace
}  // namespace Korrin::Client

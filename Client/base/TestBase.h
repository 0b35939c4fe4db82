// The ground of the tests of the base: a player before it, with its screen open.
#pragma once
#include "Client/base/Base3D.h"
#include "Client/base/BaseStructure.h"
#include "Client/base/Components.h"
#include "Client/base/screens/BaseScreen.h"
#include "Client/core/TestGame.h"
#include "Client/screens/SceneMaster.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/Structure.h"

namespace Korrin::Client {

class TestBase : public TestGame {
protected:
    TestBase() : TestGame(AddBaseComponents) {
        Object::Create(Platform::Resources::LoadTemplate("Main/HUD"));
        Object::Create("Master")->Add<SceneMaster>()->ShowBaseScene();
        BLWScreenManager::Show(ScreenID::BaseScreen);
        Step();
    }

    // Where a newcomer's buildings stand. A site can be built on, and the locked one can't yet.
    enum Slot {
        TownHall = 0,
        Academy = 1,
        Embassy = 3,
        Barracks = 7,
        Hospital = 10,
        Foundry = 12,
        Site = 14,
        Farm = 16,
        Quarry = 20,
        Locked = 24,
        Wall = 28
    };
    static BaseStructure& View(int slot) {
        for (const auto& [id, view] : Base3D::BaseStructures())
            if (view->Structure().StructureSlot() == slot) return *view;
        throw Failure("Nothing stands there");
    }
    static BaseScreen& Screen() { return *BaseScreen::Opened(); }
    static int Gold() { return Core::Player().Inventory().Num("t_hc"); }
    // Of all screens: whatever is opened again and again adds none.
    static int CountObjects() {
        const std::function<int(const Object&)> count = [&](const Object& object) {
            int all = 1;
            for (const auto& child : object.Children()) all += count(*child);
            return all;
        };
        return count(*Screen().Owner().Parent());
    }

    // What they order has begun, or is done, when these return.
    void Train(int count) {
        const auto units = std::make_shared<Rules::ArmyUnits>(Core::Config().GetArmyUnit("u_test.1"), count);
        ServerCmds::BuildUnits(*units, View(Barracks).Structure().Id());
        EXPECT_TRUE(Until([] { return View(Barracks).IsWorking(); }));
    }
    void RaiseAtOnce(int slot) {
        const int level = View(slot).Structure().Level() + 1;
        ServerCmds::GetNow(View(slot).Structure(), 1000);
        EXPECT_TRUE(Until([&] { return View(slot).Structure().Level() == level; }));
    }
    static int Wounded() {
        const auto* const army = Core::Player().GetHospitalizedArmy();
        return army ? Rules::ArmyExt::CountUnits(army->Units()) : 0;
    }
    void Wound(std::string_view unit, int count) {
        const int before = Wounded();
        Rules::Player& player = PlayerAtServer();
        if (!player.GetHospitalizedArmy()) player.Armies().Add(Rules::PlayerArmy::NewHospitalized(player.Id()));
        player.GetHospitalizedArmy()->Units().Emplace(Core::Config().GetArmyUnit(unit), count);
        EXPECT_TRUE(Until([&] { return Wounded() == before + count; }));
    }
    void StartUpgrade(int slot) {
        ServerCmds::Upgrade(View(slot).Structure());
        EXPECT_TRUE(Until([&] { return View(slot).IsUpgrading(); }));
    }

    struct Passed {
        int seconds = 0;  // frames that showed a new second
        int pictures = 0;
    };
    // Lets so many seconds pass, at 30 frames each. Where the frames themselves take long, it is more.
    Passed Pass(int seconds) {
        Passed passed;
        for (int frame = 0; frame < seconds * 30; ++frame) {
            const std::int64_t second = Core::Now();
            const auto picture = stage.stage.PictureRevision();
            if (frame % 30 == 0) clock.Step(std::chrono::seconds(1));
            Step();
            passed.seconds += Core::Now() != second;
            passed.pictures += stage.stage.PictureRevision() != picture;
        }
        return passed;
    }
};

}  // namespace Korrin::Client

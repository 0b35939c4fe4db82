// The ground of the tests of the base: a player before it, with its screen open.
#pragma once
#include "Client/base/Base3D.h"
#include "Client/base/BaseStructure.h"
#include "Client/base/Components.h"
#include "Client/base/screens/BaseScreen.h"
#include "Client/core/TestGame.h"
#include "Client/screens/SceneMaster.h"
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

    // The view of the first building of that family, or of the one in that slot.
    static BaseStructure& View(std::string_view rootId) {
        return *Base3D::Find(Core::Player().GetFirstStructureWithRootId(rootId)->Id());
    }
    static BaseStructure& View(int slot) {
        for (const auto& [id, view] : Base3D::BaseStructures())
            if (view->Structure().StructureSlot() == slot) return *view;
        throw Failure("Nothing stands there");
    }
    static BaseScreen& Screen() { return *BaseScreen::Opened(); }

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

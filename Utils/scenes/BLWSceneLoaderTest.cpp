#include "Utils/scenes/BLWSceneLoader.h"

#include "Utils/KitTest.h"

namespace Brellow::Utils {

namespace {

class BLWSceneLoaderTest : public KitTest {};

TEST_F(BLWSceneLoaderTest, SwitchesScenesAndTellsOnce) {
    for (const char* scene : {"Scenes/Main", "Scenes/Base"}) stage.Write(scene, R"({ "objects": [] })");
    Object* const loader = Object::Create("Loader");
    loader->Add<BLWSceneLoader>();
    loader->SurviveSceneLoads();

    std::vector<std::string> told;
    const auto tell = [&](const std::string& text) { told.push_back(text); };
    BLWSceneLoader::RequestLoadScene("Main", [&] {
        tell("main is there");
        // Asked for from within, it has to wait for a load of its own.
        BLWSceneLoader::RequestLoadScene("", [&] { tell("another is there"); });
    });
    stage.Step(3);
    EXPECT_NE(stage.stage.Scenes().Find("Main"), nullptr);
    EXPECT_THAT(told, testing::ElementsAre("main is there"));

    stage.stage.Scenes().Load("Base", Korrin::Platform::LoadMode::Add);
    stage.Step();
    stage.stage.Scenes().Load("Main");
    stage.Step();
    EXPECT_THAT(told, testing::ElementsAre("main is there", "another is there"));
}

}  // namespace
}  // namespace Brellow::Utils

// For tests of every room: a stage without a display, its own folder of templates, and a finger.
//
//     TestStage stage;
//     stage.Write("Screens/Box", R"({ "name": "Box", "rect": { "size": [200, 100] }, ... })");
//     Object* box = stage.Create("Screens/Box", canvas);
//     stage.Tap(*box);
//     EXPECT_THAT(stage.TakeErrors(), IsEmpty());
//
// Time passes only by Step. To see it all drawn, take TestScreen of Platform/draw.
#pragma once
#include <filesystem>
#include <fstream>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "Base/Errors.h"
#include "Base/Log.h"
#include "Base/TestFolder.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Registry.h"
#include "Platform/scene/SceneList.h"
#include "Platform/scene/TestFrames.h"
#include "Platform/scene/canvas/Canvas.h"
#include "Platform/scene/canvas/UiRect.h"
#include "Platform/scene/templates/Resources.h"
#include "Platform/scene/world/PlainRenderer.h"
#include "Platform/sound/SilentSoundEngine.h"

namespace Korrin::Platform {

class TestStage : public TestFrames {
public:
    explicit TestStage(Vector2 screen = {1280, 720})
        : TestFrames(stage), renderer(screen), stage({&renderer, &sound, screen}) {
        Registry::AddSceneComponents();
        Resources::SetFolder(folder.Path());
        std::ofstream(folder / "sprites.json") << "{}";
        std::ofstream(folder / "look.json") << "{}";
    }
    ~TestStage() { Resources::SetFolder("Assets"); }

    void Write(const std::string& path, std::string_view json) {
        const std::filesystem::path file = folder / (path + ".json");
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file) << json;
    }
    Object* Create(std::string_view path, Object* parent = nullptr) {
        return Object::Create(Resources::LoadTemplate(path), parent);
    }
    // A plane over the screen, one unit a pixel.
    Object* CreateCanvas(int layer = 0) {
        Write("TestCanvas" + std::to_string(layer),
              R"({ "name": "Canvas", "with": [{ "is": "Canvas", "layer": )" + std::to_string(layer) + "}] }");
        return Create("TestCanvas" + std::to_string(layer));
    }

    // What was logged as an error since the last call.
    std::vector<std::string> TakeErrors() { return std::exchange(m_errors, {}); }

    TestFolder folder;
    SilentSoundEngine sound;
    PlainRenderer renderer;

private:
    std::vector<std::string> m_errors;
    LogHook m_hook = HookLog([this](const LogRecord& record) {
        if (record.level >= LogLevel::Error) m_errors.emplace_back(record.text);
    });

public:
    Stage stage;  // last: its end may still log
};

}  // namespace Korrin::Platform

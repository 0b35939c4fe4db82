#include "Platform/orchestra/OrchestraSoundEngine.h"

#include <SDL2/SDL.h>
#include <sys/stat.h>

#include <cstdlib>

#include "Platform/scene/TestStage.h"

namespace Korrin::Platform {
namespace {

TEST(OrchestraSoundEngineTest, PlaysAndIsSilentWithoutInstruments) {
    setenv("SDL_AUDIODRIVER", "dummy", true);
    std::vector<std::string> log;
    const LogHook hook = HookLog([&](const LogRecord& record) { log.emplace_back(record.text); });
    TestStage stage;
    std::filesystem::create_directory(stage.folder / "Audio");
    std::ofstream(stage.folder / "Audio/Test.bnk")
        << R"({ "tap": { "bar": 0.1, "parts": [{ "with": "marimba", "notes": "A4" }] } })";
    const Object& object = *Object::Create("Box");
    const auto play = [&](OrchestraSoundEngine&& sound) {
        sound.Register(object);
        EXPECT_TRUE(sound.LoadBank("Test.bnk"));
        for (int i = 0; i < 20; ++i) {
            EXPECT_NE(sound.Post("tap", object), 0u);
            EXPECT_TRUE(sound.IsPlaying("tap"));
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
        }
    };
    play(OrchestraSoundEngine());
    EXPECT_THAT(log, testing::IsEmpty());
    play(OrchestraSoundEngine("no.sf2"));
    EXPECT_THAT(log, testing::ElementsAre(testing::HasSubstr("no.sf2")));
    unsetenv("SDL_AUDIODRIVER");
}

// The device is a file that can't be opened until somebody reads it.
TEST(OrchestraSoundEngineTest, NobodyWaitsForAServerThatHangs) {
    const TestStage stage;
    const std::string pipe = stage.folder / "pipe";
    ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
    setenv("SDL_AUDIODRIVER", "disk", true);
    setenv("SDL_DISKAUDIOFILE", pipe.c_str(), true);
    const auto began = std::chrono::steady_clock::now();
    { const OrchestraSoundEngine sound; }
    EXPECT_LT(std::chrono::steady_clock::now() - began, std::chrono::seconds(2));

    std::ifstream reader(pipe);  // now it answers, and what it opened is put away
    reader.ignore(std::numeric_limits<std::streamsize>::max());
    while (SDL_WasInit(SDL_INIT_AUDIO) != 0) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    unsetenv("SDL_DISKAUDIOFILE");
    unsetenv("SDL_AUDIODRIVER");
}

}  // namespace
}  // namespace Korrin::Platform

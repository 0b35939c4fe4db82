#include "Platform/sound/SilentSoundEngine.h"

#include "Platform/scene/TestStage.h"

namespace Korrin::Platform {

namespace {

TEST(SilentSoundEngineTest, PostsWhatItsBanksHold) {
    TestStage stage;
    std::filesystem::create_directory(stage.folder / "Audio");
    std::ofstream(stage.folder / "Audio/Test.bnk") << R"({
        "mus_world": { "loops": true, "parts": [{ "with": "harp", "notes": "A4" }] },
        "ui_tap_select": { "bar": 0.1, "parts": [{ "with": "marimba", "notes": "A4" }] } })";
    SilentSoundEngine& sound = stage.sound;
    const Object& object = *Object::Create("Box");

    EXPECT_EQ(sound.Post("mus_world", object), 0u);
    EXPECT_FALSE(sound.LoadBank("None.bnk"));
    EXPECT_TRUE(sound.LoadBank("Test.bnk"));
    EXPECT_EQ(sound.Post("mus_world", object), 0u);  // the object is not registered
    sound.Register(object);
    EXPECT_EQ(sound.Post("mus_wrld", object), 0u);
    EXPECT_NE(sound.Post("mus_world", object), sound.Post("mus_world", object));
    EXPECT_TRUE(sound.IsPlaying("mus_world"));
    sound.Execute(SoundAction::Pause, "mus_world");
    EXPECT_TRUE(sound.IsPlaying("mus_world"));
    sound.Execute(SoundAction::Stop, sound.IdOf("mus_world"), object, 500);
    EXPECT_FALSE(sound.IsPlaying("mus_world"));

    std::vector<std::uint64_t> ended;
    const auto note = [&](const SoundNotification& notification) { ended.push_back(notification.cookie); };
    sound.Post("ui_tap_select", object, EndOfSoundEvent, note, 42);
    EXPECT_TRUE(ended.empty());
    stage.Step();
    EXPECT_TRUE(ended.empty());  // it still plays
    stage.StepSeconds(0.2f);
    EXPECT_THAT(ended, testing::ElementsAre(42));

    sound.SetState("music_state_group", "menu");
    EXPECT_EQ(sound.State("music_state_group"), "menu");
    EXPECT_TRUE(sound.UnloadBank("Test"));
    EXPECT_FALSE(sound.UnloadBank("Test"));
    EXPECT_EQ(sound.Calls().back(), "unload Test");
}

}  // namespace
}  // namespace Korrin::Platform

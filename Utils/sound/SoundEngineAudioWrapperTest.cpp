#include "Utils/sound/SoundEngineAudioWrapper.h"

#include "Platform/scene/Registry.h"
#include "Utils/KitTest.h"
#include "Utils/sound/AudioScript.h"
#include "Utils/sound/AudioWrapper.h"

namespace Brellow::Utils {

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Answers "fanfare" in place of the sound engine.
class Fanfare : public AudioScript {
public:
    static inline std::vector<std::string> heard;

protected:
    void MapActions() override {
        MappedActions()["fanfare"] = [](EventArgs& args) {
            const bool isKnown = typeid(args) == typeid(AudioEventArgs);
            heard.push_back(isKnown ? static_cast<AudioEventArgs&>(args).MappedEventName : "other arguments");
        };
    }
};

class SoundEngineAudioWrapperTest : public KitTest {
protected:
    SoundEngineAudioWrapperTest() {
        Korrin::Platform::Registry::Add<Fanfare>("TestFanfare");
        std::filesystem::create_directories(stage.folder / "Audio");
        std::ofstream(stage.folder / "Audio/Bank.bnk") << R"({
            "click": { "parts": [] }, "music": { "parts": [] }, "wind": { "parts": [] }, "bird": { "parts": [] } })";
        EXPECT_FALSE(AudioWrapper::Instance());
        audio = Make<SoundEngineAudioWrapper>(
            R"("with": [{ "is": "AudioScriptHandler" }, { "is": "SoundEngineAudioWrapper" }])");
        at = " " + audio->Owner().Path();
        audio->LoadBank("Bank");
        stage.sound.ForgetCalls();
    }
    std::vector<std::string> TakeCalls() {
        const auto calls = stage.sound.Calls();
        stage.sound.ForgetCalls();
        return calls;
    }

    SoundEngineAudioWrapper* audio = nullptr;
    std::string at;  // where it sounds without an object
};

TEST_F(SoundEngineAudioWrapperTest, PostsAtOnceOrLater) {
    const Ref<IAudioWrapper> game = AudioWrapper::Instance();
    Object* const building = Object::Create("Building");
    game->PostEvent("click");
    game->PostEvent("click", building);
    EXPECT_THAT(TakeCalls(), ElementsAre("post click" + at, "post click /Building"));

    game->PostEvent("music", 0.5f);
    game->PostEvent("wind", building, 0.5f);
    game->PostEvent("bird", -1.0f);
    EXPECT_THAT(TakeCalls(), IsEmpty());
    stage.Step(2);
    EXPECT_THAT(TakeCalls(), ElementsAre("post bird" + at));
    stage.StepSeconds(1);
    EXPECT_THAT(TakeCalls(), ElementsAre("post wind /Building", "post music" + at));  // the later one first
}

TEST_F(SoundEngineAudioWrapperTest, PlaysOneAmbience) {
    audio->PlayAmbience("wind");
    audio->PlayAmbience("wind");
    audio->PlayAmbience("music");
    EXPECT_THAT(TakeCalls(), ElementsAre("post wind" + at, HasSubstr("wind"), "post music" + at));
    EXPECT_FALSE(stage.sound.IsPlaying("wind"));
}

TEST_F(SoundEngineAudioWrapperTest, RepeatsSingleSoundsUntilTheAmbienceStops) {
    auto* const screen = Object::Create("Screen")->Add<AudioScriptHandler>();
    audio->PlayAmbience("wind");
    TakeCalls();
    screen->StartRoutine(audio->PlayAmbienceOneShot("bird", 1, 1, true, "pitch", 2, 2));
    stage.StepSeconds(2.5f);
    EXPECT_EQ(std::ranges::count(TakeCalls(), "post bird" + at), 3);
    EXPECT_EQ(stage.sound.Parameter("pitch"), 2);
    audio->StopAmbience();
    stage.StepSeconds(3);
    EXPECT_THAT(TakeCalls(), testing::Not(Contains("post bird" + at)));
}

TEST_F(SoundEngineAudioWrapperTest, LetsScriptsAnswerEvents) {
    audio->PostEventArgs("fanfare", std::make_shared<AudioEventArgs>(nullptr));
    audio->PostEventArgs("fanfare", std::make_shared<EventArgs>(), 1);
    audio->PostEventArgs("fanfare", nullptr, 2);
    audio->PostEventArgs("unknown", std::make_shared<EventArgs>());
    EXPECT_THAT(Fanfare::heard, IsEmpty());
    stage.Step(2);
    EXPECT_THAT(Fanfare::heard, ElementsAre("fanfare"));
    stage.StepSeconds(1);
    EXPECT_THAT(Fanfare::heard, ElementsAre("fanfare", "other arguments"));
    stage.StepSeconds(1);
    EXPECT_EQ(Fanfare::heard.size(), 3u);
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(SoundEngineAudioWrapperTest, WhoAsksToHearOfAnEndNeedNotListen) {
    audio->PostEvent("click", 0, AudioCallBackTypes::EndOfEvent, nullptr);
    stage.StepSeconds(1);
    EXPECT_THAT(stage.TakeErrors(), IsEmpty());
}

TEST_F(SoundEngineAudioWrapperTest, KeepsTheEarsAtTheCamera) {
    auto* const camera = Object::Create("Camera")->Add<Korrin::Platform::Camera>();
    camera->Owner().Add<Korrin::Platform::AudioListener>();
    camera->Owner().SetPosition({100, 50, 10});
    audio->RefreshAudioListener();
    stage.Step();
    EXPECT_EQ(audio->Owner().Child("AudioListener")->Position(), Vector3(125, 45, 10));
    EXPECT_EQ(camera->Owner().Find<Korrin::Platform::AudioListener>(), nullptr);
}

TEST_F(SoundEngineAudioWrapperTest, TellsWhatItCannotDoAndForgetsBanksWhenItIsGone) {
    audio->PlayAltMusic("music");
    audio->SetAdaptiveLevel(1, "", "");
    EXPECT_THAT(TakeCalls(), ElementsAre(HasSubstr("won't work"), HasSubstr("won't work")));
    audio->Owner().Destroy();
    stage.Step();
    EXPECT_FALSE(AudioWrapper::Instance());
}

}  // namespace
}  // namespace Brellow::Utils

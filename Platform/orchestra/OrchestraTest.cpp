#include "Platform/orchestra/Orchestra.h"

#include "Base/Files.h"

namespace Korrin::Platform {
namespace {

struct OrchestraTest : testing::Test {
    float Loudest(float seconds) {
        std::vector<float> samples(static_cast<std::size_t>(seconds * Orchestra::Rate / Orchestra::Block) * 2 *
                                   Orchestra::Block);
        orchestra.Render(samples);
        float loudest = 0;
        for (const float sample : samples) loudest = std::max(loudest, std::abs(sample));
        return loudest;
    }

    Orchestra orchestra{"/usr/share/sounds/sf2/TimGM6mb.sf2"};
    static constexpr float Silence = 1e-3f;
};

TEST_F(OrchestraTest, EachSoundOfTheGameIsHeardAndEndsAndTheWarningIsAboveAll) {
    std::map<float, std::string> byLoudness;
    for (const auto& [name, sound] : ReadSoundBank(ReadFile("Assets/Audio/Default_SoundBank.bnk", 1 << 20).value())) {
        if (sound->loops) continue;
        SCOPED_TRACE(name);
        orchestra.Start(1, sound);
        const float loudest = Loudest(sound->Length());
        byLoudness[loudest] = name;
        EXPECT_GT(loudest, 0.05f);
        EXPECT_LT(loudest, 0.8f);  // so that nothing is cut off when others sound too
        Loudest(4);
        EXPECT_LT(Loudest(0.1f), Silence);
    }
    EXPECT_EQ(byLoudness.rbegin()->second, "ui_alert_red");
}

TEST_F(OrchestraTest, MusicFollowsItsStateItsSliderAndPauses) {
    const SoundBank bank = ReadSoundBank(R"({
        "music": { "music": true, "loops": true, "states": "place", "parts": [
            { "with": "flute", "notes": "A4", "loudness": -12, "in": "base" }] },
        "tap": { "parts": [{ "with": "marimba", "notes": "A4", "loudness": -12 }] } })");
    orchestra.SetState("place", "menu");
    orchestra.Start(1, bank.at("music"));
    EXPECT_LT(Loudest(5), Silence);
    orchestra.SetState("place", "base");
    EXPECT_GT(Loudest(5), 0.02f);

    orchestra.SetPaused(true);
    Loudest(0.2f);
    EXPECT_EQ(Loudest(1), 0);
    orchestra.SetPaused(false);
    EXPECT_GT(Loudest(1), 0.02f);

    orchestra.SetVolume(true, 0);
    Loudest(0.2f);
    EXPECT_LT(Loudest(1), 1e-6f);  // the hall is still, too
    orchestra.Start(2, bank.at("tap"));
    EXPECT_GT(Loudest(1), 0.02f);
    Loudest(4);
    orchestra.SetVolume(true, 1);
    orchestra.Change(1, SoundAction::Stop, 0.5f);
    EXPECT_GT(Loudest(0.4f), 0.01f);
    Loudest(4);
    EXPECT_LT(Loudest(1), Silence);
}

}  // namespace
}  // namespace Korrin::Platform

#include "Platform/sound/SoundBank.h"

#include "Base/Errors.h"
#include "Base/Text.h"

namespace Korrin::Platform {
namespace {

TEST(SoundBankTest, ABarIsSharedByItsNotes) {
    const SoundBank bank = ReadSoundBank(R"({ "fanfare": { "bar": 2, "parts": [
        { "with": "harp", "notes": ["A4 - C5+E5 .", "Bb3 Bb3"] },
        { "with": "snare", "notes": "x . x .", "after": 1 }] } })");
    const Sound& fanfare = *bank.at("fanfare");
    std::string read;
    for (const SoundPart& part : fanfare.parts) {
        read += FormatText("{0}: ", part.instrument);
        for (const Note& note : part.notes)
            read += FormatText("{0}{1} {2}, ", note.isStruck ? "" : "-", note.key, note.at);
    }
    EXPECT_EQ(read,
              "46: 69 0, -69 1, 72 1, 76 1, -72 1.5, -76 1.5, 58 2, -58 3, 58 3, -58 4, "
              "128: 38 2, -38 2.5, 38 3, -38 3.5, ");
    EXPECT_EQ(fanfare.Length(), 4);
}

TEST(SoundBankTest, AFaultIsFoundByItsLine) {
    const auto faultOf = [](std::string_view part) {
        try {
            ReadSoundBank("{ \"tap\": { \"parts\": [\n" + std::string(part) + "] } }");
            return std::string("none");
        } catch (const FormatError& fault) {
            return std::string(fault.what());
        }
    };
    EXPECT_EQ(faultOf(R"({ "with": "harp", "notes": "A4" })"), "none");
    for (const char* const wrong : {R"({ "with": "harp", "notes": "A4 H4" })", R"({ "with": "lute", "notes": "A4" })",
                                    R"({ "with": "harp", "notes": "A4", "loudnes": -3 })"})
        EXPECT_THAT(faultOf(wrong), testing::HasSubstr("line 2")) << wrong;
}

}  // namespace
}  // namespace Korrin::Platform

#include "Platform/draw/TextLayout.h"

#include "Base/Text.h"

namespace Korrin::Platform {

namespace {

using testing::ElementsAre;

class TextLayoutTest : public testing::Test {
protected:
    std::vector<std::string> Lines(std::string_view text, const TextStyle& style, Vector2 room) {
        std::vector<std::string> lines;
        for (const TextLine& line : ArrangeText(m_fonts, text, style, room).lines) {
            std::string& shown = lines.emplace_back();
            for (const PlacedGlyph& placed : line.glyphs)
                shown += placed.glyph < 128 ? std::string(1, static_cast<char>(placed.glyph)) : "?";
        }
        return lines;
    }
    float Width(std::string_view text, TextFont font = TextFont::Regular) {
        return ArrangeText(m_fonts, text, {.font = font, .size = 100}).Extent().x;
    }

    Fonts m_fonts;
};

TEST_F(TextLayoutTest, WrapsBetweenWords) {
    const TextStyle wrapping{.size = 20, .wraps = true};
    EXPECT_THAT(Lines("an army of many words", wrapping, {125, 0}), ElementsAre("an army of", "many words"));
    EXPECT_THAT(Lines("an army\nof words", wrapping, {500, 0}), ElementsAre("an army", "of words"));
    EXPECT_THAT(Lines("Unbreakable", wrapping, {66, 0}), ElementsAre("Unbre", "akable"));
    EXPECT_THAT(Lines("narrower than a letter", {.size = 20, .wraps = true}, {1, 0}), testing::SizeIs(19));
    EXPECT_THAT(Lines("an army of many words", {.size = 20}, {105, 0}), ElementsAre("an army of many words"));
    const Vector2 measured = ArrangeText(m_fonts, "just so", wrapping).Extent();
    EXPECT_THAT(Lines("just so", wrapping, measured), ElementsAre("just so"));
    EXPECT_THAT(Lines("", wrapping, {90, 0}), testing::IsEmpty());
}

TEST_F(TextLayoutTest, FitsWhatIsTooLong) {
    const TextStyle cut{.size = 20, .overflow = TextOverflow::Ellipsis};
    EXPECT_THAT(Lines("Marshal of the northern armies", cut, {130, 25}), ElementsAre("Marshal of t?"));
    EXPECT_THAT(Lines("Marshal", cut, {130, 25}), ElementsAre("Marshal"));
    TextStyle shrinking{.size = 20, .overflow = TextOverflow::Shrink};
    const TextLayout shrunk = ArrangeText(m_fonts, "Marshal of the north", shrinking, {130, 25});
    EXPECT_LE(shrunk.Extent().x, 130);
    EXPECT_GT(shrunk.Extent().x, 115);
    EXPECT_LT(shrunk.size, 20);
}

TEST_F(TextLayoutTest, FiguresAreEquallyWide) {
    EXPECT_FLOAT_EQ(Width("11:11"), Width("08:49"));
    EXPECT_NE(Width("ii"), Width("mm"));
    EXPECT_LT(Width("AV"), Width("A") + Width("V"));        // they lean on each other
    EXPECT_NEAR(Width("castle", TextFont::Icons), 100, 1);  // one icon
}

TEST_F(TextLayoutTest, TakesAnyBytes) {
    const auto glyphs = [&](std::string_view text) {
        std::vector<Glyph> shown;
        for (const TextLine& line : ArrangeText(m_fonts, text, {}).lines)
            for (const PlacedGlyph& placed : line.glyphs) shown.push_back(placed.glyph);
        return shown;
    };
    EXPECT_THAT(glyphs("\xC3\xA9\xE2\x82\xAC\xF0\x9F\x98\x80"), ElementsAre(0xE9, 0x20AC, 0x1F600));
    EXPECT_THAT(glyphs("\x80"
                       "a\xC3"),
                ElementsAre(0xFFFD, 'a', 0xFFFD));
    EXPECT_THAT(glyphs("\xE2\x82z"), ElementsAre(0xFFFD, 'z'));
    EXPECT_THAT(glyphs("\xF7\xBF\xBF\xBF\xED\xA0\x80\xFF"), ElementsAre(0xFFFD, 0xFFFD, 0xFFFD));
}

}  // namespace
}  // namespace Korrin::Platform

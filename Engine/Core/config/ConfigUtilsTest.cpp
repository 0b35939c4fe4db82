/*
 * Checks the reading of ids with tables of cases, each run through the functions under test and
 * named in the message when it fails. The edge cases matter most here: absent or unreadable
 * levels, the highest level, and malformed ranges. The splitting of id lists and the names of
 * language codes are tested along with them.
 */
#include "Engine/Core/config/ConfigUtils.h"

#include <gtest/gtest.h>

#include "Engine/Core/config/IdList.h"
#include "Engine/Core/config/Language.h"
#include "Engine/Core/values/CoreError.h"

namespace Korrin::Engine::Core::ConfigUtils {
namespace {

constexpr std::int32_t Most = std::numeric_limits<std::int32_t>::max();

TEST(ConfigUtilsTest, TakesIdsApart) {
    struct Case {
        std::string_view id, baseId;
        std::int32_t level;
        bool hasLevel, hasRange;
        std::string next;
    };
    // Going to the next level writes the number afresh, so "01" becomes "2". A range is dropped,
    // and counting starts from 0.
    const Case cases[]{
        {"b_town_hall.3", "b_town_hall", 3, true, false, "b_town_hall.4"},
        {"b_town_hall", "b_town_hall", 0, false, false, "b_town_hall.1"},
        {"b_town_hall.x", "b_town_hall", 0, false, false, "b_town_hall.1"},
        {"b_town_hall.[$x=0-9]", "b_town_hall", 0, false, true, "b_town_hall.1"},
        {"u_test.01", "u_test", 1, true, false, "u_test.2"},
        {"u_test.2147483647", "u_test", Most, true, false, "u_test.2147483647"},
        {".x", ".x", 0, false, false, ".x.1"},
        {"", "", 0, false, false, ""},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(GetBaseID(c.id), c.baseId) << c.id;
        EXPECT_EQ(GetLevel(c.id), c.level) << c.id;
        EXPECT_EQ(HasLevel(c.id), c.hasLevel) << c.id;
        EXPECT_EQ(HasLevelRange(c.id), c.hasRange) << c.id;
        EXPECT_EQ(GetNextLevel(c.id), c.next) << c.id;
    }
    // Only the point separates the level, so the "_1" belongs to the base id.
    EXPECT_EQ(GetZeroLevel("sk_mining_speed_1.7"), "sk_mining_speed_1.0");
}

TEST(ConfigUtilsTest, ReadsRangesOfLevels) {
    // Blanks within a range do not count, and an unreadable level such as "abc" means any level.
    const std::pair<std::string_view, std::pair<std::int32_t, std::int32_t>> cases[]{
        {"b_town_hall.[$x=0-9]", {0, 9}}, {"x.[$x = 1 - 5]", {1, 5}}, {"x.[=4]", {4, 4}},   {"u_test.1/2", {0, 2}},
        {"b_town_hall.3", {3, 3}},        {"t_hc", {0, Most}},        {"a.b.c", {0, Most}}, {"x.abc", {0, Most}},
    };
    for (const auto& [id, range] : cases) EXPECT_EQ(GetIndexRange(id), range) << id;

    // In turn: upside down, negative, two equals signs, no number behind the slash, too large for
    // 32 bits, and empty.
    for (const std::string id : {"x.[=5-3]", "x.[=-1-5]", "a=b=c", "x.1/y", "x.[$x=1-9999999999]", "x.[=]"})
        EXPECT_THAT([&] { GetIndexRange(id); },
                    testing::ThrowsMessage<CoreError>("Core failure: Invalid config ID: " + id));
}

TEST(IdListTest, GivesEachPart) {
    const auto parts = [](std::string_view text) {
        const IdList list(text);
        // The parts point into `text` and not into the list, so they outlive it.
        return std::vector<std::string_view>(list.begin(), list.end());
    };
    using testing::ElementsAre;
    EXPECT_THAT(parts("a.1,bc, d"), ElementsAre("a.1", "bc", " d"));
    // A comma at either end gives an empty part, whereas an empty text gives no part at all.
    EXPECT_THAT(parts(",a,"), ElementsAre("", "a", ""));
    EXPECT_THAT(parts(""), ElementsAre());
    EXPECT_TRUE(IdList("a,b").Contains("b"));
    EXPECT_FALSE(IdList("a,b").Contains("a,b"));
}

TEST(LanguageTest, NamesCodes) {
    EXPECT_EQ(Language::GetName("de"), "German");
    for (const std::string_view code : {"en", "DE", "xx", ""}) EXPECT_EQ(Language::GetName(code), "English") << code;
}

}  // namespace
}  // namespace Korrin::Engine::Core::ConfigUtils

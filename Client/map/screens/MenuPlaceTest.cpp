/*
 * Checks the places of menus and buttons against tables of numbers, without a scene or a HUD. The
 * hex is built by hand from its centre, with 27 to the right corner and 23 to the upper edge, so
 * the expected centres follow from the margins and gaps in MenuPlace.cpp. Changing one of those
 * constants means working out these tables again.
 */
#include "Client/map/screens/MenuPlace.h"

#include <gtest/gtest.h>

namespace Korrin::Client {
namespace {

using enum MenuPlace::Pointer;

// On a screen of 1920 by 1080, for a menu of 500 by 400. The hex is 54 wide and 46 high.
TEST(MenuPlaceTest, StandsBesideItsHexOrAboveOrBelowIt) {
    // Beside the hex the centres lie 342 apart, above or below it 288. So {900, 540} gives x =
    // 1242, and {960, 100} gives y = 388.
    const struct {
        const char* where;
        Vector2 hex;
        bool isRightOfHex;
        Vector2 center;
        MenuPlace::Pointer pointer;
        float pointerHeight = 0.5f;
    } cases[] = {
        {"in the middle", {900, 540}, true, {1242, 540}, Left},
        {"in the middle, on the other side", {1000, 540}, false, {658, 540}, Right},
        {"below, with room to rise above the hex", {400, 200}, true, {742, 375}, Left, 0.1f},
        {"in a lower corner", {100, 60}, true, {442, 330}, Left, 0.1f},
        {"at the lower edge, in the middle", {960, 100}, true, {960, 388}, Down},
        {"above, with room to hang below the hex", {400, 900}, true, {742, 725}, Left, 0.9f},
        {"in an upper corner", {1800, 1070}, false, {1458, 810}, Right, 0.9f},
        {"at the upper edge, in the middle", {960, 1000}, false, {960, 712}, Up},
    };
    for (const auto& [where, hex, isRightOfHex, center, pointer, pointerHeight] : cases) {
        const MenuPlace place = MenuPlace::For({.center = hex, .right = hex.x + 27, .top = hex.y + 23}, {500, 400},
                                               {1920, 1080}, isRightOfHex);
        EXPECT_EQ(place.center, center) << where << ": " << place.center.x << ", " << place.center.y;
        EXPECT_EQ(place.pointer, pointer) << where;
        // Compared exactly, because these heights are constants handed through without arithmetic.
        EXPECT_EQ(place.pointerHeight, pointerHeight) << where;
    }
}

// A warning in the middle, and three armies at the upper left.
TEST(MenuPlaceTest, KeepsClearOfWhatTheHudShowsThere) {
    // Under the warning, the menu would reach up to 1000, so it is lowered to end at 904: its
    // centre is at 704. On the narrow screen both rectangles are hit and the lower edge, 740,
    // decides. The pointer would then be at 1.15, beyond 0.9, so the menu goes below its hex
    // instead, to 800 - 288 = 512.
    const struct {
        const char* where;
        float width;  // of the screen
        Vector2 hex;
        bool isRightOfHex;
        Vector2 center;
        MenuPlace::Pointer pointer;
        float pointerHeight = 0.5f;
    } cases[] = {
        {"far from it", 1920, {700, 600}, true, {1042, 600}, Left},
        {"under the warning", 1920, {700, 800}, true, {1042, 704}, Left, 0.74f},
        {"beside the armies", 1920, {80, 700}, true, {422, 540}, Left, 0.9f},
        {"both, on a narrow screen", 1440, {760, 800}, false, {760, 512}, Up},
    };
    for (const auto& [where, width, hex, isRightOfHex, center, pointer, pointerHeight] : cases) {
        // The warning is centred on the screen and moves with its width; the armies stay at the
        // left.
        const MenuPlace::Rects taken{{width / 2 - 224, 904, 448, 72}, {24, 740, 256, 232}};
        const MenuPlace place = MenuPlace::For({.center = hex, .right = hex.x + 27, .top = hex.y + 23}, {500, 400},
                                               {width, 1080}, isRightOfHex, taken);
        EXPECT_EQ(place.center, center) << where << ": " << place.center.x << ", " << place.center.y;
        EXPECT_EQ(place.pointer, pointer) << where;
        EXPECT_FLOAT_EQ(place.pointerHeight, pointerHeight) << where;
    }
}

TEST(MenuPlaceTest, AButtonStandsAboveItsHexWithinTheScreen) {
    // A button 88 high stands 44 + 65 + 23 = 132 from the hex. From 850 it would reach up to 1026,
    // beyond the 990 allowed, so it goes down to 718. At the sides x is held between 240 and 1680.
    const struct {
        const char* where;
        Vector2 hex, center;
    } cases[] = {
        {"in the middle", {900, 540}, {900, 672}},
        {"under the upper edge", {900, 850}, {900, 718}},
        {"at the left side", {30, 540}, {240, 672}},
        {"at the right side", {1900, 540}, {1680, 672}},
    };
    for (const auto& [where, hex, center] : cases) {
        const Vector2 place =
            MenuPlace::Above({.center = hex, .right = hex.x + 27, .top = hex.y + 23}, {300, 88}, {1920, 1080});
        EXPECT_EQ(place, center) << where << ": " << place.x << ", " << place.y;
    }
}

}  // namespace
}  // namespace Korrin::Client

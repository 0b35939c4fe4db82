#include "Platform/draw/CoveredSquares.h"

#include <limits>

namespace Korrin::Platform {

namespace {

TEST(CoveredSquaresTest, AreasHoldAllThatWasAddedOnce) {
    constexpr float none = std::numeric_limits<float>::quiet_NaN();
    const struct {
        Rect added;
        Vector2 inside, outside;                                        // in parts of the screen
    } cases[] = {{{100, 90, 30, 1}, {0.12f, 0.9f}, {0.2f, 0.9f}},       // the screen ends within a square
                 {{-50, -50, 60, 60}, {0.005f, 0.05f}, {0.1f, 0.05f}},  // half of it beyond the edge
                 {{990, 50, 500, 10}, {0.995f, 0.55f}, {0.995f, 0.9f}},
                 {{none, 0, none, 10}, {0.5f, 0.05f}, {0.5f, 0.9f}}};
    for (const auto& [added, inside, outside] : cases) {
        CoveredSquares squares;
        squares.Clear({1000, 100});
        squares.Add(added);
        squares.Add(added);
        const auto areas = squares.Areas();
        const auto count = [&](Vector2 point) {
            return std::ranges::count_if(areas, [&](const Rect& area) { return area.Contains(point); });
        };
        EXPECT_EQ(count(inside), 1) << added.x;
        EXPECT_EQ(count(outside), 0) << added.x;
    }
}

}  // namespace
}  // namespace Korrin::Platform

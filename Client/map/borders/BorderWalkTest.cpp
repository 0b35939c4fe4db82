#include "Client/map/borders/BorderWalk.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <set>

#include "Client/map/borders/TestLand.h"
#include "Client/map/borders/Triangulator.h"

namespace Korrin::Client {
namespace {

using Rules::HexPos;
using testing::ElementsAre;
using testing::UnorderedElementsAreArray;

std::vector<BorderStep> Walk(const std::vector<HexPos>& hexes) {
    const Land land = LandOf(hexes);
    return WalkBorder(land, hexes.empty() ? HexPos::Bad : hexes.front());
}

TEST(BorderWalkTest, GoesAroundWithTheOutsideOnItsLeft) {
    EXPECT_THAT(Walk(Around({0, 0}, 1)),
                ElementsAre(BorderStep{{0, -2}, 3}, BorderStep{{-1, -1}, 4}, BorderStep{{-1, 1}, 5},
                            BorderStep{{0, 2}, 0}, BorderStep{{1, 1}, 1}, BorderStep{{1, -1}, 2}));
}

TEST(BorderWalkTest, PassesANeckOnceForEachSide) {
    const struct {
        const char* what;
        std::vector<HexPos> hexes;
        std::size_t steps, points;
    } lands[] = {{"none", {}, 0, 0},
                 {"one", {{4, 2}}, 1, 6},
                 {"two", {{0, 0}, {0, 2}}, 2, 10},
                 {"a line of three", {{0, 0}, {0, 2}, {0, 4}}, 4, 14},
                 {"a line, from its middle", {{0, 2}, {0, 0}, {0, 4}}, 4, 14},
                 {"a flower", Around({0, 0}, 1), 6, 18}};
    for (const auto& [what, hexes, steps, points] : lands) {
        EXPECT_EQ(Walk(hexes).size(), steps) << what;
        EXPECT_EQ(OutlineOf(Walk(hexes), 7).size(), points) << what;
    }
}

// Corners lie on a grid of their own, three columns to each of the hexes.
using Corner = std::pair<int, int>;
Corner CornerAt(const Vector3& place) {
    return {static_cast<int>(std::lround(place.x / 13.0078125f)), static_cast<int>(std::lround(place.z / 22.5f))};
}

std::vector<std::pair<Corner, Corner>> OuterEdges(const std::vector<HexPos>& hexes) {
    constexpr Corner corners[] = {{1, 1}, {2, 0}, {1, -1}, {-1, -1}, {-2, 0}, {-1, 1}};
    const std::set<HexPos> land(hexes.begin(), hexes.end());
    std::vector<std::pair<Corner, Corner>> edges;
    for (const HexPos hex : land)
        for (std::size_t i = 0; i < 6; ++i) {
            if (land.contains(hex + NeighbourSteps[i])) continue;
            const auto [x, y] = corners[i];
            const auto [toX, toY] = corners[(i + 1) % 6];
            edges.push_back({{3 * hex.X + x, hex.Y + y}, {3 * hex.X + toX, hex.Y + toY}});
        }
    return edges;
}

TEST(BorderWalkTest, HasEachOuterEdgeOfAnyLandOnce) {
    for (std::uint32_t seed = 0; seed < 300; ++seed) {
        const std::vector<HexPos> hexes = RandomLand(seed);
        const std::vector<Vector3> line = OutlineOf(Walk(hexes), 0);
        std::vector<std::pair<Corner, Corner>> edges;
        for (std::size_t i = 0; i < line.size(); ++i)
            edges.push_back({CornerAt(line[i]), CornerAt(line[(i + 1) % line.size()])});
        ASSERT_THAT(edges, UnorderedElementsAreArray(OuterEdges(hexes))) << "seed " << seed;
    }
}

TEST(BorderWalkTest, RunsAtAnEvenDistanceInside) {
    const std::vector<Vector3> edge = OutlineOf(Walk(Around({0, 0}, 2)), 0),
                               line = OutlineOf(Walk(Around({0, 0}, 2)), 7);
    for (std::size_t i = 0; i < line.size(); ++i) {
        EXPECT_NEAR((line[i] - edge[i]).Length(), 7, 0.1f) << i;
        const Vector3 along = (edge[(i + 1) % edge.size()] - edge[i]).Normalized();
        EXPECT_NEAR(Cross(line[i] - edge[i], along).Length(), 7 * 0.866f, 0.1f) << i;
    }
}

float AreaOf(const Vector3& a, const Vector3& b, const Vector3& c) { return Cross(b - a, c - a).y / 2; }

TEST(TriangulatorTest, FillsAnyTerritoryOnce) {
    Triangulator triangulator;
    for (std::uint32_t seed = 0; seed < 100; ++seed) {
        const std::vector<Vector3> line = OutlineOf(Walk(RandomLand(seed)), 7);
        const std::vector<std::int32_t>& corners = triangulator.Triangulate(line);
        ASSERT_EQ(corners.size(), 3 * (line.size() - 2)) << "seed " << seed;
        float filled = 0, area = 0;
        for (std::size_t i = 0; i < corners.size(); i += 3) {
            const auto at = [&](std::size_t corner) { return line[static_cast<std::size_t>(corners[i + corner])]; };
            EXPECT_GE(AreaOf(at(0), at(1), at(2)), -0.01f) << "seed " << seed;  // all are seen from above
            filled += AreaOf(at(0), at(1), at(2));
        }
        for (std::size_t i = 0; i < line.size(); ++i) area += AreaOf({}, line[i], line[(i + 1) % line.size()]);
        EXPECT_NEAR(filled, area, area * 1e-3f) << "seed " << seed;
    }
}

TEST(TriangulatorTest, HasNothingToFillInALine) {
    Triangulator triangulator;
    EXPECT_THAT(triangulator.Triangulate(std::vector<Vector2>{}), testing::IsEmpty());
    EXPECT_THAT(triangulator.Triangulate(std::vector<Vector2>{{0, 0}, {1, 0}}), testing::IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client

// For tests: pieces of land, their hexes in the order of a map's record.
#pragma once
#include <algorithm>
#include <random>
#include <set>
#include <vector>

#include "Client/map/borders/BorderWalk.h"

namespace Korrin::Client {

// Clockwise, from the north-east on.
inline constexpr Rules::HexPos NeighbourSteps[] = {{1, 1}, {1, -1}, {0, -2}, {-1, -1}, {-1, 1}, {0, 2}};

// Sorts by Y, then by X, so (0, -2) comes before (-1, -1) and (1, -1). The first hex has the least
// Y and so lies at the edge, which the mesh builder counts on.
inline std::vector<Rules::HexPos> InMapOrder(std::vector<Rules::HexPos> hexes) {
    std::ranges::sort(hexes, {}, [](Rules::HexPos hex) { return std::pair(hex.Y, hex.X); });
    return hexes;
}

// Y reaches twice as far as X, since a straight step changes it by 2. Radius 1 tries 3 * 5 pairs
// and keeps seven hexes.
inline std::vector<Rules::HexPos> Around(Rules::HexPos center, int radius) {
    std::vector<Rules::HexPos> hexes;
    for (int x = -radius; x <= radius; ++x)
        for (int y = -2 * radius; y <= 2 * radius; ++y)
            if (const Rules::HexPos hex = center + Rules::HexPos(x, y);
                hex.Valid() && Rules::MapOps::Distance(center, hex) <= radius)
                hexes.push_back(hex);
    return InMapOrder(std::move(hexes));
}

inline Land LandOf(const std::vector<Rules::HexPos>& hexes) {
    Land land;
    land.Add(hexes);
    return land;
}

// In one piece and without holes, but with necks and tails.
inline std::vector<Rules::HexPos> RandomLand(std::uint32_t seed) {
    std::mt19937 random(seed);
    const std::vector<Rules::HexPos> within = Around({0, 0}, 5), space = Around({0, 0}, 7);
    std::set<Rules::HexPos> land{{0, 0}};
    const std::size_t size = 1 + random() % 40;
    // Grows only from hexes it already has, so the land stays in one piece. A repeat leaves the
    // set as it is, and the loop tries again; the 40 hexes at most fit into the 91 of radius 5.
    while (land.size() < size) {
        const Rules::HexPos hex = *std::next(land.begin(), static_cast<int>(random() % land.size()));
        const Rules::HexPos next = hex + NeighbourSteps[random() % 6];
        if (std::ranges::count(within, next)) land.insert(next);
    }
    // What can't be reached from outside is a hole.
    std::set<Rules::HexPos> outside;
    // This hex is at the rim of radius 7, which land within radius 5 can't reach, so the search
    // can run all the way round.
    std::vector<Rules::HexPos> open{space.front()};
    while (!open.empty()) {
        const Rules::HexPos hex = open.back();
        open.pop_back();
        // The insert comes last, so only free hexes within the space are marked. One that was
        // marked before is dropped, or the loop would never end.
        if (land.contains(hex) || !std::ranges::count(space, hex) || !outside.insert(hex).second) continue;
        for (const Rules::HexPos step : NeighbourSteps) open.push_back(hex + step);
    }
    std::vector<Rules::HexPos> filled;
    std::ranges::copy_if(space, std::back_inserter(filled), [&](auto hex) { return !outside.contains(hex); });
    return InMapOrder(std::move(filled));
}

}  // namespace Korrin::Client

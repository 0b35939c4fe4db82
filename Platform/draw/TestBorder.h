// For TestMap: the hexes of the map, and a border with its glow around a set of them.
#pragma once
#include <cmath>
#include <compare>
#include <map>
#include <set>
#include <utility>
#include <vector>

#include "Platform/scene/world/Mesh.h"

namespace Korrin::Platform {

struct TestHex {  // x + y is even
    int x = 0, y = 0;

    auto operator<=>(const TestHex&) const = default;
    Vector3 Place() const { return {static_cast<float>(x) * 39.0234375f, 0, static_cast<float>(y) * 22.5f}; }
    int DistanceTo(TestHex other) const {
        const int across = std::abs(other.x - x), up = std::abs(other.y - y);
        return across + std::max(0, (up - across) / 2);
    }
    static std::vector<TestHex> Around(TestHex center, int radius) {
        std::vector<TestHex> found;
        for (int x = center.x - radius; x <= center.x + radius; ++x)
            for (int y = center.y - 2 * radius; y <= center.y + 2 * radius; ++y)
                if (const TestHex hex{x, y}; (x + y) % 2 == 0 && center.DistanceTo(hex) <= radius) found.push_back(hex);
        return found;
    }
};

// Closed lines around the set, its inside on the left.
inline std::vector<std::vector<Vector3>> OutlinesOf(const std::set<TestHex>& hexes) {
    constexpr TestHex neighbours[] = {{1, 1}, {0, 2}, {-1, 1}, {-1, -1}, {0, -2}, {1, -1}};  // from the north-east on
    // Corners lie on a grid of their own, three columns to each of the hexes.
    constexpr TestHex corners[] = {{2, 0}, {1, 1}, {-1, 1}, {-2, 0}, {-1, -1}, {1, -1}};
    const auto cornerOf = [&](TestHex hex, int i) {
        return TestHex{3 * hex.x + corners[i % 6].x, hex.y + corners[i % 6].y};
    };
    const auto placeOf = [](TestHex corner) {
        return Vector3(static_cast<float>(corner.x) * 13.0078f, 0, static_cast<float>(corner.y) * 22.5f);
    };
    std::map<TestHex, TestHex> edges;  // where each ends, by where it begins
    for (const TestHex hex : hexes)
        for (int i = 0; i < 6; ++i)
            if (!hexes.contains({hex.x + neighbours[i].x, hex.y + neighbours[i].y}))
                edges[cornerOf(hex, i)] = cornerOf(hex, i + 1);
    std::vector<std::vector<Vector3>> outlines;
    while (!edges.empty()) {
        std::vector<Vector3>& outline = outlines.emplace_back();
        for (auto edge = edges.begin(); edge != edges.end();) {
            const TestHex end = edge->second;
            outline.push_back(placeOf(end));
            edges.erase(edge);
            edge = edges.find(end);
        }
    }
    return outlines;
}

// uv.y falls from 1 on the outline to 0 at the inner side.
inline MeshData BorderOf(const std::set<TestHex>& hexes, float width) {
    MeshData mesh;
    for (const auto& line : OutlinesOf(hexes)) {
        const auto first = static_cast<std::int32_t>(mesh.vertices.size());
        const auto count = static_cast<std::int32_t>(line.size());
        float along = 0;
        for (std::size_t i = 0; i < line.size(); ++i) {
            const Vector3 &before = line[(i + line.size() - 1) % line.size()], &after = line[(i + 1) % line.size()];
            const Vector3 in = (line[i] - before).Normalized(), out = (after - line[i]).Normalized();
            const Vector3 left(-in.z - out.z, 0, in.x + out.x);
            mesh.vertices.insert(mesh.vertices.end(), {line[i], line[i] + left * (width / (1 + Dot(in, out)))});
            mesh.uvs.insert(mesh.uvs.end(), {{along, 1}, {along, 0}});
            along += (after - line[i]).Length() / 45;
            const auto a = first + 2 * static_cast<std::int32_t>(i), b = first + (a - first + 2) % (2 * count);
            mesh.triangles.insert(mesh.triangles.end(), {a, a + 1, b, b, a + 1, b + 1});
        }
    }
    return mesh;
}

}  // namespace Korrin::Platform

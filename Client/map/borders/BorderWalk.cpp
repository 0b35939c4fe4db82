#include "Client/map/borders/BorderWalk.h"

#include <algorithm>
#include <array>
#include <optional>

#include "Client/map/Map3D.h"

namespace Korrin::Client {

using Rules::HexPos;

namespace {

constexpr std::size_t LongestWalk = 10001;  // in hexes
constexpr std::array<HexPos, 6> Directions{{{1, 1}, {1, -1}, {0, -2}, {-1, -1}, {-1, 1}, {0, 2}}};

constexpr float CornerDistance = 26;  // from the middle of a hex
// The edge to the neighbour in direction k lies between the corners k + 2 and k + 3.
const std::array<Vector3, 6> Corners{{{-1, 0, 0},
                                      {-0.5f, 0, 0.8660254f},
                                      {0.5f, 0, 0.8660254f},
                                      {1, 0, 0},
                                      {0.5f, 0, -0.8660254f},
                                      {-0.5f, 0, -0.8660254f}}};

HexPos Neighbour(HexPos hex, int direction) { return hex + Directions[static_cast<std::size_t>(direction)]; }
Vector3 CornerOf(const Vector3& centre, int corner) {
    return centre + Corners[static_cast<std::size_t>(corner)] * CornerDistance;
}
Vector3 MovedTowards(const Vector3& point, const Vector3& target, float distance) {
    return point + (target - point).Normalized() * distance;
}

// In which direction a walk with the outside on its left would have come here. None for a hex without neighbours.
std::optional<int> ArrivalAt(const Land& land, HexPos hex) {
    int outside = 0;
    while (outside < 6 && land.Contains(Neighbour(hex, outside))) ++outside;
    for (int turn = 1; turn <= 6; ++turn) {
        const int inside = (outside + 6 - turn) % 6;
        if (land.Contains(Neighbour(hex, inside))) return (inside + 3) % 6;
    }
    return {};
}

// The leftmost way on that stays inside; at worst back.
int NextDirection(const Land& land, const BorderStep& at) {
    for (int turn = 4; turn < 9; ++turn)
        if (land.Contains(Neighbour(at.hex, (at.direction + turn) % 6))) return (at.direction + turn) % 6;
    return (at.direction + 3) % 6;
}

}  // namespace

void Land::Clear() {
    m_inOrder.clear();
    m_sorted.clear();
}

void Land::Add(std::span<const HexPos> hexes) {
    m_inOrder.insert(m_inOrder.end(), hexes.begin(), hexes.end());
    const auto added = m_sorted.insert(m_sorted.end(), hexes.begin(), hexes.end());
    std::sort(added, m_sorted.end());
    std::inplace_merge(m_sorted.begin(), added, m_sorted.end());
}

bool Land::Contains(HexPos hex) const { return std::ranges::binary_search(m_sorted, hex); }

std::vector<BorderStep> WalkBorder(const Land& land, HexPos start) {
    if (!land.Contains(start)) return {};
    const std::optional<int> arrival = ArrivalAt(land, start);
    if (!arrival) return {{start, 0}};

    std::vector<BorderStep> walk{{start, *arrival}};
    for (BorderStep at = walk.front(); walk.size() < LongestWalk; walk.push_back(at)) {
        at.direction = NextDirection(land, at);
        at.hex = Neighbour(at.hex, at.direction);
        // Back at the start there may be another part beyond it.
        if (at.hex == start &&
            std::ranges::count(walk, Neighbour(start, NextDirection(land, at)), &BorderStep::hex) > 0)
            break;
    }
    return walk;
}

std::vector<Vector3> OutlineOf(std::span<const BorderStep> walk, float offset) {
    std::vector<Vector3> line;
    if (walk.size() == 1) {
        const Vector3 centre = Map3D::HexPosToWorldPos(walk.front().hex);
        for (int corner = 0; corner < 6; ++corner)
            line.push_back(MovedTowards(CornerOf(centre, corner), centre, offset));
        return line;
    }
    for (std::size_t i = 0; i < walk.size(); ++i) {
        const Vector3 before = Map3D::HexPosToWorldPos(walk[(i + walk.size() - 1) % walk.size()].hex);
        const Vector3 centre = Map3D::HexPosToWorldPos(walk[i].hex);
        const int last = (walk[(i + 1) % walk.size()].direction + 1) % 6;
        int corner = walk[i].direction;
        // The first corner lies on the edge that both hexes share.
        line.push_back(MovedTowards(CornerOf(centre, corner), Lerp(before, centre, 0.5f), offset));
        while (corner != last) {
            corner = (corner + 1) % 6;
            line.push_back(MovedTowards(CornerOf(centre, corner), centre, offset));
        }
    }
    return line;
}

}  // namespace Korrin::Client

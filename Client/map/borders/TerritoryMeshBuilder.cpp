/*
 * Turns sets of hexes into border strips and filled areas. Init and the Add calls collect the
 * land, and a Build call walks its border into m_linePoints. AddLine, AddGlow or the triangulator
 * then fill m_mesh in world coordinates, and SetMesh hands it to the target and leaves it empty
 * for the next. BuildContestingEffect takes its line offset from the last TerritoryBorder3D that
 * was built, so that one has to come first.
 */
#include "Client/map/borders/TerritoryMeshBuilder.h"

#include <algorithm>
#include <set>
#include <utility>

#include "Client/map/borders/GuildTerritoryBorder3D.h"
#include "Client/map/borders/TerritoryBorder3D.h"
#include "Client/map/borders/TerritoryContestingEffect3D.h"
#include "Engine/Core/config/ConfigMapParts.h"
#include "Platform/scene/world/MeshRenderer.h"

namespace Korrin::Client {

using Rules::HexPos;

namespace {

constexpr float TextureLength = 45;       // along a line: from a hex to the next
constexpr float LongestGlowSegment = 10;  // at its inner side

// Where the land's edge runs from one point to the next: to the outside, of length 1.
Vector3 Outwards(const Vector3& from, const Vector3& to) {
    // Borders run clockwise as seen from above, so the outside is on the left: a way of (1, 0, 0)
    // gives (0, 0, 1).
    const Vector3 way = (to - from).Normalized();
    return {-way.z, 0, way.x};
}

// At each point of a closed line, between its two segments.
std::vector<Vector3> OutwardsAtPoints(const std::vector<Vector3>& line) {
    std::vector<Vector3> all;
    for (std::size_t i = 0; i < line.size(); ++i) {
        const Vector3 &before = line[(i + line.size() - 1) % line.size()], &after = line[(i + 1) % line.size()];
        // The mean isn't brought back to length 1: where the line turns by 60 degrees it is about
        // 0.87 long, so bands are somewhat narrower there.
        all.push_back((Outwards(before, line[i]) + Outwards(line[i], after)) * 0.5f);
    }
    return all;
}

}  // namespace

// How far from the line its two edges lie, outwards, and what they have of the texture.
struct TerritoryMeshBuilder::Band {
    // A line of width 4 has outer 2 and inner -2; what is negative lies on the land's side.
    float outer, inner;
    float outerV, innerV;
};

void TerritoryMeshBuilder::Init() {
    m_land.Clear();
    m_neighbours.clear();
}

void TerritoryMeshBuilder::AddTerritory(const Rules::ConfigMapTerritory& territory) { m_land.Add(territory.pois); }

void TerritoryMeshBuilder::AddNeighbour(const Rules::ConfigMapTerritory& territory) {
    if (!territory.pois.empty()) m_neighbours.push_back(territory.pois.front());
}

// The first hex of a territory lies at its edge.
void TerritoryMeshBuilder::FindTerritoryLine() {
    // An empty list has no front(), so an empty land starts from Bad and ends up without points.
    const HexPos start = m_land.InOrder().empty() ? HexPos::Bad : m_land.InOrder().front();
    m_linePoints = OutlineOf(WalkBorder(m_land, start), m_territoryLineOffset);
}

void TerritoryMeshBuilder::Build(TerritoryBorder3D& territory3D) {
    m_territoryLineOffset = territory3D.LineOffset();
    FindTerritoryLine();
    const float half = territory3D.LineWidth() * 0.5f;
    AddLine({.outer = half, .inner = -half, .outerV = 0, .innerV = 1});
    SetMesh(territory3D, "TerritoryBorder");
}

void TerritoryMeshBuilder::Build(GuildTerritoryBorder3D& guildTerritory3D, const Color& guildColor,
                                 const Color& secondaryColor) {
    const float width = guildTerritory3D.LineWidth(), solid = guildTerritory3D.SolidLineTexCoordY();
    std::set<HexPos> walked;
    for (const HexPos start : BorderStartPoints()) {
        // Drops starts that lead to a border already walked. It also drops the inner border of a
        // ring one hex wide, as the outer walk has passed all its hexes.
        if (walked.contains(start)) continue;
        const std::vector<BorderStep> walk = WalkBorder(m_land, start);
        for (const BorderStep& step : walk) walked.insert(step.hex);
        m_linePoints = OutlineOf(walk, guildTerritory3D.LineOffset());
        // With a width of 20 and a solid part of 0.25, the glow reaches from 0 to -20 with V from
        // 0.75 to 0, and the line from 0 to -5 with V from 1 to 0.75. The line's triangles come
        // later in the mesh, so they are drawn after the glow they cover.
        AddGlow({.outer = 0, .inner = -width, .outerV = 1 - solid, .innerV = 0});
        AddLine({.outer = 0, .inner = -width * solid, .outerV = 1, .innerV = 1 - solid});
    }
    if (auto* const material = SetMesh(guildTerritory3D, "GuildTerritoryBorder").OwnMaterial()) {
        material->SetColor("_ReplaceG", guildColor);
        material->SetColor("_ReplaceB", secondaryColor);
    }
}

// One at the outer side, and one towards each neighbour: some of them may be enclosed.
std::vector<HexPos> TerritoryMeshBuilder::BorderStartPoints() const {
    if (m_land.InOrder().empty()) return {};
    // No hex lies beyond the greatest X, so this one is at the outer border. Starts may repeat;
    // Build skips those already walked.
    std::vector<HexPos> starts{*std::ranges::max_element(m_land.InOrder(), {}, &HexPos::X)};
    for (const HexPos neighbour : m_neighbours) starts.push_back(FirstInside(neighbour));
    return starts;
}

// The first hex of the land on the way there.
HexPos TerritoryMeshBuilder::FirstInside(HexPos from) const {
    // Needs land that isn't empty, which BorderStartPoints makes sure of.
    const HexPos target = m_land.InOrder().front();
    while (from != target) {
        const int up = from.Y >= target.Y ? -1 : 1;
        // Diagonal steps change X and Y by 1 until the column fits, then straight ones change Y by
        // 2. From (20, 0) towards (0, -2) it passes (19, -1) and (18, -2), then zigzags along. The
        // target is land itself, so the walk ends there at the latest.
        if (from.X == target.X)
            from = from + HexPos(0, 2 * up);
        else
            from = from + HexPos(from.X < target.X ? 1 : -1, up);
        if (m_land.Contains(from)) return from;
    }
    return HexPos::Bad;  // it lies in the land itself
}

// A piece for each segment, so that the texture runs on along the line.
void TerritoryMeshBuilder::AddLine(const Band& band) {
    const std::vector<Vector3> outwards = OutwardsAtPoints(m_linePoints);
    float u = 0;
    for (std::size_t i = 0; i < m_linePoints.size(); ++i) {
        const std::size_t next = (i + 1) % m_linePoints.size();
        // Indices count from here, since a guild's mesh can hold several strips.
        const auto first = static_cast<std::int32_t>(m_mesh.vertices.size());
        // Each piece has four vertices of its own. The last one ends at point 0 again, but there u
        // is the whole length / 45 and not 0, which a shared vertex couldn't hold as well.
        for (const std::size_t point : {i, next}) {
            if (point == next) u += (m_linePoints[next] - m_linePoints[i]).Length() / TextureLength;
            m_mesh.vertices.push_back(m_linePoints[point] + outwards[point] * band.outer);
            m_mesh.vertices.push_back(m_linePoints[point] + outwards[point] * band.inner);
            m_mesh.uvs.insert(m_mesh.uvs.end(), {{u, band.outerV}, {u, band.innerV}});
        }
        m_mesh.triangles.insert(m_mesh.triangles.end(), {first, first + 2, first + 1, first + 1, first + 2, first + 3});
    }
}

// One strip whose inner edge is smoothed. Pairs of vertices: on the line, and inside.
void TerritoryMeshBuilder::AddGlow(const Band& band) {
    const std::vector<Vector3> outwards = OutwardsAtPoints(m_linePoints);
    std::vector<Vector3> outer, inner;
    for (std::size_t i = 0; i < m_linePoints.size(); ++i) {
        const std::size_t next = (i + 1) % m_linePoints.size();
        const Vector3 here = m_linePoints[i] + outwards[i] * band.inner;
        const Vector3 there = m_linePoints[next] + outwards[next] * band.inner;
        outer.push_back(m_linePoints[i]);
        inner.push_back(here);
        // A long inner segment gets a point halfway, which gives the smoothing more to round. The
        // outer list gets one too, since both must stay in pairs.
        if ((there - here).Length() <= LongestGlowSegment) continue;
        outer.push_back(Lerp(m_linePoints[i], m_linePoints[next], 0.5f));
        inner.push_back(Lerp(here, there, 0.5f));
    }
    const auto first = static_cast<std::int32_t>(m_mesh.vertices.size());
    const std::size_t count = inner.size();
    for (std::size_t i = 0; i < count; ++i) {
        // Weighs the unsmoothed neighbours 1, 2, 1: with 0, 4 and 4, the middle one moves to 3.
        // The outer points stay exactly on the line.
        const Vector3 smoothed = (inner[(i + count - 1) % count] + inner[i] * 2 + inner[(i + 1) % count]) / 4;
        m_mesh.vertices.insert(m_mesh.vertices.end(), {outer[i], smoothed});
        m_mesh.uvs.insert(m_mesh.uvs.end(), {{0, band.outerV}, {0, band.innerV}});
        const auto here = first + 2 * static_cast<std::int32_t>(i);
        const auto next = first + 2 * static_cast<std::int32_t>((i + 1) % count);
        m_mesh.triangles.insert(m_mesh.triangles.end(), {here, next, here + 1, here + 1, next, next + 1});
    }
}

void TerritoryMeshBuilder::BuildContestingEffect(TerritoryContestingEffect3D& contestingEffect3D) {
    FindTerritoryLine();
    // One vertex for each point in the same order, so the triangulator's indices fit without
    // change.
    m_mesh.vertices = m_linePoints;
    m_mesh.triangles = m_triangulator.Triangulate(m_linePoints);
    const auto turn = Platform::Rotation::About({0, 1, 0}, contestingEffect3D.UVAngle());
    for (const Vector3& point : m_linePoints) {
        const Vector3 turned = turn * (point - contestingEffect3D.Owner().Position());
        // At a scale of 0.05, 20 units on the ground make 1 in the texture.
        m_mesh.uvs.push_back(Vector2(turned.x, turned.z) * contestingEffect3D.WorldToUVScale());
    }
    SetMesh(contestingEffect3D, "ContestingEffect");
}

Platform::MeshRenderer& TerritoryMeshBuilder::SetMesh(const Component& target, std::string name) {
    // Only the position is taken off, so this counts on a target that is neither turned nor
    // scaled.
    for (Vector3& vertex : m_mesh.vertices) vertex -= target.Owner().Position();
    const Ref<Platform::MeshRenderer> renderer = target.Owner().Find<Platform::MeshRenderer>();
    renderer->SetMesh(std::make_shared<Platform::Mesh>(std::move(name), std::exchange(m_mesh, {})));
    return *renderer;
}

}  // namespace Korrin::Client

/*
 * Checks the builder and the contesting effect by counts and distances, not by exact vertices.
 * Target makes an object with a renderer and the component under test, the fixture's builder fills
 * it, and MeshOf reads back what reached the renderer. The expected counts follow from the points
 * of the outline: a line has four vertices and two triangles for each, and a filled area has two
 * triangles fewer than points.
 */
#include "Client/map/borders/TerritoryMeshBuilder.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Client/map/Map3D.h"
#include "Client/map/borders/GuildTerritoryBorder3D.h"
#include "Client/map/borders/TerritoryBorder3D.h"
#include "Client/map/borders/TerritoryContestingEffect3D.h"
#include "Client/map/borders/TestLand.h"
#include "Engine/Core/config/ConfigMapParts.h"
#include "Platform/scene/TestStage.h"
#include "Platform/scene/world/MeshRenderer.h"

namespace Korrin::Client {
namespace {

using Platform::MeshData;
using Rules::HexPos;

class TerritoryMeshBuilderTest : public testing::Test {
protected:
    template <class T>
    T& Target(const Vector3& place = {}) {
        Object* const object = Object::Create("Target");
        object->SetPosition(place);
        // The renderer and its material come before T, so that T finds both whenever it looks for
        // them.
        object->Add<Platform::MeshRenderer>()->SetMaterial(std::make_shared<Platform::Material>());
        return *object->Add<T>();
    }
    const MeshData& MeshOf(const Component& target) {
        return target.Owner().Find<Platform::MeshRenderer>()->Mesh()->Data();
    }
    void Hold(const std::vector<HexPos>& hexes) { m_builder.AddTerritory({.id = 1, .pois = hexes}); }

    Platform::TestStage m_stage;
    TerritoryMeshBuilder m_builder;
};

// How far it is to the middle of the nearest hex of the land.
float ToLand(const Vector3& place, const std::vector<HexPos>& land) {
    // Higher than the bounds in these tests, so a vertex without any land near it would fail them.
    float least = 1e9f;
    for (const HexPos hex : land) least = std::min(least, (Map3D::HexPosToWorldPos(hex) - place).Length());
    return least;
}

TEST_F(TerritoryMeshBuilderTest, LaysATerritorysLineInsideItsEdge) {
    const std::vector<HexPos> flower = Around({6, 4}, 1);
    // Away from the origin, to show that the vertices arrive relative to the target. The check
    // below adds the place again.
    auto& border = Target<TerritoryBorder3D>({100, 0, 50});
    Hold(flower);
    m_builder.Build(border);
    const MeshData& mesh = MeshOf(border);
    // The seven hexes have 18 outline points, so 18 * 4 vertices and 18 * 2 triangles.
    EXPECT_EQ(mesh.vertices.size(), 72u);
    EXPECT_EQ(mesh.triangles.size(), 36u * 3);
    for (const Vector3& vertex : mesh.vertices) EXPECT_LT(ToLand(vertex + Vector3(100, 0, 50), flower), 24);
    const std::vector<Vector3> line = OutlineOf(WalkBorder(LandOf(flower), flower.front()), border.LineOffset());
    float around = 0;
    for (std::size_t i = 0; i < line.size(); ++i) around += (line[(i + 1) % line.size()] - line[i]).Length();
    // The last vertex closes the line, so its u holds the whole way round.
    EXPECT_NEAR(mesh.uvs.back().x, around / 45, 0.01f);  // the texture goes on along the line
}

TEST_F(TerritoryMeshBuilderTest, LaysAGuildsBorderOnEachSideOfItsLand) {
    const std::vector<HexPos> hole{{0, 0}}, outside{{20, 0}};
    const auto ring = [&](int width) {
        std::vector<HexPos> hexes = Around({0, 0}, width);
        std::erase(hexes, hole.front());
        return hexes;
    };
    const struct {
        const char* what;
        std::vector<HexPos> land;
        // Land of radius r without a hole has 6 * (2r + 1): 30 for 2, and 18 for 1. A hole of one
        // hex adds 6, if it gets a line.
        std::size_t points;  // of all outlines
    } lands[] = {{"nothing", {}, 0},
                 {"without a hole", Around({0, 0}, 2), 30},
                 {"around a hole", ring(2), 30 + 6},
                 {"too narrow for a line on both sides", ring(1), 18}};
    // The ring of radius 1 keeps only its outer 18: that walk passes all six hexes, so the start
    // towards the hole is skipped.
    for (const auto& [what, land, points] : lands) {
        // The builder goes from case to case, so Init has to drop the land and neighbours of the
        // one before.
        m_builder.Init();
        Hold(land);
        m_builder.AddNeighbour({.id = 2, .pois = outside});
        if (!std::ranges::count(land, hole.front())) m_builder.AddNeighbour({.id = 3, .pois = hole});
        // A neighbour without hexes has no place to start from and must be ignored.
        m_builder.AddNeighbour({.id = 4});
        auto& border = Target<GuildTerritoryBorder3D>();
        m_builder.Build(border, {1, 0, 0, 1}, {0.4f, 0, 0, 1});
        const MeshData& mesh = MeshOf(border);
        // Only the outer side of the solid line has V 1, with two vertices for each point of the
        // outline. The glow begins lower, at 1 - solid.
        const auto line = std::ranges::count(mesh.uvs, 1.0f, &Vector2::y);
        EXPECT_EQ(static_cast<std::size_t>(line), 2 * points) << what;
        for (const Vector3& vertex : mesh.vertices) EXPECT_LT(ToLand(vertex, land), 26.2f) << what;
        EXPECT_EQ(border.Owner().Find<Platform::MeshRenderer>()->Material()->GetColor("_ReplaceG"), Color(1, 0, 0, 1));
    }
}

TEST_F(TerritoryMeshBuilderTest, FillsAContestedTerritoryWithinItsLine) {
    Hold(Around({6, 4}, 1));
    m_builder.Build(Target<TerritoryBorder3D>());
    auto& effect = Target<TerritoryContestingEffect3D>();
    m_builder.BuildContestingEffect(effect);
    EXPECT_EQ(MeshOf(effect).vertices.size(), 18u);
    EXPECT_EQ(MeshOf(effect).triangles.size(), 16u * 3);

    m_builder.Init();  // a territory without hexes
    // The line has no points now, and an empty mesh must replace the one the renderer still has
    // from above.
    m_builder.BuildContestingEffect(effect);
    EXPECT_THAT(MeshOf(effect).vertices, testing::IsEmpty());
}

TEST_F(TerritoryMeshBuilderTest, PulsesInTheColourOfWhoContests) {
    auto& effect = Target<TerritoryContestingEffect3D>();
    const auto seen = [&] { return effect.Owner().Find<Platform::MeshRenderer>()->Material()->GetColor("_Color"); };
    effect.SetColor(Color(1, 0, 0, 0.5f));
    float least = 1, most = 0;
    for (int frame = 0; frame < 90; ++frame) {
        m_stage.Step();
        least = std::min(least, seen().a);
        most = std::max(most, seen().a);
        EXPECT_EQ(seen().g, 0);
    }
    EXPECT_NEAR(least, 0, 0.01f);
    // The peak is the colour's own alpha of 0.5, with m_maxAlpha and the distance fade both at 1.
    EXPECT_NEAR(most, 0.5f, 0.01f);
    // An empty optional selects m_neutralColor, whose green is 1 where the colour before had 0.
    effect.SetColor({});
    m_stage.Step();
    EXPECT_EQ(seen().g, 1);
    EXPECT_THAT(m_stage.TakeErrors(), testing::IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client

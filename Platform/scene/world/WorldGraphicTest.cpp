/*
 * Tries out meshes, renderers, levels of detail and planted trees on a test stage. Apart from the
 * first test, which builds its mesh by hand, resources are written to the stage as JSON text and
 * then loaded or created by name. The checks look both at the resulting objects and at the logged
 * errors; taking the errors empties the list, so a later check sees only what came after.
 */
#include <limits>

#include "Platform/scene/TestStage.h"
#include "Platform/scene/world/LodGroup.h"
#include "Platform/scene/world/MeshRenderer.h"
#include "Platform/scene/world/SpriteRenderer.h"

namespace Korrin::Platform {

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

class WorldGraphicTest : public testing::Test {
protected:
    // Made anew for each test along with the fixture, so tests can use the same resource names.
    TestStage m_stage;
};

TEST_F(WorldGraphicTest, AMeshLeavesOutWhatIsNoTriangle) {
    constexpr float none = std::numeric_limits<float>::quiet_NaN();
    // Only 0-1-2 is sound: vertex 3 is not a number, 9 is past the end, -1 is below the start, and
    // the last two indices make no triple.
    const Mesh mesh("Border", {.vertices = {{0, 0, 0}, {4, 0, 0}, {0, 0, 2}, {none, 0, 0}},
                               .uvs = {{0, 0}},  // not one for each
                               .triangles = {0, 1, 2, 0, 1, 3, 0, 1, 9, 0, -1, 2, 0, 1}});
    EXPECT_THAT(mesh.Data().triangles, ElementsAre(0, 1, 2));
    EXPECT_THAT(mesh.Data().uvs, IsEmpty());
    EXPECT_EQ(mesh.Extent(), (Bounds{{0, 0, 0}, {4, 0, 2}}));
    // All these faults together give one message, which names the mesh.
    EXPECT_THAT(m_stage.TakeErrors(), ElementsAre(HasSubstr("Border")));
}

TEST_F(WorldGraphicTest, ChangesItsOwnMaterialOnly) {
    m_stage.Write("Line", R"({ "look": "March", "_AttackColor": "#FF0000" })");
    m_stage.Write("Thing",
                  R"({ "name": "Thing", "with": [{ "is": "MeshRenderer", "mesh": "Quad", "material": "Line" }] })");
    MeshRenderer& first = *m_stage.Create("Thing")->Find<MeshRenderer>();
    MeshRenderer& second = *m_stage.Create("Thing")->Find<MeshRenderer>();
    // The same pointer, not merely equal values: until one of them asks for its own, both hold one
    // material.
    EXPECT_EQ(first.Material(), second.Material());
    first.OwnMaterial()->SetColor("_AttackColor", {0, 1, 0, 1});
    first.OwnMaterial()->SetFloat("_ScaleX", 40);
    EXPECT_EQ(first.Material()->GetColor("_AttackColor"), (Color{0, 1, 0, 1}));
    EXPECT_EQ(first.Material()->Scale().x, 40);
    EXPECT_EQ(second.Material()->GetColor("_AttackColor"), (Color{1, 0, 0, 1}));
    // The quad has four vertices, so it takes four colours; any other count but zero would be
    // refused.
    first.SetVertexColors(std::vector<Color>(4, {0, 0, 1, 1}));
    EXPECT_EQ(first.Mesh()->Data().colors[0], (Color{0, 0, 1, 1}));
    EXPECT_EQ(second.Mesh()->Data().colors[0], Color());
    EXPECT_THAT(m_stage.TakeErrors(), IsEmpty());
}

TEST_F(WorldGraphicTest, TellsOnceOfWhatIsMissing) {
    m_stage.Write(
        "Thing",
        R"({ "name": "Thing", "with": [{ "is": "MeshRenderer", "mesh": "No/Mesh", "material": "No/Material" }] })");
    for (int i = 0; i < 3; ++i) {
        MeshRenderer& thing = *m_stage.Create("Thing")->Find<MeshRenderer>();
        // Without a material there is nothing to copy, so the answer is null and not a fresh one.
        EXPECT_EQ(thing.OwnMaterial(), nullptr);
        EXPECT_TRUE(thing.WorldBounds().IsEmpty());
    }
    EXPECT_THAT(m_stage.TakeErrors(), SizeIs(4));  // both files, and who names them
    Material material;
    // Setting an unknown name three times is logged once. The infinite value is logged too, and
    // leaves the scale at 1.
    for (int i = 0; i < 3; ++i) material.SetFloat("_ScalX", 1);
    material.SetFloat("_ScaleX", std::numeric_limits<float>::infinity());
    EXPECT_THAT(m_stage.TakeErrors(), ElementsAre(HasSubstr("_ScalX"), HasSubstr("_ScaleX")));
    EXPECT_EQ(material.Scale().x, 1);
}

TEST_F(WorldGraphicTest, TakesNothingOfAnotherKind) {
    m_stage.Write("Object", R"({ "name": "Object" })");
    m_stage.Write("Material", R"({ "look": "Solid" })");
    m_stage.Write("Model", R"({ "parts": [{ "shape": "Box" }] })");
    EXPECT_TRUE(Resources::LoadTemplate("Object") && Resources::LoadMaterial("Material") &&
                Resources::LoadMesh("Model"));
    EXPECT_THAT(m_stage.TakeErrors(), testing::IsEmpty());
    // Each file here has just loaded well as its own kind, so what fails is the kind asked for and
    // not the file.
    EXPECT_FALSE(Resources::LoadTemplate("Material"));
    EXPECT_FALSE(Resources::LoadMaterial("Model"));
    EXPECT_FALSE(Resources::LoadMesh("Object"));
    EXPECT_THAT(m_stage.TakeErrors(), ElementsAre(HasSubstr("Material"), HasSubstr("Model"), HasSubstr("Object")));
}

TEST_F(WorldGraphicTest, ShowsTheLevelThatIsForced) {
    m_stage.Write(
        "Tree",
        R"({ "name": "Tree", "with": [{ "is": "MeshRenderer" }, { "is": "LodGroup", "levels": ["Ball", "Box"] }] })");
    Object& tree = *m_stage.Create("Tree");
    const auto shown = [&] { return tree.Find<MeshRenderer>()->Mesh(); };
    // The first level is shown without being asked for, and the renderer itself names no mesh: the
    // group gives it one.
    EXPECT_EQ(shown()->Name(), "Ball");
    tree.Find<LodGroup>()->ForceLevel(1);
    EXPECT_EQ(shown()->Name(), "Box");
    // There are two levels, 0 and 1, so 2 lies past the last and leaves the renderer without a
    // mesh.
    tree.Find<LodGroup>()->ForceLevel(2);  // too far away to be seen
    EXPECT_EQ(shown(), nullptr);
}

TEST_F(WorldGraphicTest, AWoodIsPlantedFromAList) {
    m_stage.Write("Oak", R"({ "name": "Oak" })");
    m_stage.Write("Pine", R"({ "name": "Pine" })");
    m_stage.Write("Wood", R"({ "name": "Wood", "at": { "pos": [100, 0, 0] },
        "with": [{ "is": "TerrainTrees", "prototypes": ["Oak", "Pine"], "trees": [[1, 5, 7, 2], [9, 0, 0, 1], [0, 1, 2, 1]] }] })");
    const auto& trees = m_stage.Create("Wood")->Children();
    // Three entries but two trees: the middle one asks for prototype 9, which does not exist. That
    // is the one error expected below, and it carries the path of the wood.
    ASSERT_THAT(trees, SizeIs(2));
    EXPECT_EQ(trees[0]->Name(), "Pine");
    // The first entry is prototype 1 at east 5 and north 7, and the wood itself stands at x 100.
    EXPECT_EQ(trees[0]->Position(), Vector3(105, 0, 7));
    EXPECT_THAT(m_stage.TakeErrors(), ElementsAre(HasSubstr("/Wood")));
}

TEST_F(WorldGraphicTest, KnowsWhereItStands) {
    m_stage.Write("sprites", R"({ "figure": { "size": [100, 200] } })");
    m_stage.Write("Figure", R"({ "name": "Figure", "at": { "pos": [10, 0, 5], "scale": [5, 5, 5] },
        "with": [{ "is": "SpriteRenderer", "sprite": "figure", "pivot": [0.5, 0] }] })");
    // The sprite is 1 by 2 in the object's units, from -0.5 to 0.5 across and from 0 up. Scaled by
    // 5 that is -2.5 to 2.5 and 0 to 10, and the move to (10, 0, 5) gives these corners, flat in
    // z.
    EXPECT_EQ(m_stage.Create("Figure")->Find<SpriteRenderer>()->WorldBounds(), (Bounds{{7.5f, 0, 5}, {12.5f, 10, 5}}));
}

}  // namespace
}  // namespace Korrin::Platform

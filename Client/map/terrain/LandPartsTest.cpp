// The small components that the land's templates may carry.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Client/map/Components.h"
#include "Platform/scene/TestStage.h"
#include "Platform/scene/world/MeshRenderer.h"

namespace Korrin::Client {
namespace {

TEST(LandPartsTest, HideTurnAndColour) {
    AddMapComponents();
    Platform::TestStage stage;
    stage.Write("Tree", R"({ "name": "Tree", "with": [{ "is": "MeshRenderer", "mesh": "Quad" },
        { "is": "instanceStream", "_colors": ["#FF0000", "#FF0000", "#FF0000", "#FF0000"] }] })");
    stage.Write("Land", R"({ "name": "Land", "children": [
        { "name": "Helper", "with": [{ "is": "DeleteInRuntime" }] },
        { "name": "Vane", "at": { "rot": [0, 90, 0] } },
        { "name": "Sprite", "with": [{ "is": "FaceSpriteToTarget", "target": "#Vane" }] },
        { "name": "Wood", "with": [{ "is": "TerrainTrees", "prototypes": ["Tree"], "trees": [[0, 5, 5, 1]] },
                                   { "is": "terrainStream" }] } ] })");
    const Platform::Object& land = *stage.Create("Land");
    stage.Step();
    EXPECT_EQ(land.Child("Helper"), nullptr);
    EXPECT_NEAR(land.Child("Sprite")->WorldRotation().Euler().y, 90, 0.01f);
    const Platform::Color red{1, 0, 0, 1};
    const auto& tree = land.FindBelow<Platform::MeshRenderer>()->Mesh();
    EXPECT_THAT(tree->Data().colors, testing::Each(red));
    EXPECT_EQ(Platform::Resources::LoadMesh("Quad")->Data().colors, tree->Data().colors);  // for all trees
    EXPECT_THAT(stage.TakeErrors(), testing::IsEmpty());
}

}  // namespace
}  // namespace Korrin::Client

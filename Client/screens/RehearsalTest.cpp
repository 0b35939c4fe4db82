/*
 * Checks that the first step puts specks in the middle of the camera's view, and that the second
 * leaves neither them nor the component.
 */
#include "Client/screens/Rehearsal.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Client/screens/Components.h"
#include "Platform/draw/TestScreen.h"
#include "Platform/scene/world/Camera.h"
#include "Platform/scene/world/MeshRenderer.h"

namespace Korrin::Client {
namespace {

using Platform::Camera;

TEST(RehearsalTest, ShowsAllOnceWhereTheCameraSeesIt) {
    AddScreenComponents();
    Platform::TestScreen screen(false);
    Object& view = *screen.Create(R"({ "name": "View", "with": [
        { "is": "Camera" }, { "is": "Rehearsal", "m_materials": ["Materials"], "m_templates": ["Map/POIs"] }] })");
    // Away from the origin, so that specks placed without regard to the camera would be noticed.
    view.SetPosition({0, 500, 0});
    screen.Step();
    const auto specks = view.FindAllBelow<Platform::MeshRenderer>();
    // At least as many, as templates can bring renderers of their own.
    EXPECT_GE(specks.size(), Platform::Resources::List("Materials").size());
    for (const auto* speck : specks) {
        const Vector3 seen = view.Find<Camera>()->WorldToViewport(speck->Owner().Position());
        // In the viewport 0.5 is the middle of the width.
        EXPECT_NEAR(seen.x, 0.5f, 0.01f);
        EXPECT_GT(seen.z, view.Find<Camera>()->Near());
    }
    screen.Step();
    EXPECT_TRUE(view.Children().empty());
    EXPECT_EQ(view.Find<Rehearsal>(), nullptr);
}

}  // namespace
}  // namespace Korrin::Client

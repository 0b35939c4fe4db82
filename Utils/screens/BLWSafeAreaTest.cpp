#include "Utils/screens/BLWSafeArea.h"

#include "Platform/scene/canvas/Canvas.h"
#include "Platform/scene/canvas/CanvasScaler.h"
#include "Platform/scene/canvas/Mask.h"
#include "Platform/scene/world/Camera.h"
#include "Utils/KitTest.h"
#include "Utils/screens/BLWSafeAreaMasker.h"

namespace Brellow::Utils {

namespace {

using Korrin::Platform::Canvas;

class BLWSafeAreaTest : public KitTest {};

TEST_F(BLWSafeAreaTest, KeepsPanelsInsideAndBackgroundsOutside) {
    const auto scene = Write(R"("with": [{ "is": "Canvas" }, { "is": "CanvasScaler", "reference": [640, 360] },
            { "is": "BLWSafeArea", "m_panels": ["#Safe"] }], "children": [
        { "name": "Safe", "rect": { "anchors": [0, 0, 1, 1] }, "children": [
            { "name": "Back", "rect": { "anchors": [0, 0, 1, 1] }, "with": [{ "is": "BLWUnsafeArea" }] },
            { "name": "Masked", "with": [{ "is": "Mask" }, { "is": "BLWSafeAreaMasker", "m_mask": "#Safe/Masked" }] }] }])");
    Object* const ui = Object::Create(scene);
    const Object& safe = *ui->Child("Safe");
    const auto& mask = *safe.Child("Masked")->Find<Korrin::Platform::Mask>();
    stage.Step(2);
    EXPECT_EQ(safe.Rect()->ScreenBounds(), (Rect{0, 0, 1280, 720}));
    EXPECT_FALSE(mask.IsEnabled());

    int changes = 0;
    const auto subscription = BLWSafeArea::OnSafeAreaChanged().Subscribe([&] { ++changes; });
    stage.stage.SetSafeArea(Rect{80, 20, 1100.4f, 700});  // a notch on the left, and a bar to swipe
    stage.Step(3);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(BLWSafeArea::ScreenWidth(), 1101);
    EXPECT_NEAR(safe.Rect()->ScreenBounds().x, 80, 0.01f);
    EXPECT_NEAR(safe.Rect()->ScreenBounds().height, 700, 0.01f);
    const Rect back = safe.Child("Back")->Rect()->ScreenBounds();
    EXPECT_NEAR(back.x, 0, 0.01f);
    EXPECT_NEAR(back.Max().x, 1280, 0.01f);
    EXPECT_TRUE(mask.IsEnabled());
    EXPECT_EQ(BLWSafeArea::ScreenPosToSafePos({100, 100, 0}), Vector3(20, 80, 0));

    ui->Destroy();
    stage.Step();
    const Object* const next = Object::Create(scene);  // of the next scene, on the same device
    stage.Step();
    EXPECT_NEAR(next->Child("Safe")->Rect()->ScreenBounds().x, 80, 0.01f);
}

TEST_F(BLWSafeAreaTest, ShrinksTheCanvasOnLowScreens) {
    Object::Create("Camera")->Add<Korrin::Platform::Camera>();
    const auto scaled = Write(R"("with": [{ "is": "Canvas" }, { "is": "CanvasScaler" }, { "is": "BLWUIScaler" }])");
    stage.renderer.SetScreenSize({1600, 900});
    EXPECT_FLOAT_EQ(Object::Create(scaled)->Find<Canvas>()->ScaleFactor(), 0.8f);
    stage.renderer.SetScreenSize({2700, 1500});
    EXPECT_FLOAT_EQ(Object::Create(scaled)->Find<Canvas>()->ScaleFactor(), 1);
}

TEST_F(BLWSafeAreaTest, GivesBackTheSizeThatAScalerTakes) {
    const auto create = [&](const std::string& factor) -> Object& {
        const Object* const canvas = Object::Create(Write(
            R"("with": [{ "is": "Canvas" }, { "is": "BLWUIScaler", "m_scaleFactor": )" + factor + R"( }], "children": [
                { "name": "Icon", "at": { "scale": [2, 2, 1] }, "with": [{ "is": "BLWUIReverseScaler", "m_scaleFactor": 3 }] }])"));
        return *canvas->Child("Icon");
    };
    EXPECT_EQ(create("1").LocalScale(), Vector3(2, 2, 1));
    Object& icon = create("0.5");
    EXPECT_EQ(icon.LocalScale(), Vector3(12, 12, 6));
    icon.SetActive(false);
    EXPECT_EQ(icon.LocalScale(), Vector3(2, 2, 1));
}

}  // namespace
}  // namespace Brellow::Utils

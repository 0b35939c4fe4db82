// For tests and benchmarks that look at pictures: a stage that is drawn, with the game's own Assets/.
//
//     TestScreen screen;
//     ...
//     const Picture picture = screen.Show("Popup");   // a frame later; kept as build/pictures/Popup.png
//     EXPECT_TRUE(IsNear(picture.Average({640, 360}, 5), "accent"));
//
// With KORRIN_SCREEN=960x720 in the environment one sees how it looks on a screen of another shape.
#pragma once
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <string_view>

#include "Platform/draw/Screen.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Registry.h"
#include "Platform/scene/TestFrames.h"
#include "Platform/scene/templates/Resources.h"
#include "Platform/scene/templates/Template.h"
#include "Platform/scene/templates/TemplateFile.h"
#include "Platform/scene/values/Random.h"

namespace Korrin::Platform {

class TestScreen : public TestFrames {
public:
    // Draws only when a picture is taken.
    struct Seldom final : Renderer {
        explicit Seldom(Screen& screen) : m_screen(screen) {}
        Vector2 MeasureText(std::string_view text, const TextStyle& style, float width) override {
            return m_screen.MeasureText(text, style, width);
        }
        Vector2 ScreenSize() const override { return m_screen.ScreenSize(); }
        void Draw(Stage&) override {}
        void DrawOverlay(std::span<const OverlayLabel>) override {}
        void Present() override {}
        Screen& m_screen;
    };
    explicit TestScreen(bool drawn = true)
        : TestFrames(stage),
          screen(TheScreen()),
          seldom(screen),
          stage({.renderer = drawn ? static_cast<Renderer*>(&screen) : &seldom}) {
        Registry::AddSceneComponents();
        Random::Seed(1);
    }

    // A template by its text.
    static std::shared_ptr<const Template> Read(std::string_view json) {
        TemplateValue tree = ParseTemplate(json);
        const auto load = [](std::string_view path) {
            const auto found = Resources::LoadTemplate(path);
            return found ? std::shared_ptr<const TemplateValue>(found, &found->Root()) : nullptr;
        };
        TemplateFile("test", load).Finish(tree);
        return std::make_shared<Template>("test", std::move(tree));
    }
    Object* Create(std::string_view json, Object* parent = nullptr) { return Object::Create(Read(json), parent); }

    Picture Show(const std::string& name) {
        Step();
        return Keep(stage, name);
    }
    // What the last frame of a stage showed, kept likewise.
    static Picture Keep(Stage& stage, const std::string& name) {
        const Picture picture = TheScreen().TakePicture(stage);
        std::filesystem::create_directories("build/pictures");
        picture.SavePng("build/pictures/" + name + ".png");
        return picture;
    }

    // One for the whole program, and never closed: closing the context of a driver reports leaks inside it.
    static Screen& TheScreen() {
        Resources::SetFolder("Assets");
        static Screen& screen = *new Screen(Settings());
        return screen;
    }
    static ScreenSettings Settings() {
        ScreenSettings settings;
        const char* const wanted = std::getenv("KORRIN_SCREEN");
        if (wanted) std::sscanf(wanted, "%fx%f", &settings.size.x, &settings.size.y);
        return settings;
    }

    Screen& screen;
    Seldom seldom;
    Stage stage;
};

// Software and cards draw a little differently.
inline bool IsNear(const Color& seen, const Color& expected, float tolerance = 0.06f) {
    return std::abs(seen.r - expected.r) < tolerance && std::abs(seen.g - expected.g) < tolerance &&
           std::abs(seen.b - expected.b) < tolerance;
}
inline bool IsNear(const Color& seen, std::string_view name, float tolerance = 0.06f) {
    return IsNear(seen, Resources::FindColor(name).value_or(Color()), tolerance);
}

}  // namespace Korrin::Platform

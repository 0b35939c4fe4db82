// The real renderer: draws a stage in a window, or without one where there is no display.
//
//     Screen screen;
//     Stage stage({.renderer = &screen});
//     stage.Scenes().Load("Boot");
//     screen.Play(stage);
//
// Each running camera draws the world, and then the canvases come over it. As long as Stage::PictureRevision() stays
// the same and nothing moves by itself, the last picture stays and costs nothing.
//
// A program has one, on its main thread.
#pragma once
#include <memory>
#include <string>

#include "Platform/draw/LayerClock.h"
#include "Platform/draw/Picture.h"
#include "Platform/scene/Renderer.h"

namespace Korrin::Platform {

struct DeviceFacts;

struct ScreenSettings {
    std::string title = "Korrin";
    Vector2 size{1280, 720};  // of the window at first
};

class Screen final : public Renderer {
public:
    // Reads Assets/look.json. Raises IoError when this machine can't draw.
    explicit Screen(const ScreenSettings& settings = {});
    ~Screen() override;
    static bool HasDisplay();  // false: nobody will see a window

    // Hands fingers, keys and pauses to the stage and steps its frames, until the program ends.
    void Play(Stage& stage);

    // Adds what draws, and where.
    void Describe(DeviceFacts& facts) const;

    // What the last frame showed, drawn once more. Between frames.
    Picture TakePicture(Stage& stage);
    // How many pictures were drawn so far: frames in which nothing changes need none.
    int PictureCount() const;
    void Finish();  // waits until the last one is done: the graphics card goes on by itself
    // How long each layer of a picture takes, of the last one that was drawn while this was on.
    LayerClock& Layers();

    Vector2 MeasureText(std::string_view text, const TextStyle& style, float width) override;
    Vector2 ScreenSize() const override;
    void Draw(Stage& stage) override;
    void DrawOverlay(std::span<const OverlayLabel> labels) override;
    void Present() override;

private:
    void Paint(Stage& stage);

    struct Parts;
    std::unique_ptr<Parts> m_parts;
};

}  // namespace Korrin::Platform

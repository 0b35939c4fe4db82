// Stands in where nothing is drawn: texts have sizes that are about right, and always the same.
#pragma once
#include "Platform/scene/Renderer.h"

namespace Korrin::Platform {

class PlainRenderer final : public Renderer {
public:
    explicit PlainRenderer(Vector2 screenSize) : m_screenSize(screenSize) {}

    // Each character is half as wide as the font is high, each line 1.25 times as high.
    Vector2 MeasureText(std::string_view text, const TextStyle& style, float width) override;
    Vector2 ScreenSize() const override { return m_screenSize; }
    void SetScreenSize(Vector2 size) { m_screenSize = size; }
    // For a picture, whose texts are as wide as their letters. None: as above.
    void MeasureBy(Renderer* other) { m_measuring = other; }
    void Draw(Stage&) override {}
    void DrawOverlay(std::span<const OverlayLabel>) override {}
    void Present() override {}

private:
    Vector2 m_screenSize;
    Renderer* m_measuring = nullptr;
};

}  // namespace Korrin::Platform

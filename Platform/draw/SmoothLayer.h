// A clear sheet over the screen, on which things are drawn with four samples a pixel, so that their edges are smooth.
//
// Four samples cost as much as four pixels: what covers the whole screen is drawn on the screen itself.
#pragma once
#include <memory>
#include <span>

#include "Platform/scene/values/Rect.h"

namespace Korrin::Platform {

class ShaderProgram;

class SmoothLayer {
public:
    SmoothLayer();
    ~SmoothLayer();
    SmoothLayer(const SmoothLayer&) = delete;

    void Begin(Vector2 screen);  // what is drawn from now on goes here, multiplied by its alpha
    // Puts these areas of it over the screen, given in parts of it. What is drawn then goes to the screen again.
    void PutOver(std::span<const Rect> areas);

private:
    void Delete();

    std::unique_ptr<ShaderProgram> m_program;
    unsigned m_array = 0, m_areas = 0;
    Vector2 m_size;
    unsigned m_target = 0, m_colors = 0, m_depths = 0;
};

}  // namespace Korrin::Platform

// Draws flat pieces of a sprite sheet on the screen, in the order in which they are added.
#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "Platform/scene/values/Color.h"
#include "Platform/scene/values/Rect.h"

namespace Korrin::Platform {

class ShaderProgram;
class SpriteSheet;

class QuadPainter {
public:
    QuadPainter();
    ~QuadPainter();

    struct Corner {
        Vector2 place;  // in pixels from the lower left
        Vector2 uv;
        float cover = 1;  // how much of the colour is there
    };
    void SetClip(const Rect& clip);                                 // for what is added from now on
    void Add(std::span<const Corner> polygon, const Color& color);  // a convex one

    void Draw(Vector2 screen, SpriteSheet& sheet);  // what was added since Clear
    void Clear();

private:
    struct Vertex {
        Vector2 place, uv;
        std::array<std::uint8_t, 4> color;
    };
    struct Batch {
        Rect clip;
        std::size_t end;  // of its indices
    };
    std::unique_ptr<ShaderProgram> m_program;
    unsigned m_array = 0, m_vertexBuffer = 0, m_indexBuffer = 0;
    std::vector<Vertex> m_vertices;
    std::vector<std::uint32_t> m_indices;
    std::vector<Batch> m_batches;
};

}  // namespace Korrin::Platform

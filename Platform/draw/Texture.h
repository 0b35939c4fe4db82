// A picture on the graphics card, of four bytes a pixel.
#pragma once
#include <array>
#include <cstdint>

namespace Korrin::Platform {

class Picture;

class Texture {
public:
    enum class Use {
        Exact,    // drawn at its own size
        Scaled,   // also much smaller
        Repeated  // the same, and goes on behind its edges: call MakeSmallerOnes when it is painted
    };
    // Of a scaled one, each part that is written begins and ends on a grid so wide: it has smaller ones of its own.
    static constexpr int Grid = 32;
    Texture(int width, int height, Use use);
    ~Texture();
    Texture(const Texture&) = delete;

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    void Write(int x, int y, const Picture& part);
    void MakeSmallerOnes();
    void Bind(int unit = 0) const;
    // For one that is repeated, while it is bound: how many of its pixels come on one of the screen. All of them are
    // drawn from the same smaller one, so there is no seam between two.
    static void DrawSmaller(float pixels);
    // Runs `draw` with this texture in place of what is drawn on else.
    template <class Draw>
    void DrawInto(Draw draw) {
        const Target before = BeginTarget();
        draw();
        EndTarget(before);
    }

private:
    struct Target {
        int id = 0;
        std::array<int, 4> viewport{};
        unsigned own = 0;  // stands for the texture
    };
    Target BeginTarget() const;
    static void EndTarget(const Target& before);

    int m_width, m_height;
    int m_sizes = 1;  // with the smaller ones
    unsigned m_id = 0;
};

}  // namespace Korrin::Platform

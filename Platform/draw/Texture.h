// A picture on the graphics card, of four bytes a pixel.
#pragma once
#include <cstdint>

namespace Korrin::Platform {

class Picture;

class Texture {
public:
    enum class Use {
        Exact,    // drawn at its own size
        Scaled,   // also much smaller: call MakeSmallerOnes after each change
        Repeated  // the same, and goes on behind its edges
    };
    Texture(int width, int height, Use use);
    ~Texture();
    Texture(const Texture&) = delete;

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    void Write(int x, int y, const Picture& part);
    void MakeSmallerOnes();
    void Bind(int unit = 0) const;
    // Runs `draw` with this texture in place of the screen.
    template <class Draw>
    void DrawInto(Draw draw) {
        const unsigned target = BeginTarget();
        draw();
        EndTarget(target);
    }

private:
    unsigned BeginTarget() const;
    static void EndTarget(unsigned target);

    int m_width, m_height;
    unsigned m_id = 0;
};

}  // namespace Korrin::Platform

// The part of a picture that seldom changes: kept as it was drawn, and shown again for a fraction of the time.
#pragma once
#include <cstddef>
#include <memory>
#include <utility>
#include <vector>

#include "Platform/draw/Texture.h"
#include "Platform/scene/values/Vector.h"

namespace Korrin::Platform {

class ShaderProgram;

class StillLayer {
public:
    StillLayer();
    ~StillLayer();
    StillLayer(const StillLayer&) = delete;

    // `what` tells all that decides how it looks. Until that has rested for some frames, `draw` draws on the screen
    // each time, at no extra cost: a finger that drags the map often rests for one.
    template <class Draw>
    void Show(Vector2 screen, std::vector<std::byte> what, Draw draw) {
        constexpr int enough = 3;
        const bool isSame = what == m_what && screen == m_screen;
        m_what = std::move(what);
        m_restingFrames = isSame ? m_restingFrames + 1 : 0;
        if (screen != std::exchange(m_screen, screen)) m_kept.reset();
        if (m_restingFrames < enough) return draw();
        if (m_restingFrames == enough) {
            if (!m_kept)
                m_kept = std::make_unique<Texture>(static_cast<int>(screen.x), static_cast<int>(screen.y),
                                                   Texture::Use::Exact);
            m_kept->DrawInto([&] {
                Clear();
                draw();
            });
        }
        PutOver();
    }

private:
    static void Clear();
    void PutOver();

    std::vector<std::byte> m_what;
    Vector2 m_screen;
    int m_restingFrames = 0;
    std::unique_ptr<Texture> m_kept;  // multiplied by its alpha
    std::unique_ptr<ShaderProgram> m_program;
    unsigned m_array = 0;  // of nothing: the corners are numbers only
};

}  // namespace Korrin::Platform

// Where the world is drawn before it comes to the screen: with four samples a pixel, so that edges are smooth.
#pragma once
#include "Platform/scene/Color.h"
#include "Platform/scene/Vector.h"

namespace Korrin::Platform {

class SmoothTarget {
public:
    SmoothTarget() = default;
    ~SmoothTarget() { Delete(); }
    SmoothTarget(const SmoothTarget&) = delete;

    void Begin(Vector2 size);  // what is drawn from now on goes here
    void Clear(const Color& background);
    void ClearDepths();
    void ToScreen();  // and what is drawn then, too

private:
    void Delete();

    Vector2 m_size;
    unsigned m_target = 0, m_colors = 0, m_depths = 0;
};

}  // namespace Korrin::Platform

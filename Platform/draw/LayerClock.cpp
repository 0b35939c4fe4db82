#include "Platform/draw/LayerClock.h"

#include <GLES3/gl3.h>

namespace Korrin::Platform {

void LayerClock::Begin() {
    if (!m_on) return;
    glFinish();
    m_layers.clear();
    m_start = std::chrono::steady_clock::now();
}

void LayerClock::End(const std::string& layer) {
    if (!m_on) return;
    glFinish();
    const auto now = std::chrono::steady_clock::now();
    m_layers.emplace_back(layer, now - m_start);
    m_start = now;
}

}  // namespace Korrin::Platform

// Measures how long each layer of a picture takes. Off unless it is asked for: the graphics card has to finish each
// layer before the next one, which costs time by itself.
#pragma once
#include <chrono>
#include <string>
#include <utility>
#include <vector>

namespace Korrin::Platform {

class LayerClock {
public:
    using Time = std::chrono::duration<double, std::milli>;

    void SetOn(bool on) { m_on = on; }
    void Begin();
    void End(const std::string& layer);  // since Begin, or since the end of the layer before
    const std::vector<std::pair<std::string, Time>>& Layers() const { return m_layers; }

private:
    bool m_on = false;
    std::chrono::steady_clock::time_point m_start;
    std::vector<std::pair<std::string, Time>> m_layers;
};

}  // namespace Korrin::Platform

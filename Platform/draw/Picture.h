// Pixels in memory, for files, for tests that look at colours, and for what is painted before it is drawn.
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "Platform/scene/values/Color.h"
#include "Platform/scene/values/Vector.h"

namespace Korrin::Platform {

std::array<std::uint8_t, 4> BytesOf(const Color& color);  // also of parts beyond 0 and 1, and of what is no number

class Picture {
public:
    Picture() = default;
    Picture(int width, int height) : m_width(width), m_height(height), m_pixels(SizeOf(width, height)) {}

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    // Four bytes each, red first, in rows from the lowest up.
    std::vector<std::uint8_t>& Pixels() { return m_pixels; }
    const std::vector<std::uint8_t>& Pixels() const { return m_pixels; }
    // The four of one pixel, which has to be there.
    std::uint8_t* Pixel(int x, int y) { return m_pixels.data() + PlaceOf(x, y); }
    const std::uint8_t* Pixel(int x, int y) const { return m_pixels.data() + PlaceOf(x, y); }

    // At a point of the screen, from the lower left; the nearest one for a point outside.
    Color At(Vector2 point) const;
    // Of the square of that size around the point: steadier than one pixel.
    Color Average(Vector2 center, int size) const;

    Picture Halved() const;  // each pixel is the mean of four

    void SavePng(const std::string& path) const;  // raises IoError

private:
    std::ptrdiff_t PlaceOf(int x, int y) const { return (static_cast<std::ptrdiff_t>(y) * m_width + x) * 4; }
    static std::size_t SizeOf(int width, int height) {
        return static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4;
    }

    int m_width = 0, m_height = 0;
    std::vector<std::uint8_t> m_pixels;
};

}  // namespace Korrin::Platform

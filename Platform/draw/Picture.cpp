#include "Platform/draw/Picture.h"

#include <png.h>

#include <algorithm>
#include <cmath>

#include "Base/Errors.h"

namespace Korrin::Platform {

std::array<std::uint8_t, 4> BytesOf(const Color& color) {
    const auto byte = [](float part) {
        return static_cast<std::uint8_t>(std::lround((part > 0 ? std::min(part, 1.0f) : 0) * 255));
    };
    return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}

Color Picture::At(Vector2 point) const {
    if (m_pixels.empty()) return {};
    const auto within = [](float value, int size) {
        return static_cast<int>(std::clamp(value, 0.0f, static_cast<float>(size - 1)));
    };
    const std::uint8_t* const pixel = Pixel(within(point.x, m_width), within(point.y, m_height));
    return Color::FromBytes(pixel[0], pixel[1], pixel[2], pixel[3]);
}

Color Picture::Average(Vector2 center, int size) const {
    Color sum{0, 0, 0, 0};
    const float half = static_cast<float>(size) / 2;
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            const Color pixel = At(center + Vector2{static_cast<float>(x) - half, static_cast<float>(y) - half});
            sum = {sum.r + pixel.r, sum.g + pixel.g, sum.b + pixel.b, sum.a + pixel.a};
        }
    const float count = static_cast<float>(size * size);
    return {sum.r / count, sum.g / count, sum.b / count, sum.a / count};
}

Picture Picture::Halved() const {
    Picture half(m_width / 2, m_height / 2);
    for (int y = 0; y < half.m_height; ++y)
        for (int x = 0; x < half.m_width; ++x) {
            const std::uint8_t *const low = Pixel(2 * x, 2 * y), *const high = Pixel(2 * x, 2 * y + 1);
            for (int i = 0; i < 4; ++i)
                half.Pixel(x, y)[i] = static_cast<std::uint8_t>((low[i] + low[i + 4] + high[i] + high[i + 4] + 2) / 4);
        }
    return half;
}

void Picture::SavePng(const std::string& path) const {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(m_width);
    image.height = static_cast<png_uint_32>(m_height);
    image.format = PNG_FORMAT_RGBA;
    image.flags = PNG_IMAGE_FLAG_FAST;
    const int upwards = -m_width * 4;  // a file begins with the highest row
    if (!png_image_write_to_file(&image, path.c_str(), 0, m_pixels.data(), upwards, nullptr))
        throw IoError("Can't write " + path + ": " + image.message);
}

}  // namespace Korrin::Platform

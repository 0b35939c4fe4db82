// A rectangle with its origin at the lower left.
#pragma once
#include "Platform/scene/values/Vector.h"

namespace Korrin::Platform {

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    static constexpr Rect Between(Vector2 min, Vector2 max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }

    constexpr Vector2 Min() const { return {x, y}; }
    constexpr Vector2 Max() const { return {x + width, y + height}; }
    constexpr Vector2 Size() const { return {width, height}; }
    constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    // The lower and left edges belong to it, the others don't.
    constexpr bool Contains(Vector2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
    constexpr bool Intersects(const Rect& r) const {
        return x < r.x + r.width && r.x < x + width && y < r.y + r.height && r.y < y + height;
    }
    // What both cover; empty, of no size, when they are apart.
    constexpr Rect Intersection(const Rect& r) const {
        const Vector2 min{x > r.x ? x : r.x, y > r.y ? y : r.y};
        const Vector2 a = Max(), b = r.Max();
        const Vector2 max{a.x < b.x ? a.x : b.x, a.y < b.y ? a.y : b.y};
        return Between(min, {max.x > min.x ? max.x : min.x, max.y > min.y ? max.y : min.y});
    }

    friend constexpr bool operator==(const Rect&, const Rect&) = default;
};

}  // namespace Korrin::Platform

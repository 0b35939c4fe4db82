// The upright box around something in space.
#pragma once
#include <algorithm>
#include <cmath>
#include <limits>

#include "Platform/scene/values/Vector.h"

namespace Korrin::Platform {

// Gathers points and other boxes into the smallest box that holds them all. A fresh box has its
// corners crossed at infinity, so the first point included becomes both corners. Center, Size and
// Placed ask IsEmpty first, since arithmetic on those infinities gives no usable number.
struct Bounds {
    static constexpr float Infinity = std::numeric_limits<float>::infinity();
    Vector3 min{Infinity, Infinity, Infinity};  // greater than max while it is empty
    Vector3 max{-Infinity, -Infinity, -Infinity};

    constexpr bool IsEmpty() const { return !(min.x <= max.x); }
    constexpr Vector3 Center() const { return IsEmpty() ? Vector3() : (min + max) / 2; }
    constexpr Vector3 Size() const { return IsEmpty() ? Vector3() : max - min; }

    constexpr void Include(const Vector3& point) {
        min = {std::min(min.x, point.x), std::min(min.y, point.y), std::min(min.z, point.z)};
        max = {std::max(max.x, point.x), std::max(max.y, point.y), std::max(max.z, point.z)};
    }
    constexpr void Include(const Bounds& other) {
        // An empty box has infinite corners, and including them would stretch this one to
        // infinity.
        if (other.IsEmpty()) return;
        Include(other.min);
        Include(other.max);
    }

    // The upright box around this one once it is placed.
    Bounds Placed(const Matrix4& place) const {
        if (IsEmpty()) return {};
        const Vector3 half = Size() / 2, center = place.TransformPoint(Center());
        // Half the size along one axis after placing. Absolute values keep the turned half edges
        // from cancelling out: halves of 1 turned 45 degrees about y reach 0.707 + 0.707 = 1.414
        // along x.
        const auto reach = [&](int row) {
            return std::abs(place.m[0][row]) * half.x + std::abs(place.m[1][row]) * half.y +
                   std::abs(place.m[2][row]) * half.z;
        };
        const Vector3 extent(reach(0), reach(1), reach(2));
        return {center - extent, center + extent};
    }

    friend constexpr bool operator==(const Bounds&, const Bounds&) = default;
};

}  // namespace Korrin::Platform

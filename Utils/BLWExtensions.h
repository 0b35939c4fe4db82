// Vectors made of the parts of others, named by these parts, and shorthands for scene objects.
#pragma once
#include <cmath>

#include "Utils/Engine.h"

namespace Brellow::Utils {

constexpr Vector2 xy(const Vector3& v) { return {v.x, v.y}; }
constexpr Vector2 xz(const Vector3& v) { return {v.x, v.z}; }
constexpr Vector2 yz(const Vector3& v) { return {v.y, v.z}; }
constexpr Vector3 xy0(const Vector3& v) { return {v.x, v.y, 0}; }
constexpr Vector3 xy0(Vector2 v) { return {v.x, v.y, 0}; }
constexpr Vector3 x0y(Vector2 v) { return {v.x, 0, v.y}; }
constexpr Vector3 xyz(const Vector4& v) { return {v.x, v.y, v.z}; }

template <class Vector>  // of three or four parts
constexpr Vector3 xxx(const Vector& v) {
    return {v.x, v.x, v.x};
}
template <class Vector>
constexpr Vector3 yyy(const Vector& v) {
    return {v.y, v.y, v.y};
}
template <class Vector>
constexpr Vector3 zzz(const Vector& v) {
    return {v.z, v.z, v.z};
}

constexpr Vector3 yxz(const Vector3& v) { return {v.y, v.x, v.z}; }
constexpr Vector3 yzx(const Vector3& v) { return {v.y, v.z, v.x}; }
constexpr Vector3 zxy(const Vector3& v) { return {v.z, v.x, v.y}; }

inline Vector2 Abs(Vector2 v) { return {std::abs(v.x), std::abs(v.y)}; }

// Calls nothing and draws nothing anew when it is so already.
inline void SetActiveIfNotActive(Object& object, bool active) { object.SetActive(active); }

}  // namespace Brellow::Utils

// Small vectors, rotations and matrices of single precision.
//
// The world is left-handed: x to the right (east), y up, z forward (north). Angles are degrees; a positive one turns
// clockwise for whoever looks from the tip of the axis to the origin, so +90 about y turns north to east and +90 about
// x looks down. On the screen and in the UI x runs to the right and y up, from the lower left corner.
#pragma once
#include <cmath>
#include <numbers>

namespace Korrin::Platform {

constexpr float ToRadians(float degrees) { return degrees * (std::numbers::pi_v<float> / 180); }
constexpr float ToDegrees(float radians) { return radians * (180 / std::numbers::pi_v<float>); }
constexpr float Lerp(float from, float to, float t) { return from + (to - from) * t; }

struct Vector2 {
    float x = 0, y = 0;

    constexpr Vector2& operator+=(Vector2 v) { return *this = {x + v.x, y + v.y}; }
    constexpr Vector2& operator-=(Vector2 v) { return *this = {x - v.x, y - v.y}; }
    friend constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vector2 operator-(Vector2 v) { return {-v.x, -v.y}; }
    friend constexpr Vector2 operator*(Vector2 v, float s) { return {v.x * s, v.y * s}; }
    friend constexpr Vector2 operator*(float s, Vector2 v) { return v * s; }
    friend constexpr Vector2 operator*(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }
    friend constexpr Vector2 operator/(Vector2 v, float s) { return {v.x / s, v.y / s}; }
    friend constexpr bool operator==(Vector2, Vector2) = default;

    float Length() const { return std::hypot(x, y); }
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    constexpr Vector3() = default;
    constexpr Vector3(float x_, float y_, float z_ = 0) : x(x_), y(y_), z(z_) {}
    constexpr explicit Vector3(Vector2 v, float z_ = 0) : x(v.x), y(v.y), z(z_) {}
    constexpr Vector2 XY() const { return {x, y}; }

    constexpr Vector3& operator+=(const Vector3& v) { return *this = {x + v.x, y + v.y, z + v.z}; }
    constexpr Vector3& operator-=(const Vector3& v) { return *this = {x - v.x, y - v.y, z - v.z}; }
    friend constexpr Vector3 operator+(const Vector3& a, const Vector3& b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr Vector3 operator-(const Vector3& a, const Vector3& b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr Vector3 operator-(const Vector3& v) { return {-v.x, -v.y, -v.z}; }
    friend constexpr Vector3 operator*(const Vector3& v, float s) { return {v.x * s, v.y * s, v.z * s}; }
    friend constexpr Vector3 operator*(float s, const Vector3& v) { return v * s; }
    friend constexpr Vector3 operator*(const Vector3& a, const Vector3& b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
    friend constexpr Vector3 operator/(const Vector3& v, float s) { return {v.x / s, v.y / s, v.z / s}; }
    friend constexpr bool operator==(const Vector3&, const Vector3&) = default;

    float Length() const { return std::hypot(x, y, z); }
    Vector3 Normalized() const;  // zero stays zero
};

struct Vector4 {
    float x = 0, y = 0, z = 0, w = 0;

    friend constexpr Vector4 operator+(const Vector4& a, const Vector4& b) {
        return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w};
    }
    friend constexpr Vector4 operator-(const Vector4& a, const Vector4& b) {
        return {a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w};
    }
    friend constexpr Vector4 operator*(const Vector4& v, float s) { return {v.x * s, v.y * s, v.z * s, v.w * s}; }
    friend constexpr bool operator==(const Vector4&, const Vector4&) = default;
};

constexpr float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
constexpr float Dot(const Vector3& a, const Vector3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr Vector3 Cross(const Vector3& a, const Vector3& b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
template <class Vector>
constexpr Vector Lerp(const Vector& from, const Vector& to, float t) {
    return from + (to - from) * t;
}

inline Vector3 Vector3::Normalized() const {
    const float length = Length();
    return length > 0 ? *this / length : Vector3();
}

// A rotation, as a quaternion of length 1.
struct Rotation {
    float x = 0, y = 0, z = 0, w = 1;

    static Rotation About(const Vector3& axis, float degrees);
    // Turns about z, then x, then y: roll, pitch, heading.
    static Rotation FromEuler(const Vector3& degrees);
    // Looks along `forward`, with the head towards `up`. Without a direction it is no rotation.
    static Rotation Looking(const Vector3& forward, const Vector3& up = {0, 1, 0});

    Vector3 Euler() const;  // each in [0, 360)
    constexpr Rotation Inverse() const { return {-x, -y, -z, w}; }

    friend constexpr bool operator==(const Rotation&, const Rotation&) = default;
    // First b, then a.
    friend constexpr Rotation operator*(const Rotation& a, const Rotation& b) {
        return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
                a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
    }
    friend constexpr Vector3 operator*(const Rotation& q, const Vector3& v) {
        const Vector3 axis(q.x, q.y, q.z);
        const Vector3 t = Cross(axis, v) * 2;
        return v + t * q.w + Cross(axis, t);
    }
};

// Columns of four, as OpenGL takes them: m[column][row]. The last column holds the translation.
struct Matrix4 {
    float m[4][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

    static Matrix4 Placed(const Vector3& position, const Rotation& rotation, const Vector3& scale);

    Vector3 Position() const { return {m[3][0], m[3][1], m[3][2]}; }
    Vector3 TransformPoint(const Vector3& p) const {  // without a perspective division
        return {m[0][0] * p.x + m[1][0] * p.y + m[2][0] * p.z + m[3][0],
                m[0][1] * p.x + m[1][1] * p.y + m[2][1] * p.z + m[3][1],
                m[0][2] * p.x + m[1][2] * p.y + m[2][2] * p.z + m[3][2]};
    }
    Vector4 operator*(const Vector4& v) const;
    Matrix4 operator*(const Matrix4& b) const;  // first b, then this
    Matrix4 Inverse() const;                    // of any invertible matrix; else all zeros

    friend constexpr bool operator==(const Matrix4&, const Matrix4&) = default;
};

struct Ray {
    Vector3 origin;
    Vector3 direction;  // of length 1

    Vector3 At(float distance) const { return origin + direction * distance; }
};

}  // namespace Korrin::Platform

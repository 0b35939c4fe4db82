/*
 * Builds rotations from an axis, angles or a direction, reads angles back, and builds, multiplies
 * and inverts matrices. Rotations are quaternions in the order x, y, z, w; matrices are stored as
 * m[column][row]. FromEuler and Euler must agree on the order of the axes, and Looking relies on
 * FromAxes to turn three axes into a quaternion.
 */
#include "Platform/scene/values/Vector.h"

#include <algorithm>
#include <utility>

namespace Korrin::Platform {

namespace {

float WholeTurn(float degrees) {  // to [0, 360); tiny negative angles would round up to 360
    // fmod keeps the sign: -390 becomes -30 here and 330 below.
    const float turned = std::fmod(degrees, 360.0f);
    const float positive = turned < 0 ? turned + 360 : turned;
    return positive < 360 ? positive : 0;
}

// Needs axes of length 1 at right angles. Each branch divides by four times a component that is at
// least about a half, so small divisors don't magnify rounding errors. A half turn about y has
// trace -1, takes the up.y branch with s = 4 and gives (0, 1, 0, 0).
Rotation FromAxes(const Vector3& right, const Vector3& up, const Vector3& forward) {
    const float trace = right.x + up.y + forward.z;
    if (trace > 0) {
        const float s = 2 * std::sqrt(trace + 1);
        return {(up.z - forward.y) / s, (forward.x - right.z) / s, (right.y - up.x) / s, s / 4};
    }
    if (right.x > up.y && right.x > forward.z) {
        const float s = 2 * std::sqrt(1 + right.x - up.y - forward.z);
        return {s / 4, (right.y + up.x) / s, (forward.x + right.z) / s, (up.z - forward.y) / s};
    }
    if (up.y > forward.z) {
        const float s = 2 * std::sqrt(1 + up.y - right.x - forward.z);
        return {(right.y + up.x) / s, s / 4, (up.z + forward.y) / s, (forward.x - right.z) / s};
    }
    const float s = 2 * std::sqrt(1 + forward.z - right.x - up.y);
    return {(forward.x + right.z) / s, (up.z + forward.y) / s, s / 4, (right.y - up.x) / s};
}

}  // namespace

Rotation Rotation::About(const Vector3& axis, float degrees) {
    const Vector3 unit = axis.Normalized();
    const float half = ToRadians(degrees) / 2;
    const float s = std::sin(half);
    return {unit.x * s, unit.y * s, unit.z * s, std::cos(half)};
}

Rotation Rotation::FromEuler(const Vector3& degrees) {
    // Roll acts first, then pitch, then heading. Roll therefore leaves the forward axis alone,
    // which lets Euler read pitch and heading from that axis.
    return About({0, 1, 0}, degrees.y) * About({1, 0, 0}, degrees.x) * About({0, 0, 1}, degrees.z);
}

Rotation Rotation::Looking(const Vector3& forward, const Vector3& up) {
    const Vector3 ahead = forward.Normalized();
    if (ahead == Vector3()) return {};
    Vector3 right = Cross(up, ahead).Normalized();
    if (right == Vector3()) right = Cross(Vector3(0, 0, 1), ahead).Normalized();  // straight up or down: north is ahead
    // Reached when both `up` and the direction lie along z; any right angle to z will do.
    if (right == Vector3()) right = {1, 0, 0};
    // Up is worked out anew, because the given one needn't be at right angles to the direction.
    return FromAxes(right, Cross(ahead, right), ahead);
}

Vector3 Rotation::Euler() const {
    const Vector3 forward = *this * Vector3(0, 0, 1);
    const float ahead = std::hypot(forward.x, forward.z);
    const float pitch = std::atan2(-forward.y, ahead);
    if (ahead < 1e-4f) {  // looks straight up or down: heading and roll are one, so it is all heading
        const Vector3 right = *this * Vector3(1, 0, 0);
        return {WholeTurn(ToDegrees(pitch)), WholeTurn(ToDegrees(std::atan2(-right.z, right.x))), 0};
    }
    const float heading = std::atan2(forward.x, forward.z);
    // Both heights carry the cosine of the pitch as a factor, which cancels out in atan2 as long
    // as it isn't near 0; hence the branch above.
    const float roll = std::atan2((*this * Vector3(1, 0, 0)).y, (*this * Vector3(0, 1, 0)).y);
    return {WholeTurn(ToDegrees(pitch)), WholeTurn(ToDegrees(heading)), WholeTurn(ToDegrees(roll))};
}

// The columns are the scaled and turned axes, then the position: a point is scaled, turned and
// moved, in that order.
Matrix4 Matrix4::Placed(const Vector3& position, const Rotation& rotation, const Vector3& scale) {
    const Vector3 x = rotation * Vector3(scale.x, 0, 0);
    const Vector3 y = rotation * Vector3(0, scale.y, 0);
    const Vector3 z = rotation * Vector3(0, 0, scale.z);
    return {{{x.x, x.y, x.z, 0}, {y.x, y.y, y.z, 0}, {z.x, z.y, z.z, 0}, {position.x, position.y, position.z, 1}}};
}

Vector4 Matrix4::operator*(const Vector4& v) const {
    const auto row = [&](int r) { return m[0][r] * v.x + m[1][r] * v.y + m[2][r] * v.z + m[3][r] * v.w; };
    return {row(0), row(1), row(2), row(3)};
}

// The product applies `b` first, then this matrix.
Matrix4 Matrix4::operator*(const Matrix4& b) const {
    Matrix4 product;
    for (int column = 0; column < 4; ++column)
        for (int row = 0; row < 4; ++row)
            product.m[column][row] = m[0][row] * b.m[column][0] + m[1][row] * b.m[column][1] +
                                     m[2][row] * b.m[column][2] + m[3][row] * b.m[column][3];
    return product;
}

Matrix4 Matrix4::Inverse() const {  // Gauss and Jordan, with the largest pivot of each column
    // `right` has to start as the identity. Each row step is done to both, so once `left` has
    // become the identity, `right` is the inverse.
    Matrix4 left = *this, right;
    for (int column = 0; column < 4; ++column) {
        int pivot = column;
        for (int row = column + 1; row < 4; ++row)
            if (std::abs(left.m[column][row]) > std::abs(left.m[column][pivot])) pivot = row;
        const float divisor = left.m[column][pivot];
        // No inverse exists, as with a scale of 0 on one axis. The result is all zeros, even in
        // the last corner.
        if (divisor == 0) return {{{0, 0, 0, 0}, {0, 0, 0, 0}, {0, 0, 0, 0}, {0, 0, 0, 0}}};
        for (int c = 0; c < 4; ++c) {
            std::swap(left.m[c][pivot], left.m[c][column]);
            std::swap(right.m[c][pivot], right.m[c][column]);
            left.m[c][column] /= divisor;
            right.m[c][column] /= divisor;
        }
        for (int row = 0; row < 4; ++row) {
            // Copied, because the loop below sets this very element to 0 while the later columns
            // still need it.
            const float factor = left.m[column][row];
            if (row == column || factor == 0) continue;
            for (int c = 0; c < 4; ++c) {
                left.m[c][row] -= factor * left.m[c][column];
                right.m[c][row] -= factor * right.m[c][column];
            }
        }
    }
    return right;
}

}  // namespace Korrin::Platform

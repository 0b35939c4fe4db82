/*
 * Cuts off ears: corners whose triangle with their two neighbours holds no other corner. The
 * corners that are left form a ring linked by index in m_polygon, and m_ears lists those that can
 * go next. CutOff takes one out and judges its neighbours again, until two corners are left or no
 * ear is found.
 */
#include "Client/map/borders/Triangulator.h"

namespace Korrin::Client {

namespace {

// Below 0 where b turns clockwise from a: (1, 0) and (0, -1) give -1.
constexpr float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }

// Not on its edges. The corners run clockwise.
constexpr bool IsInside(Vector2 point, Vector2 a, Vector2 b, Vector2 c) {
    return Cross(b - a, point - a) < 0 && Cross(c - b, point - b) < 0 && Cross(a - c, point - c) < 0;
}

}  // namespace

const std::vector<std::int32_t>& Triangulator::Triangulate(std::span<const Vector3> polygon) {
    m_points.clear();
    for (const Vector3& point : polygon) m_points.push_back({point.x, point.z});
    return Triangulate(m_points);
}

const std::vector<std::int32_t>& Triangulator::Triangulate(std::span<const Vector2> polygon) {
    m_vertexCount = static_cast<std::int32_t>(polygon.size());
    m_polygon.clear();
    m_ears.clear();
    m_triangles.clear();
    for (std::int32_t i = 0; i < m_vertexCount; ++i)
        m_polygon.push_back({polygon[static_cast<std::size_t>(i)], false, (m_vertexCount + i - 1) % m_vertexCount,
                             (i + 1) % m_vertexCount});
    // All corners need their convex flag before the first AddIfEar, because IsEar reads the flags
    // of the others.
    for (std::int32_t i = 0; i < m_vertexCount; ++i) UpdateConvex(i);
    for (std::int32_t i = 0; i < m_vertexCount; ++i) AddIfEar(i);
    while (m_vertexCount > 2 && !m_ears.empty()) CutOff(m_ears.front());
    return m_triangles;
}

// Takes the ear by value: the caller passes m_ears.front(), which the erase below removes. The
// links have to change before UpdateConvex and AddIfEar, which follow them.
void Triangulator::CutOff(std::int32_t ear) {
    const std::int32_t prev = At(ear).prev, next = At(ear).next;
    m_triangles.insert(m_triangles.end(), {prev, ear, next});
    At(prev).next = next;
    At(next).prev = prev;
    --m_vertexCount;
    // The neighbours go too, as their triangles have changed; they come back below if they still
    // are ears, and so are never listed twice.
    std::erase_if(m_ears, [&](std::int32_t vertex) { return vertex == ear || vertex == prev || vertex == next; });
    UpdateConvex(prev);
    UpdateConvex(next);
    AddIfEar(prev);
    AddIfEar(next);
}

void Triangulator::UpdateConvex(std::int32_t vertex) {
    const Vector2 point = At(vertex).point;
    // A straight corner gives 0 and counts as convex, so it can be cut off as a flat triangle.
    At(vertex).convex = Cross(point - At(At(vertex).prev).point, At(At(vertex).next).point - point) <= 0;
}

void Triangulator::AddIfEar(std::int32_t vertex) {
    if (At(vertex).convex && IsEar(vertex)) m_ears.push_back(vertex);
}

// Nothing that is left lies in the triangle. Only corners that bend inwards can.
bool Triangulator::IsEar(std::int32_t vertex) {
    const std::int32_t prev = At(vertex).prev, next = At(vertex).next;
    // Starts past next and stops at prev, so the triangle's own corners aren't tested. With three
    // corners left there is nothing to test.
    for (std::int32_t other = At(next).next; other != prev; other = At(other).next)
        if (!At(other).convex && IsInside(At(other).point, At(prev).point, At(vertex).point, At(next).point))
            return false;
    return true;
}

}  // namespace Korrin::Client

// Fills a polygon with triangles, by cutting off one corner after the other.
#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "Client/core/Names.h"

namespace Korrin::Client {

class Triangulator {
public:
    // Clockwise, as seen from above. Three places in the list for each triangle; good until the next call. A line that
    // crosses itself is filled as far as that goes.
    const std::vector<std::int32_t>& Triangulate(std::span<const Vector3> polygon);  // on the ground
    const std::vector<std::int32_t>& Triangulate(std::span<const Vector2> polygon);

private:
    struct VertexData {
        Vector2 point;
        bool convex;
        std::int32_t prev, next;  // of those that are left
    };
    VertexData& At(std::int32_t vertex) { return m_polygon[static_cast<std::size_t>(vertex)]; }
    void UpdateConvex(std::int32_t vertex);
    bool IsEar(std::int32_t vertex);
    void AddIfEar(std::int32_t vertex);
    void CutOff(std::int32_t ear);

    std::vector<VertexData> m_polygon;
    std::int32_t m_vertexCount = 0;  // that are left
    std::vector<std::int32_t> m_ears;
    std::vector<std::int32_t> m_triangles;
    std::vector<Vector2> m_points;
};

}  // namespace Korrin::Client

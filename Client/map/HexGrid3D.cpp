/*
 * Joins copies of one small shape, a hex or a square, into a single mesh and hands it to the
 * renderer on the same object. Both public calls end in Show, so the later one replaces the mesh
 * of the earlier.
 */
#include "Client/map/HexGrid3D.h"

#include "Platform/scene/Object.h"
#include "Platform/scene/world/MeshRenderer.h"

namespace Korrin::Client {

using Platform::Mesh;
using Platform::MeshData;

void HexGrid3D::Describe(Description<HexGrid3D>& is) { is.Field("m_hexMesh", &HexGrid3D::m_hexMesh); }

void HexGrid3D::CreateMesh(std::span<const Vector3> positions) {
    // Without a hex mesh the former picture stays.
    if (m_hexMesh) Show("HexGrid", m_hexMesh->Data(), positions);
}

void HexGrid3D::CreateQuadMesh(std::span<const Vector3> positions) {
    static const MeshData square{.vertices = {{-10, 0, -10}, {10, 0, -10}, {10, 0, 10}, {-10, 0, 10}},
                                 .triangles = {0, 2, 1, 0, 3, 2}};
    Show("GeneratedMesh", square, positions);
}

void HexGrid3D::Show(std::string name, const MeshData& one, std::span<const Vector3> positions) {
    MeshData all;
    all.vertices.reserve(positions.size() * one.vertices.size());
    all.uvs.reserve(positions.size() * one.uvs.size());
    all.triangles.reserve(positions.size() * one.triangles.size());
    const Vector3 origin = Owner().Position();
    for (const Vector3& position : positions) {
        // Corners count from the start of the whole mesh: for the second square first is 4, so 0,
        // 2, 1 becomes 4, 6, 5.
        const auto first = static_cast<std::int32_t>(all.vertices.size());
        // World places become places relative to the owner.
        for (const Vector3& vertex : one.vertices) all.vertices.push_back(vertex + (position - origin));
        all.uvs.insert(all.uvs.end(), one.uvs.begin(), one.uvs.end());
        for (const std::int32_t corner : one.triangles) all.triangles.push_back(first + corner);
    }
    if (auto* const renderer = Owner().Find<Platform::MeshRenderer>())
        renderer->SetMesh(std::make_shared<Mesh>(std::move(name), std::move(all)));
}

}  // namespace Korrin::Client

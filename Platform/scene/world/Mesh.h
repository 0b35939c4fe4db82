// A surface of triangles, shared by all that show it.
//
//     auto mesh = std::make_shared<Mesh>("TerritoryBorder", MeshData{.vertices = ..., .uvs = ..., .triangles = ...});
//     border.SetMesh(mesh);
//
// Resources::LoadMesh finds those of Assets/ and the plain shapes.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "Platform/scene/values/Bounds.h"
#include "Platform/scene/values/Color.h"

namespace Korrin::Platform {

// The lists behind `vertices` are as long as it, or empty.
struct MeshData {
    std::vector<Vector3> vertices{};
    std::vector<Vector2> uvs{};
    std::vector<Vector3> normals{};  // none: all face up, as what lies on the ground
    std::vector<Color> colors{};  // none: white. In solid looks alpha says how much of the material's colour it takes
    std::vector<std::int32_t> triangles{};  // three vertices each, clockwise for whoever sees the front
};

class Mesh : public std::enable_shared_from_this<Mesh> {
public:
    // Triangles that name no vertex, or one that is no point of space, are left out, and that is logged.
    Mesh(std::string name, MeshData data);

    const std::string& Name() const { return m_name; }
    const MeshData& Data() const { return m_data; }
    const Bounds& Extent() const { return m_extent; }

    void SetColors(std::vector<Color> colors);  // one for each vertex

    // Names the mesh for ever; the drawing keeps what it made of it by this, as long as Revision() stays the same.
    std::uint64_t Id() const { return m_id; }
    std::uint32_t Revision() const { return m_revision; }

private:
    std::string m_name;
    MeshData m_data;
    Bounds m_extent;
    std::uint64_t m_id;
    std::uint32_t m_revision = 0;
};

}  // namespace Korrin::Platform

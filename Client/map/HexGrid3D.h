// The outlines of many hexes as one mesh, on a MeshRenderer beside it.
#pragma once
#include <memory>
#include <span>
#include <string>

#include "Client/core/Names.h"

namespace Korrin::Platform {
class Mesh;
struct MeshData;
}  // namespace Korrin::Platform

namespace Korrin::Client {

class HexGrid3D : public Component {
public:
    static void Describe(Description<HexGrid3D>& is);

    // At these places of the world, in place of what was shown before.
    void CreateMesh(std::span<const Vector3> positions);
    void CreateQuadMesh(std::span<const Vector3> positions);  // squares, 20 across

private:
    void Show(std::string name, const Platform::MeshData& one, std::span<const Vector3> positions);

    std::shared_ptr<Platform::Mesh> m_hexMesh;  // of one hex, around its middle
};

}  // namespace Korrin::Client

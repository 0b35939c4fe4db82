// Shows a mesh at its object's place, in a material. Either may be missing: then nothing is seen.
#pragma once
#include <memory>
#include <vector>

#include "Platform/scene/world/Material.h"
#include "Platform/scene/world/Mesh.h"
#include "Platform/scene/world/WorldGraphic.h"

namespace Korrin::Platform {

class MeshRenderer : public WorldGraphic {
public:
    using Listed = MeshRenderer;
    static void Describe(Description<MeshRenderer>& is);

    const std::shared_ptr<Platform::Mesh>& Mesh() const { return m_mesh; }
    void SetMesh(std::shared_ptr<Platform::Mesh> mesh);

    // A material may be shared: what is changed on it changes everywhere.
    const std::shared_ptr<Platform::Material>& Material() const { return m_material; }
    void SetMaterial(std::shared_ptr<Platform::Material> material);
    // This renderer's own copy, made at the first call. None without a material.
    Platform::Material* OwnMaterial();

    // In place of the mesh's own colours, for this renderer alone. One for each vertex, or none.
    void SetVertexColors(const std::vector<Color>& colors);

    bool CastsShadow() const { return m_castsShadow; }  // when its look has one

    Bounds WorldBounds() const override;

private:
    std::shared_ptr<Platform::Mesh> m_mesh;
    std::shared_ptr<Platform::Material> m_material;
    bool m_ownsMaterial = false;
    bool m_castsShadow = true;
};

void ReadField(const FieldValue& value, std::shared_ptr<Mesh>& field);  // a shape's name, or a resource path

}  // namespace Korrin::Platform

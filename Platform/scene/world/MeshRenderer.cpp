/*
 * Holds a mesh and a material that others may share, and copies either before changing it for this
 * renderer alone. A setter that gets the pointer already held does nothing; a new one is stored
 * and reported as a change of the picture.
 */
#include "Platform/scene/world/MeshRenderer.h"

#include "Base/Errors.h"
#include "Platform/scene/Object.h"
#include "Platform/scene/templates/Resources.h"

namespace Korrin::Platform {

void MeshRenderer::Describe(Description<MeshRenderer>& is) {
    is.Inherits<WorldGraphic>();
    is.Field("mesh", &MeshRenderer::m_mesh);
    is.Field("material", &MeshRenderer::m_material);
    is.Field("castsShadow", &MeshRenderer::m_castsShadow);
}

void MeshRenderer::SetMesh(std::shared_ptr<Platform::Mesh> mesh) {
    if (m_mesh == mesh) return;
    m_mesh = std::move(mesh);
    Changed();
}

void MeshRenderer::SetMaterial(std::shared_ptr<Platform::Material> material) {
    if (m_material == material) return;
    m_material = std::move(material);
    // The new material may be a shared one, so the next OwnMaterial() has to copy again.
    m_ownsMaterial = false;
    Changed();
}

Material* MeshRenderer::OwnMaterial() {
    if (!m_ownsMaterial && m_material) {
        m_material = std::make_shared<Platform::Material>(*m_material);
        m_ownsMaterial = true;
    }
    return m_material.get();
}

void MeshRenderer::SetVertexColors(const std::vector<Color>& colors) {
    if (!m_mesh) return;
    // The copy is a mesh with an id of its own, so others that show the old one keep their
    // colours.
    SetMesh(std::make_shared<Platform::Mesh>(m_mesh->Name(), m_mesh->Data()));
    m_mesh->SetColors(colors);
}

Bounds MeshRenderer::WorldBounds() const { return m_mesh ? m_mesh->Extent().Placed(Owner().LocalToWorld()) : Bounds(); }

void ReadField(const FieldValue& value, std::shared_ptr<Mesh>& field) {
    // When the load fails, the field is already null by the time the error is thrown.
    field = Resources::LoadMesh(value.Text());
    if (!field) throw FormatError("names no mesh: " + value.Text());
}

}  // namespace Korrin::Platform

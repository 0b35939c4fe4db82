/*
 * Draws the listed materials and templates for one frame in front of the main camera, then removes
 * them and itself. m_specks tells the two passes of OnLateFrame apart. As long as there is no main
 * camera, it tries again in the next frame.
 */
#include "Client/screens/Rehearsal.h"

#include "Platform/scene/templates/Resources.h"
#include "Platform/scene/world/Camera.h"
#include "Platform/scene/world/MeshRenderer.h"

namespace Korrin::Client {

namespace Resources = Platform::Resources;

void Rehearsal::Describe(Description<Rehearsal>& is) {
    is.Field("m_materials", &Rehearsal::m_materials);
    is.Field("m_templates", &Rehearsal::m_templates);
}

void Rehearsal::OnLateFrame() {
    if (m_specks) {
        m_specks->Destroy();
        return Destroy();
    }
    // Twice the near distance keeps the specks from being clipped: with Near at 0.3 they stand 0.6
    // ahead.
    if (const auto* eye = Platform::Camera::Main())
        AddSpecks(eye->Owner().Position() + eye->Owner().Forward() * (2 * eye->Near()));
}

void Rehearsal::AddSpecks(const Vector3& place) {
    constexpr float size = 0.01f;
    m_specks = Object::Create("Specks", &Owner());
    m_specks->SetPosition(place);
    // Set on the common parent, so that whatever hangs below it shrinks to a hundredth.
    m_specks->SetLocalScale({size, size, size});
    for (const std::string& folder : m_materials)
        for (const std::string& path : Resources::List(folder)) {
            auto* const speck = Object::Create("Speck", m_specks.Get())->Add<Platform::MeshRenderer>();
            speck->SetMesh(Resources::LoadMesh("Quad"));
            speck->SetMaterial(Resources::LoadMaterial(path));
        }
    for (const std::string& folder : m_templates)
        for (const std::string& path : Resources::List(folder))
            Object::Create(Resources::LoadTemplate(path), m_specks.Get());
}

}  // namespace Korrin::Client

#include "Client/map/POIMini3D.h"

#include "Platform/scene/world/MeshRenderer.h"

namespace Korrin::Client {

void POIMini3D::Describe(Description<POIMini3D>& is) { is.Field("m_meshRenderer", &POIMini3D::m_meshRenderer); }

void POIMini3D::UpdatePOI(const Rules::POI&) {}

}  // namespace Korrin::Client

#include "Client/map/CameraManager.h"

namespace Korrin::Client {

void CameraManager::Describe(Description<CameraManager>& is) {
    is.Field("m_targetCamera", &CameraManager::m_targetCamera);
    is.Field("m_defaultZoom", &CameraManager::m_defaultZoom);
    is.Field("m_zoomMin", &CameraManager::m_zoomMin);
}

void CameraManager::GoTo(const Vector3&, float) {}
void CameraManager::SeekTo(const Vector3&, float) {}
void CameraManager::SeekAndFollow(const Ref<Object>&, float) {}
void CameraManager::FollowTransform(const Ref<Object>&, float) {}
void CameraManager::StopFollowingTransform() {}
void CameraManager::LetGo(const Object&) {}
void CameraManager::ZoomToArea(const Vector3&, const Vector3&) {}
bool CameraManager::IsSeeking() const { return false; }
void CameraManager::SetBounds(const Vector2&, const Vector2&, float) {}
void CameraManager::SetDefaults(const Vector3&) {}
void CameraManager::InitialUpdate() {}
void CameraManager::OnFrame() {}

}  // namespace Korrin::Client

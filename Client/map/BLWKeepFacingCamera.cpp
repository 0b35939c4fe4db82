#include "Client/map/BLWKeepFacingCamera.h"

#include "Platform/scene/world/Camera.h"

namespace Korrin::Client {

void BLWKeepFacingCamera::OnLateFrame() {
    if (const auto* camera = Platform::Camera::Main()) Owner().SetWorldRotation(camera->Owner().WorldRotation());
}

}  // namespace Korrin::Client

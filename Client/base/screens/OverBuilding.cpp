#include "Client/base/screens/OverBuilding.h"

#include <cmath>

#include "Client/base/Base3D.h"
#include "Client/base/BaseCameraControl.h"
#include "Platform/scene/values/Curve.h"

namespace Korrin::Client {

void PlaceAt(Object& ui, const Vector3& world) {
    const auto* const base = Base3D::Instance();
    if (!base) return;
    const Vector3 place = base->CameraManager().TargetCamera().WorldToScreen(world);
    const Vector3 pixel(std::round(place.x), std::round(place.y));
    // The rectangle gives its place back a little changed. That would be a new picture in every frame.
    if ((ui.Position() - pixel).Length() > 0.1f) ui.SetPosition(pixel);
}

void ScaleWithZoom(Object& ui, const Platform::Curve& size) {
    const auto* const base = Base3D::Instance();
    if (!base) return;
    const float scale = size.Evaluate(base->CameraManager().GetZoomFactor());
    ui.SetLocalScale({scale, scale, 1});
}

}  // namespace Korrin::Client

#include "Client/base/screens/OverBuilding.h"

#include <algorithm>
#include <cmath>

#include "Client/base/Base3D.h"
#include "Client/base/BaseCameraControl.h"
#include "Client/screens/HUD.h"
#include "Platform/scene/values/Curve.h"

namespace Korrin::Client {

void PlaceAt(Object& ui, const Vector3& world, float height) {
    const auto* const base = Base3D::Instance();
    if (!base) return;
    Vector3 place = base->CameraManager().TargetCamera().WorldToScreen(world);
    if (height > 0 && HUD::Created()) {
        constexpr float gap = 3;
        const float highest = HUD::Instance()->GetTopOfView() - gap - height;
        place.y = std::clamp(highest, place.y - height * 2 / 3, place.y);
    }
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

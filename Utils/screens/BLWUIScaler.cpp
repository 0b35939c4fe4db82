#include "Utils/screens/BLWUIScaler.h"

#include <algorithm>

#include "Platform/scene/canvas/CanvasScaler.h"
#include "Platform/scene/world/Camera.h"

namespace Brellow::Utils {

using Korrin::Platform::Camera;
using Korrin::Platform::CanvasScaler;

void BLWUIScaler::Describe(Description<BLWUIScaler>& is) {
    is.Field("m_referenceHeight", &BLWUIScaler::m_referenceHeight);
    is.Field("m_scaleFactor", &BLWUIScaler::m_scaleFactor);
}

void BLWUIScaler::OnEnable() {
    const Camera* const camera = Camera::Main();
    auto* const scaler = Owner().Find<CanvasScaler>();
    if (camera && scaler) scaler->UseConstantPixelSize(std::min(1.0f, camera->PixelSize().y / m_referenceHeight));
}

}  // namespace Brellow::Utils

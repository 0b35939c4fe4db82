#include "Utils/screens/BLWUIReverseScaler.h"

#include "Utils/screens/BLWUIScaler.h"

namespace Brellow::Utils {

void BLWUIReverseScaler::Describe(Description<BLWUIReverseScaler>& is) {
    is.Field("m_scaleFactor", &BLWUIReverseScaler::m_scaleFactor);
}

void BLWUIReverseScaler::OnEnable() {
    if (m_originalScale == Vector3()) m_originalScale = Owner().LocalScale();
    const auto* const scaler = Owner().FindAbove<BLWUIScaler>();
    if (scaler && scaler->ScaleFactor() < 0.98f)
        Owner().SetLocalScale(m_originalScale / scaler->ScaleFactor() * m_scaleFactor);
    else
        Restore();
}

void BLWUIReverseScaler::Restore() {
    if (m_originalScale != Vector3()) Owner().SetLocalScale(m_originalScale);
}

}  // namespace Brellow::Utils

#include "Utils/screens/BLWSafeAreaMasker.h"

#include "Platform/scene/Stage.h"
#include "Utils/screens/BLWSafeArea.h"

namespace Brellow::Utils {

void BLWSafeAreaMasker::Describe(Description<BLWSafeAreaMasker>& is) {
    is.Field("m_mask", &BLWSafeAreaMasker::m_mask);
    is.Field("m_image", &BLWSafeAreaMasker::m_image);
}

void BLWSafeAreaMasker::OnFrame() {
    const Vector2 safe(static_cast<float>(BLWSafeArea::ScreenWidth()), static_cast<float>(BLWSafeArea::ScreenHeight()));
    const bool isSmaller = safe != Korrin::Platform::Stage::Current().ScreenSize();
    if (m_mask) m_mask->SetEnabled(isSmaller);
    if (m_image) m_image->SetEnabled(isSmaller);
}

}  // namespace Brellow::Utils

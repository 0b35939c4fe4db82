#include "Utils/screens/BLWUnsafeArea.h"

#include "Platform/scene/Stage.h"
#include "Utils/screens/BLWSafeArea.h"

namespace Brellow::Utils {

using Korrin::Bind;

void BLWUnsafeArea::OnStart() {
    m_rectTransform = Owner().Rect();
    m_canvas = Owner().FindAbove<Korrin::Platform::Canvas>();
    BLWSafeArea::OnSafeAreaChanged().Add(Bind<&BLWUnsafeArea::UpdateSize>(this));
    UpdateSize();
}

void BLWUnsafeArea::OnDestroy() { BLWSafeArea::OnSafeAreaChanged().Remove(Bind<&BLWUnsafeArea::UpdateSize>(this)); }

void BLWUnsafeArea::UpdateSize() {
    if (!m_rectTransform || !m_canvas) return;
    const float pixel = 1 / m_canvas->ScaleFactor();
    const Rect& safe = BLWSafeArea::SafeArea();
    m_rectTransform->SetOffsetMin(-safe.Min() * pixel);
    m_rectTransform->SetOffsetMax((Korrin::Platform::Stage::Current().ScreenSize() - safe.Max()) * pixel);
}

}  // namespace Brellow::Utils

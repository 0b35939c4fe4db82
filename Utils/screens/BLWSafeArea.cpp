#include "Utils/screens/BLWSafeArea.h"

#include <cmath>

#include "Base/Numbers.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/canvas/CanvasScaler.h"
#include "Utils/Upward.h"

namespace Brellow::Utils {

using Korrin::ToInt32;
using Korrin::Platform::CanvasScaler;
using Korrin::Platform::Stage;

void BLWSafeArea::Describe(Description<BLWSafeArea>& is) { is.Field("m_panels", &BLWSafeArea::m_panels); }

Korrin::Event<>& BLWSafeArea::OnSafeAreaChanged() {
    static Korrin::Event<> changed;
    return changed;
}

Rect BLWSafeArea::GetSafeArea() { return Stage::Current().SafeArea(); }

void BLWSafeArea::OnWake() {
    SingletonBehaviour::OnWake();
    SetInstance(this);  // the one of the newest scene counts
    if (Upward::Current().isReady()) Init();
}

void BLWSafeArea::Init() {
    const Vector2 screen = Stage::Current().ScreenSize();
    auto* const scaler = Owner().Find<CanvasScaler>();
    if (scaler && screen.x > screen.y) scaler->SetMatch(1);
    OnFrame();
}

void BLWSafeArea::OnFrame() {
    const Rect area = GetSafeArea();
    if (area != sm_currentSafeArea || !m_isFitted) ApplySafeArea(area);
}

void BLWSafeArea::ApplySafeArea(const Rect& area) {
    const Vector2 screen = Stage::Current().ScreenSize();
    for (const Ref<UiRect>& panel : m_panels) {
        if (!panel) continue;
        panel->SetAnchorMin({area.x / screen.x, area.y / screen.y});
        panel->SetAnchorMax({area.Max().x / screen.x, area.Max().y / screen.y});
    }
    m_isFitted = true;
    sm_currentSafeArea = area;
    sm_screenWidth = ToInt32(std::ceil(area.width));
    sm_screenHeight = ToInt32(std::ceil(area.height));
    OnSafeAreaChanged().Raise();
}

Vector2 BLWSafeArea::AdjustMousePosition(Vector2 screen, const UiRect& rect) {
    const Vector2 local = rect.ScreenToLocal(screen);
    return {(local.x / rect.Width() + 0.5f) * static_cast<float>(sm_screenWidth),
            (local.y / rect.Height() + 0.5f) * static_cast<float>(sm_screenHeight)};
}

Vector3 BLWSafeArea::ScreenPosToSafePos(const Vector3& screen) {
    return {screen.x - sm_currentSafeArea.x, screen.y - sm_currentSafeArea.y, screen.z};
}

}  // namespace Brellow::Utils

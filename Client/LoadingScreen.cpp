#include "Client/LoadingScreen.h"

#include "Platform/scene/canvas/Image.h"

namespace Korrin::Client {

void LoadingScreen::Describe(Description<LoadingScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_progress", &LoadingScreen::m_progress);
}

void LoadingScreen::Open() {
    if (BLWScreenManager::Show(ScreenID::Loading)) Reach(s_step);
}

void LoadingScreen::Reach(Step step) {
    s_step = step;
    constexpr float steps = static_cast<float>(Step::Game) + 1;
    const auto* const screen = dynamic_cast<LoadingScreen*>(BLWScreenManager::GetOpenScreen(ScreenID::Loading));
    if (screen && screen->m_progress) screen->m_progress->SetFillAmount(static_cast<float>(step) / steps);
}

}  // namespace Korrin::Client

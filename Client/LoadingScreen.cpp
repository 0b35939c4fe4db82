#include "Client/LoadingScreen.h"

#include "Platform/scene/canvas/Image.h"

namespace Korrin::Client {

void LoadingScreen::Describe(Description<LoadingScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_progress", &LoadingScreen::m_progress);
}

void LoadingScreen::Open(float progress) {
    if (auto* const screen = BLWScreenManager::Show<LoadingScreen>(ScreenID::Loading)) screen->SetProgress(progress);
}
void LoadingScreen::SetProgress(float progress) { m_progress->SetFillAmount(progress); }

}  // namespace Korrin::Client

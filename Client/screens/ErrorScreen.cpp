#include "Client/screens/ErrorScreen.h"

#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

void ErrorScreen::Describe(Description<ErrorScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_label", &ErrorScreen::m_label);
}

void ErrorScreen::Open(const std::string& errorMsg) {
    if (auto* const screen = BLWScreenManager::Show<ErrorScreen>(ScreenID::ErrorScreen)) screen->Init(errorMsg);
}

void ErrorScreen::Init(const std::string& errorMsg) {
    if (m_label) m_label->SetLabel(errorMsg);
}

}  // namespace Korrin::Client

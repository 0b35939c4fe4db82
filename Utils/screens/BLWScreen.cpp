#include "Utils/screens/BLWScreen.h"

#include "Utils/screens/BLWScreenManager.h"
#include "Utils/screens/ScreenMotion.h"

namespace Brellow::Utils {

void BLWScreen::Describe(Description<BLWScreen>& is) {
    is.Field("m_fullScreen", &BLWScreen::m_fullScreen);
    is.Field("m_allowGarbageCollect", &BLWScreen::m_allowGarbageCollect);
    is.Field("m_showHud", &BLWScreen::m_showHud);
    is.Field("m_showResources", &BLWScreen::m_showResources);
    is.Operation("HideMe", &BLWScreen::HideMe);
    is.Operation("CloseClicked", &BLWScreen::CloseClicked);
}

void BLWScreen::HideMe() { BLWScreenManager::Hide(m_screenID); }

int BLWScreen::CompareTo(const BLWScreen& other) const {
    return (m_screenID > other.m_screenID) - (m_screenID < other.m_screenID);
}

void BLWScreen::Hide() {
    auto* const motion = Owner().Find<ScreenMotion>();
    if (motion && motion->IsRunning())
        motion->Leave();
    else
        Owner().SetActive(false);
}

}  // namespace Brellow::Utils

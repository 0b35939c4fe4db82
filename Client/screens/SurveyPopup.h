// Asks the player to answer some questions on a web page.
#pragma once
#include "Client/core/Core.h"

namespace Korrin::Client {

class SurveyPopup : public BLWScreen {
public:
    static void Open() { BLWScreenManager::Show(ScreenID::SurveyPopup); }
    static void Describe(Description<SurveyPopup>& is) {
        is.Inherits<BLWScreen>();
        is.Operation("OpenSurvey", &SurveyPopup::OpenSurvey);
    }

private:
    void OpenSurvey() {
        Core::OpenSurvey();
        HideMe();
    }
};

}  // namespace Korrin::Client

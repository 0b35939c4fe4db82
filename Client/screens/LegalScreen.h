// The way to the terms of service and the privacy policy.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Client {

class LegalScreen : public BLWScreen {
public:
    static void Open() { BLWScreenManager::Show(ScreenID::LegalScreen); }
    static void Describe(Description<LegalScreen>& is);

    void TermsAndPrivacyClicked();
};

}  // namespace Korrin::Client

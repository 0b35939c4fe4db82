/*
 * Answers the button by opening the privacy pages named in the build settings, in the current
 * language.
 */
#include "Client/screens/LegalScreen.h"

#include "Base/Log.h"
#include "Client/core/BuildSettings.h"
#include "Client/core/Core.h"
#include "Client/core/LS.h"
#include "CloudSdk/services/PrivacyWeb.h"
#include "CloudSdk/session/Session.h"

namespace Korrin::Client {

void LegalScreen::Describe(Description<LegalScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Operation("TermsAndPrivacyClicked", &LegalScreen::TermsAndPrivacyClicked);
}

void LegalScreen::TermsAndPrivacyClicked() {
    // The session is dereferenced below, so without one the tap ends here, with a log entry and no
    // page.
    if (!Core::OstrelSession()) return Log(LogLevel::Error, "Without a cloud session there are no terms to show");
    Nimbo::PrivacyWeb::OpenCustom(*Core::OstrelSession(), LS::GetLanguage(), BuildSettings::PrivacyPages);
}

}  // namespace Korrin::Client

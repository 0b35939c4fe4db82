#include "Client/account/PrivacyScreen.h"

#include "Base/Errors.h"
#include "Base/Log.h"
#include "Client/Bootstrap.h"
#include "Client/Later.h"
#include "Client/core/Core.h"
#include "CloudSdk/session/Session.h"
#include "Platform/device/Device.h"

namespace Korrin::Client {

using Nimbo::Consents;

namespace {

void SendAnswer(const Consents::Consent& consent) {
    if (!Core::OstrelSession()) return Log(LogLevel::Error, "Without a cloud session nobody hears of the consent");
    const std::stop_token login = Bootstrap::Instance()->CurrentLogin();
    const auto service = Consents::New(*Core::OstrelSession());
    service->UpdateAnswer(consent.Id(), consent.Version(), Consents::Answer::Yes,
                          Later(login, [service] { Bootstrap::Instance()->ContinueAfterConnection(); }),
                          Later(login, [service](Consents::ErrorCode errorCode, const std::string& message) {
                              Log(LogLevel::Error, "OnError {code} {message}", errorCode, message);
                          }));
}

}  // namespace

void PrivacyScreen::Describe(Description<PrivacyScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Operation("OnAcceptClicked", &PrivacyScreen::OnAcceptClicked);
    is.Operation("OnEulaReadClicked", &PrivacyScreen::OnEulaReadClicked);
    is.Operation("OnGdprReadClicked", &PrivacyScreen::OnGdprReadClicked);
}

void PrivacyScreen::Open(const Consents::Consent& consent) {
    if (auto* const screen = BLWScreenManager::Show<PrivacyScreen>(ScreenID::PrivacyPopup)) screen->Init(consent);
}

void PrivacyScreen::Init(const Consents::Consent& consent) { m_consent.emplace(consent); }

void PrivacyScreen::OnAcceptClicked() {
    auto& preferences = Platform::Device::Current().Preferences();
    preferences.SetText("GDPRApproved", "true");
    Guarded("The consent", [&] { preferences.Save(); });
    if (m_consent) Guarded("The consent", [&] { SendAnswer(*m_consent); });
    HideMe();
}
void PrivacyScreen::OnEulaReadClicked() { Log(LogLevel::Error, "OnEulaReadClicked"); }
void PrivacyScreen::OnGdprReadClicked() { Log(LogLevel::Error, "OnGdprReadClicked"); }

}  // namespace Korrin::Client

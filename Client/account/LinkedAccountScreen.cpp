#include "Client/account/LinkedAccountScreen.h"

#include <algorithm>

#include "Base/Errors.h"
#include "Base/Log.h"
#include "Client/Bootstrap.h"
#include "Client/account/AccountConflict.h"
#include "Client/core/AnalyticsHub.h"
#include "Client/core/LS.h"
#include "Login/IdentityManager.h"
#include "Utils/widgets/BLWButton.h"

namespace Korrin::Client {

using Login::ConflictResolutionBehavior;
using Login::LinkResult;

void LinkedAccountScreen::Describe(Description<LinkedAccountScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_facebook", &LinkedAccountScreen::m_facebook);
    is.Field("m_osSpecific", &LinkedAccountScreen::m_osSpecific);
    is.Field("m_facebookButton", &LinkedAccountScreen::m_facebookButton);
    is.Field("m_osSpecificButton", &LinkedAccountScreen::m_osSpecificButton);
    is.Operation("OnFacebookClicked", &LinkedAccountScreen::OnFacebookClicked);
    is.Operation("OnOsSpecificClicked", &LinkedAccountScreen::OnOsSpecificClicked);
}

// ---- what is linked ----

void LinkedAccountScreen::Fill() {
    m_osSpecific->SetActive(false);
    m_facebook->SetActive(false);
    const auto& manager = Bootstrap::Instance()->IdentityMgr();
    if (!manager) return;
    const auto show = [](Object& row, BLWButton& button, bool isLinked) {
        Log(LogLevel::Information, "InitializeButton {name}", button.Owner().Name());
        row.SetActive(true);
        button.Layout()->ActivateLayout(isLinked ? "on" : "off");
        button.SetLabel(LS::Get(isLinked ? "generic.button.on" : "generic.button.off"));
    };
    for (const auto& [type, state, isLinked] : manager->State()) {
        if (type == ProviderType::GooglePlay || type == ProviderType::GameCenter)
            show(*m_osSpecific, *m_osSpecificButton, isLinked);
        if (type == ProviderType::Facebook) show(*m_facebook, *m_facebookButton, isLinked);
    }
}

// ---- linking and unlinking ----

void LinkedAccountScreen::OnFacebookClicked() { Toggle(ProviderType::Facebook); }
void LinkedAccountScreen::OnOsSpecificClicked() { Toggle(ProviderType::GooglePlay); }

void LinkedAccountScreen::Toggle(ProviderType type) {
    Log(LogLevel::Information, "ToggleProvider({type})", type);
    const auto player = Bootstrap::Instance()->PlayerId();
    if (!player || !Bootstrap::Instance()->IdentityMgr()) return;  // a login is under way
    Detach(ToggleProvider(Ref<LinkedAccountScreen>(this), type, static_cast<std::uint64_t>(*player)),
           "linking an identity");
}

Task<> LinkedAccountScreen::ToggleProvider(Ref<LinkedAccountScreen> screen, ProviderType type, std::uint64_t playerId) {
    const auto manager = Bootstrap::Instance()->IdentityMgr();
    const std::stop_token login = Bootstrap::Instance()->CurrentLogin();
    try {
        const auto states = manager->State();
        const auto entry = std::ranges::find(states, type, &Login::IdentityManager::ProviderStatus::Type);
        if (entry == states.end()) co_return;
        std::vector<Protobuf::Login::AccountSummary> conflict;
        if (entry->IsLinked) {
            const auto unlinking = manager->UnlinkProviderAsync(type, playerId);
            co_await unlinking;
        } else {
            const auto linking =
                manager->LinkProviderAsync(type, playerId, playerId, ConflictResolutionBehavior::NoAction);
            const LinkResult result = co_await linking;
            if (const auto* const accounts = result.As<LinkResult::Conflict>()) conflict = accounts->Accounts;
        }
        ThrowIfStopped(login);
        if (screen) screen->Fill();
        if (!conflict.empty()) AccountConflict::Ask(conflict);
    } catch (const Cancelled&) {
        // Another login has begun.
    } catch (...) {
        AnalyticsHub::LogException(DescribeError(std::current_exception()));
    }
}

}  // namespace Korrin::Client

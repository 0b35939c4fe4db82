// By which identities the player finds back to the account from another device.
#pragma once
#include "Base/Task.h"
#include "Client/core/Names.h"
#include "Login/IIdentityProvider.h"

namespace Korrin::Client {

class LinkedAccountScreen : public BLWScreen {
public:
    static void Open() { BLWScreenManager::Show(ScreenID::LinkedAccounts); }
    static void Describe(Description<LinkedAccountScreen>& is);

    void OnFacebookClicked();
    void OnOsSpecificClicked();

    void Show() override { Fill(); }

private:
    using ProviderType = Login::ProviderType;

    void Fill();
    void Toggle(ProviderType type);
    // Outlives the screen.
    static Task<> ToggleProvider(Ref<LinkedAccountScreen> screen, ProviderType type, std::uint64_t playerId);

    Ref<Object> m_facebook;
    Ref<Object> m_osSpecific;
    Ref<BLWButton> m_facebookButton;
    Ref<BLWButton> m_osSpecificButton;
};

}  // namespace Korrin::Client

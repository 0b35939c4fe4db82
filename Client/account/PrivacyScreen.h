// Asks for the player's consent, and goes on to the game with it.
#pragma once
#include <optional>

#include "Client/core/Names.h"
#include "CloudSdk/services/Consents.h"

namespace Korrin::Client {

class PrivacyScreen : public BLWScreen {
public:
    static void Describe(Description<PrivacyScreen>& is);

    static void Open(const Nimbo::Consents::Consent& consent);  // that is to be answered

    void OnAcceptClicked();
    void OnEulaReadClicked();
    void OnGdprReadClicked();

private:
    void Init(const Nimbo::Consents::Consent& consent);

    std::optional<Nimbo::Consents::Consent> m_consent;
};

}  // namespace Korrin::Client

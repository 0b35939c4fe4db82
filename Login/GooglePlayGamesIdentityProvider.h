// The player's identity at Google Play Games. A sign-in that does not succeed leaves the provider without an identity,
// and is no failure.
#pragma once
#include <optional>

#include "Login/IIdentityProvider.h"

namespace Korrin::Login {

class GooglePlayGamesIdentityProvider : public IIdentityProvider {
public:
    ProviderType Type() const override { return ProviderType::GooglePlay; }
    Identifier GetIdentifier() const override;
    Text PublicUserName() const override;
    // Both ask the player when the silent sign-in does not succeed.
    Task<> Startup(FakePauseDelegate fakingPause, std::stop_token cancel) override;
    Task<> Signin(FakePauseDelegate fakingPause, std::stop_token cancel) override;
    Task<> Signout(std::stop_token cancel) override;

private:
    Text m_authId;
    std::optional<Protobuf::Login::GooglePlayRequest> m_googlePlayRequest;
};

}  // namespace Korrin::Login

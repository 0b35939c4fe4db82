// The player's identity at Facebook.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "Login/IIdentityProvider.h"
#include "Platform/device/IFacebook.h"

namespace Korrin::Login {

class FacebookIdentityProvider : public IIdentityProvider {
public:
    static inline const std::vector<std::string> DefaultPermissions{"public_profile"};

    // Raises OutOfRange for a blank id, which means that there is no Facebook here, and for a list without permissions.
    explicit FacebookIdentityProvider(std::string appId, std::vector<std::string> permissions = DefaultPermissions);

    ProviderType Type() const override { return ProviderType::Facebook; }
    Identifier GetIdentifier() const override;
    Text PublicUserName() const override { return {}; }
    Task<> Startup(FakePauseDelegate fakingPause, std::stop_token cancel) override;
    // Fails when the player cancels the dialog.
    Task<> Signin(FakePauseDelegate fakingPause, std::stop_token cancel) override;
    Task<> Signout(std::stop_token cancel) override;

private:
    Task<> Initialise(FakePauseDelegate fakingPause) const;
    Task<Platform::FacebookToken> LogIn() const;
    void TakeOver(const std::optional<Platform::FacebookToken>& token);

    const std::string m_appId;
    const std::vector<std::string> m_permissions;
    Text m_authId;
    std::optional<Protobuf::Login::FacebookRequest> m_facebookRequest;
};

}  // namespace Korrin::Login

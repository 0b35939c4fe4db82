// The identity that every installation has: a secret made at its first start. Several players can share a device, each
// with a number of their own.
#pragma once
#include <cstdint>
#include <string>

#include "Login/IIdentityProvider.h"

namespace Korrin::Login {

class InstallationIdentityProvider : public IIdentityProvider {
public:
    explicit InstallationIdentityProvider(std::int32_t playerNumber) : m_playerNumber(playerNumber) {}

    // The secret of this player number: 32 random bytes and the number. It is made when there is none that can be read.
    static std::string GetInstallationID(std::int32_t playerNumber);
    // Forgets the secrets of the player numbers 0 to 3. Accounts with no other identity are lost with them.
    static void ResetInstallationID();
    static std::string GetKeychainID();

    ProviderType Type() const override { return ProviderType::InstallationId; }
    Identifier GetIdentifier() const override;
    Text PublicUserName() const override { return {}; }
    Task<> Startup(FakePauseDelegate, std::stop_token) override { co_return; }
    Task<> Signin(FakePauseDelegate, std::stop_token) override { co_return; }
    Task<> Signout(std::stop_token) override { co_return; }

private:
    const std::int32_t m_playerNumber;
};

}  // namespace Korrin::Login

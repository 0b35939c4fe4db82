// Credentials for each network, from what its own sign-in gave.
#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "CloudSdk/native/Service.h"
#include "CloudSdk/session/NetworkCredentials.h"

namespace Nimbo {

namespace BrellowAccountNetworkCredentialsBuilder {
NetworkCredentials Create(const OptionalText& email, const OptionalText& password);
}
namespace GoogleNetworkCredentialsBuilder {
NetworkCredentials Create(const OptionalText& googleAppClientId, const OptionalText& googleAppClientSecret,
                          const OptionalText& googleServerAuthorizationCode, const OptionalText& googleRedirectUri);
NetworkCredentials Create(const OptionalText& googleAppClientId, const OptionalText& googleAccessToken);
}  // namespace GoogleNetworkCredentialsBuilder
namespace FacebookNetworkCredentialsBuilder {
NetworkCredentials Create(const OptionalText& facebookAccessToken);
}
namespace DummyNetworkCredentialsBuilder {
NetworkCredentials Create(const OptionalText& id);
}

// The only one that can also sign the player in.
class GameCenterNetworkCredentialsBuilder : public Service {
public:
    using AuthenticateSuccessCallback = Callback<"GameCenterNetworkCredentialsBuilder.AuthenticateSuccessCallback",
                                                 void(NetworkCredentials credentials)>;
    using AuthenticateFailureCallback =
        Callback<"GameCenterNetworkCredentialsBuilder.AuthenticateFailureCallback", void(const std::string& message)>;

    static NetworkCredentials Create(const OptionalText& playerId, const OptionalText& bundleId,
                                     const OptionalText& salt, const OptionalText& publicKeyUrl,
                                     const OptionalText& signature, std::uint64_t timestamp);

    static std::shared_ptr<GameCenterNetworkCredentialsBuilder> New();
    explicit GameCenterNetworkCredentialsBuilder(Created created);

    void Authenticate(AuthenticateSuccessCallback successCallback, AuthenticateFailureCallback failureCallback);
};

}  // namespace Nimbo

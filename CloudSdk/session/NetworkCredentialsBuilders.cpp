#include "CloudSdk/session/NetworkCredentialsBuilders.h"

#include "CloudSdk/native/Receive.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

NetworkCredentials BrellowAccountNetworkCredentialsBuilder::Create(const OptionalText& email,
                                                                   const OptionalText& password) {
    return NetworkCredentials(BrellowAccountNetworkCredentialsBuilder_Create(email, password));
}

NetworkCredentials GoogleNetworkCredentialsBuilder::Create(const OptionalText& googleAppClientId,
                                                           const OptionalText& googleAppClientSecret,
                                                           const OptionalText& googleServerAuthorizationCode,
                                                           const OptionalText& googleRedirectUri) {
    return NetworkCredentials(GoogleNetworkCredentialsBuilder_Create_0(
        googleAppClientId, googleAppClientSecret, googleServerAuthorizationCode, googleRedirectUri));
}
NetworkCredentials GoogleNetworkCredentialsBuilder::Create(const OptionalText& googleAppClientId,
                                                           const OptionalText& googleAccessToken) {
    return NetworkCredentials(GoogleNetworkCredentialsBuilder_Create_1(googleAppClientId, googleAccessToken));
}

NetworkCredentials FacebookNetworkCredentialsBuilder::Create(const OptionalText& facebookAccessToken) {
    return NetworkCredentials(FacebookNetworkCredentialsBuilder_Create(facebookAccessToken));
}

NetworkCredentials DummyNetworkCredentialsBuilder::Create(const OptionalText& id) {
    return NetworkCredentials(DummyNetworkCredentialsBuilder_Create(id));
}

NetworkCredentials GameCenterNetworkCredentialsBuilder::Create(const OptionalText& playerId,
                                                               const OptionalText& bundleId, const OptionalText& salt,
                                                               const OptionalText& publicKeyUrl,
                                                               const OptionalText& signature, std::uint64_t timestamp) {
    return NetworkCredentials(
        GameCenterNetworkCredentialsBuilder_Create(playerId, bundleId, salt, publicKeyUrl, signature, timestamp));
}

std::shared_ptr<GameCenterNetworkCredentialsBuilder> GameCenterNetworkCredentialsBuilder::New() {
    return std::make_shared<GameCenterNetworkCredentialsBuilder>(new_GameCenterNetworkCredentialsBuilder());
}
GameCenterNetworkCredentialsBuilder::GameCenterNetworkCredentialsBuilder(Created created)
    : Service("GameCenterNetworkCredentialsBuilder", created, delete_GameCenterNetworkCredentialsBuilder) {
    GameCenterNetworkCredentialsBuilder_director_connect(*this, Receive<AuthenticateSuccessCallback>,
                                                         Receive<AuthenticateFailureCallback>);
}

void GameCenterNetworkCredentialsBuilder::Authenticate(AuthenticateSuccessCallback successCallback,
                                                       AuthenticateFailureCallback failureCallback) {
    const Abi::CallId call = AddPendingCallback(std::move(successCallback), std::move(failureCallback));
    GameCenterNetworkCredentialsBuilder_Authenticate(*this, call, call);
}

}  // namespace Nimbo

// Signs the player in to the login service, and links identities to the account.
//
//     auto manager = std::make_shared<IdentityManager>(IdentityManagerSettings{...});
//     const auto initialising = manager->InitializeAsync(cancel);
//     const auto loggingIn = manager->Login("Ada", cancel);
//     const LoginResponse reply = co_await loggingIn;
//     connection.BeginConnect(Client::LoginExt::GetConnectParams(reply));
//
// One manager serves one attempt to log in. The next attempt has a manager of its own, made after the Dispose() of this
// one. The tokens that the service gives stay with the persistence, by the name of the environment, and prove the
// identities in later runs.
//
// Main thread only. Every operation may be begun while others run; each keeps the manager alive until it has ended.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <stop_token>
#include <string>
#include <string_view>
#include <vector>

#include "Base/IHttpClient.h"
#include "Base/OrderedMap.h"
#include "Base/Task.h"
#include "Login/IIdentityPersistence.h"
#include "Login/IIdentityProvider.h"
#include "Login/LinkResult.h"

namespace Korrin::Login {

using Protobuf::Login::ConflictResolutionBehavior;
using Protobuf::Login::DeviceDetails;
using Protobuf::Login::LoginResponse;

struct IdentityManagerSettings {
    std::string loginBaseUri{};  // see LoginExt::GetLoginBase
    std::string environment{};
    std::vector<std::shared_ptr<IIdentityProvider>> providers{};  // at least one, each of another type
    std::shared_ptr<IIdentityPersistence> persistence{};
    Text appEnv{};  // describes the app to the cloud services
    DeviceDetails deviceDetails{};
    std::string version{};
    Text minimumServerVersion{};
    Text buildTag{};
    Text buildSignature{};
    std::shared_ptr<IHttpClient> httpClient{};  // the device's when there is none
};

class IdentityManager : public std::enable_shared_from_this<IdentityManager> {
public:
    // Raises ArgumentError when the providers are not as stated. Stored identities that can't be read are given up.
    explicit IdentityManager(IdentityManagerSettings settings);

    // Ends what still runs, as cancelled. From then on the manager neither changes nor saves the identities.
    void Dispose() { m_disposal.request_stop(); }

    // Starts every provider. It never fails: what can't be started is left out of the login. A start-up that was
    // cancelled begins anew with the next call.
    Task<> InitializeAsync(std::stop_token cancel = {});

    struct ProviderStatus {
        ProviderType Type;
        ProviderState State;
        bool IsLinked;  // the login service has given a token for it
    };
    std::vector<ProviderStatus> State() const;
    bool HasLinkedIdentifiers() const;
    std::vector<std::string> PublicUserNames() const;

    // The service's answer, whatever its status says. Fails when there is none that can be read, and as cancelled.
    Task<LoginResponse> Login(Text initialUserName, std::stop_token cancel = {});
    Task<LoginResponse> Login(bool createAccount, std::optional<std::uint64_t> preferredUserId,
                              std::optional<ConflictResolutionBehavior> conflictResolution, Text initialUserName,
                              std::stop_token cancel = {});

    // Signs the player in at the provider and has the identity linked to the account. Fails as Login() does.
    Task<LinkResult> LinkProviderAsync(ProviderType type, std::uint64_t currentPlayerId,
                                       std::optional<std::uint64_t> preferredPlayerId,
                                       ConflictResolutionBehavior conflictResolution, std::stop_token cancel = {});
    // False when the service refuses: then this manager takes the provider for unlinked, and the next one knows its
    // token again.
    Task<bool> UnlinkProviderAsync(ProviderType type, std::uint64_t currentPlayerId, std::stop_token cancel = {});

    FakePauseDelegate FakePause;  // passed on to the providers

private:
    struct Provider {
        bool IsLinked() const;
        bool IsUsable() const;
        Identifier GetIdentifier() const;        // the provider's, or else the one that the service knows
        Identifier GetLinkedIdentifier() const;  // the one that the service knows
        void Serialize(const std::string& environment, IdentityStorage& storage) const;

        std::shared_ptr<IIdentityProvider> provider;
        // A pair: the service gave this token for this id. The provider may have somebody else meanwhile.
        Text storedAuthId{};
        Text authToken{};
        ProviderState state = ProviderState::Pending;
        std::optional<Task<>> loadTask{};    // while it starts
        std::optional<Task<>> changeTask{};  // while it is linked or unlinked
    };

    Task<> InitializeProviderAsync(ProviderType type, std::stop_token cancel);
    Task<> StartUp(Provider& entry, std::stop_token cancel);
    FakePauseDelegate FakingPause();

    template <class Request>
    Task<HttpReply> Post(std::string_view operation, const Request& request, std::stop_token cancel);
    Task<HttpReply> Send(HttpRequest request, std::stop_token cancel);

    // Until this is gone, others wait who want to link or unlink the provider.
    static Task<std::shared_ptr<void>> BeginChange(Provider& entry);

    void StoreTokens(const std::vector<Protobuf::Login::IdentifierToken>& tokens, const std::vector<Identifier>& sent);
    void StoreToken(Provider& entry, Text authId, Text token);

    const IdentityManagerSettings m_settings;
    const std::shared_ptr<IHttpClient> m_http;
    IdentityStorage m_storage;  // of all environments, as it was loaded and since changed
    OrderedMap<ProviderType, Provider> m_providers;
    std::stop_source m_disposal;
};

}  // namespace Korrin::Login

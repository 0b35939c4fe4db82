#include "Login/IdentityManager.h"

#include <algorithm>

#include "Base/Errors.h"
#include "Base/Log.h"
#include "Login/ProtobufContent.h"
#include "Platform/device/Device.h"
#include "ServerFramework/Base/Exceptions.h"

namespace Korrin::Login {
namespace {

using Protobuf::Login::LinkRequest;
using Protobuf::Login::LinkResponse;
using Protobuf::Login::LinkStatus;
using Protobuf::Login::LoginRequest;
using Protobuf::Login::UnlinkRequest;
using Utility::ProtobufContent::ReadAsProtobuf;

bool IsBlank(const Text& text) { return !text || Trim(*text).empty(); }

// Stopped with either of two tokens.
class EitherStop {
public:
    EitherStop(std::stop_token one, std::stop_token other)
        : m_onOne(std::move(one), Stop{m_source}), m_onOther(std::move(other), Stop{m_source}) {}
    std::stop_token Token() const { return m_source.get_token(); }

private:
    struct Stop {
        std::stop_source source;
        void operator()() { source.request_stop(); }
    };
    std::stop_source m_source;
    std::stop_callback<Stop> m_onOne, m_onOther;
};

// ---- the stored identities ----

template <class V>
V* Find(std::vector<Records::Entry<V>>& entries, std::string_view key) {
    const auto found = std::ranges::find(entries, key, &Records::Entry<V>::key);
    return found == entries.end() ? nullptr : &found->value;
}
template <class V>
V& FindOrAdd(std::vector<Records::Entry<V>>& entries, const std::string& key) {
    if (V* const found = Find(entries, key)) return *found;
    return entries.emplace_back(Records::Entry<V>{.key = key}).value;
}

StoredIdentity* FindIdentity(IdentityStorage& storage, const std::string& environment, ProviderType type) {
    StoredIdentities* const stored = Find(storage.Environments, environment);
    return stored ? Find(stored->Identities, ToText(type)) : nullptr;
}

IdentityStorage LoadOrBeginAnew(IIdentityPersistence& persistence) {
    try {
        return persistence.Load();
    } catch (const FormatError&) {
        // The player can still log in: the installation is an identity of its own.
        Log(LogLevel::Warning, "The stored identities can't be read; starting without them");
        return {};
    }
}

}  // namespace

// ---- one provider ----

bool IdentityManager::Provider::IsLinked() const { return !IsBlank(authToken); }

bool IdentityManager::Provider::IsUsable() const {
    return provider->Type() == ProviderType::InstallationId || !IsBlank(GetIdentifier().auth_id);
}

Identifier IdentityManager::Provider::GetIdentifier() const {
    Identifier identifier = provider->GetIdentifier();
    if (!identifier.auth_id) identifier.auth_id = storedAuthId;
    if (identifier.auth_id.value_or("") == storedAuthId.value_or("")) identifier.auth_token = authToken;
    return identifier;
}

Identifier IdentityManager::Provider::GetLinkedIdentifier() const {
    Identifier current = GetIdentifier();
    if (current.auth_token == authToken) return current;
    return {.provider_type = provider->Type(), .auth_id = storedAuthId, .auth_token = authToken};
}

void IdentityManager::Provider::Serialize(const std::string& environment, IdentityStorage& storage) const {
    const std::string type = ToText(provider->Type());
    if (IsLinked()) {
        StoredIdentity& stored = FindOrAdd(FindOrAdd(storage.Environments, environment).Identities, type);
        stored.AuthId = storedAuthId;
        stored.AuthToken = authToken;
    } else if (StoredIdentities* const stored = Find(storage.Environments, environment)) {
        std::erase_if(stored->Identities, [&](const auto& entry) { return entry.key == type; });
    }
}

// ---- the manager ----

IdentityManager::IdentityManager(IdentityManagerSettings settings)
    : m_settings(std::move(settings)),
      m_http(m_settings.httpClient ? m_settings.httpClient : Platform::Device::Current().Http()),
      m_storage(LoadOrBeginAnew(*m_settings.persistence)) {
    for (const auto& provider : m_settings.providers) {
        if (!provider) throw ArgumentError("An identity provider is missing", "provider");
        Provider entry{.provider = provider};
        if (const auto* stored = FindIdentity(m_storage, m_settings.environment, provider->Type())) {
            entry.storedAuthId = stored->AuthId;
            entry.authToken = stored->AuthToken;
        }
        m_providers.Add(provider->Type(), std::move(entry));
    }
    if (m_settings.providers.empty()) throw ArgumentError("At least one identity provider is required", "providers");
}

std::vector<IdentityManager::ProviderStatus> IdentityManager::State() const {
    std::vector<ProviderStatus> states;
    for (const auto& [type, entry] : m_providers) states.push_back({type, entry.state, entry.IsLinked()});
    return states;
}

bool IdentityManager::HasLinkedIdentifiers() const {
    return std::ranges::any_of(m_providers, [](const auto& entry) { return entry.Value().IsLinked(); });
}

std::vector<std::string> IdentityManager::PublicUserNames() const {
    std::vector<std::string> names;
    for (const auto& [type, entry] : m_providers)
        if (const Text name = entry.provider->PublicUserName(); !IsBlank(name)) names.push_back(*name);
    return names;
}

// ---- starting the providers ----

Task<> IdentityManager::InitializeAsync(std::stop_token cancel) {
    const auto self = shared_from_this();
    std::vector<Task<>> startUps;
    for (const auto& [type, entry] : m_providers) startUps.push_back(InitializeProviderAsync(type, cancel));
    for (const Task<>& startUp : startUps) co_await startUp;
}

// Ends when the provider has started or can't. A start-up that somebody else cancelled is followed by another one: the
// first who has waited for it begins that, and the others wait again, unless they have cancelled meanwhile.
Task<> IdentityManager::InitializeProviderAsync(ProviderType type, std::stop_token cancel) {
    const auto self = shared_from_this();
    Provider* const entry = m_providers.Find(type);
    if (!entry) {
        Log(LogLevel::Information, "attempted to load provider {type} but it's not available", type);
        co_return;
    }
    while (entry->state == ProviderState::Loading) {
        const Task<> running = *entry->loadTask;
        co_await running;
        if (cancel.stop_requested()) co_return;
    }
    if (entry->state != ProviderState::Pending || m_disposal.stop_requested()) co_return;
    const auto startUp = StartUp(*entry, cancel);
    co_await startUp;
}

Task<> IdentityManager::StartUp(Provider& entry, std::stop_token cancel) {
    const auto self = shared_from_this();
    const ProviderType type = entry.provider->Type();
    const TaskSource<> ended;
    const EitherStop ending(std::move(cancel), m_disposal.get_token());
    Log(LogLevel::Information, "loading provider {type}", type);
    entry.state = ProviderState::Loading;
    entry.loadTask = ended.Get();
    ProviderState state = ProviderState::Loaded;
    try {
        const auto starting = entry.provider->Startup(FakingPause(), ending.Token());
        co_await starting;
        ThrowIfStopped(ending.Token());
        Log(LogLevel::Information, "finished loading provider {type}, auth id {authid}", type,
            entry.GetIdentifier().auth_id.value_or(""));
    } catch (const Cancelled&) {
        Log(LogLevel::Information, "loading provider {type} cancelled", type);
        state = ProviderState::Pending;
    } catch (...) {
        const auto error = std::current_exception();
        Log(LogLevel::Information, "loading provider {type} failed: {etype}: {message}", type,
            ServerFramework::ShortTypeName(error), DescribeError(error));
        state = ProviderState::NotAvailable;
    }
    entry.state = state;
    entry.loadTask.reset();
    ended.Set();
}

// A platform may keep the callback for as long as the program runs.
FakePauseDelegate IdentityManager::FakingPause() {
    return [manager = weak_from_this()] {
        const auto self = manager.lock();
        if (self && self->FakePause) self->FakePause();
    };
}

// ---- logging in ----

Task<LoginResponse> IdentityManager::Login(Text initialUserName, std::stop_token cancel) {
    return Login(true, {}, {}, std::move(initialUserName), std::move(cancel));
}

Task<LoginResponse> IdentityManager::Login(bool createAccount, std::optional<std::uint64_t> preferredUserId,
                                           std::optional<ConflictResolutionBehavior> conflictResolution,
                                           Text initialUserName, std::stop_token cancel) {
    const auto self = shared_from_this();
    LoginRequest request{.version = m_settings.version,
                         .ostrel_app_env_json_str = m_settings.appEnv,
                         .initial_user_name = std::move(initialUserName),
                         .disable_create = !createAccount,
                         .conflict_resolution = conflictResolution.value_or(ConflictResolutionBehavior::NoAction),
                         .preferred_user_id = preferredUserId,
                         .device_details = m_settings.deviceDetails,
                         .min_server_version = m_settings.minimumServerVersion,
                         .build_tag = m_settings.buildTag,
                         .build_signature = m_settings.buildSignature};
    std::vector<std::string> types;
    for (const auto& [type, entry] : m_providers) {
        if (!entry.IsUsable()) continue;
        request.identifiers.push_back(entry.GetIdentifier());
        types.push_back(ToText(type));
    }
    Log(LogLevel::Information, "logging in with providers [{providers}] and version {version}", Join(types, ", "),
        m_settings.version);

    const auto asking = Post("login", request, std::move(cancel));
    const HttpReply reply = co_await asking;
    const auto response = ReadAsProtobuf<LoginResponse>(*reply);
    Log(LogLevel::Information, "received {0} linked identifiers", response.linked_identifiers.size());
    StoreTokens(response.linked_identifiers, request.identifiers);
    co_return response;
}

// ---- linking ----

Task<LinkResult> IdentityManager::LinkProviderAsync(ProviderType type, std::uint64_t currentPlayerId,
                                                    std::optional<std::uint64_t> preferredPlayerId,
                                                    ConflictResolutionBehavior conflictResolution,
                                                    std::stop_token cancel) {
    const auto self = shared_from_this();
    const auto startUp = InitializeProviderAsync(type, cancel);
    co_await startUp;
    Provider* const entry = m_providers.Find(type);
    if (!entry || entry->state == ProviderState::NotAvailable) co_return LinkResult{LinkResult::NotAvailable()};
    const auto beginning = BeginChange(*entry);
    const auto change = co_await beginning;
    if (entry->IsLinked()) co_return LinkResult{LinkResult::Linked{false}};
    const EitherStop ending(cancel, m_disposal.get_token());
    ThrowIfStopped(ending.Token());

    try {
        const auto signingIn = entry->provider->Signin(FakingPause(), ending.Token());
        co_await signingIn;
    } catch (...) {
        ThrowIfStopped(ending.Token());
        const auto error = std::current_exception();
        Log(LogLevel::Information, "{provider} sign-in failed: {type}: {message}", type,
            ServerFramework::ShortTypeName(error), DescribeError(error));
        co_return LinkResult{LinkResult::UnknownError()};
    }

    LinkRequest request{.player_id = currentPlayerId,
                        .new_identifier = entry->GetIdentifier(),
                        .conflict_resolution = conflictResolution,
                        .preferred_user_id = preferredPlayerId};
    for (const auto& [otherType, other] : m_providers)
        if (other.IsLinked()) request.existing_identifiers.push_back(other.provider->GetIdentifier());
    const auto asking = Post("linkidentity", request, std::move(cancel));
    const HttpReply reply = co_await asking;
    const auto response = ReadAsProtobuf<LinkResponse>(*reply);

    StoreToken(*entry, request.new_identifier->auth_id,
               response.status == LinkStatus::Success ? response.auth_token : std::nullopt);
    switch (response.status) {
        case LinkStatus::Success:
            co_return LinkResult{LinkResult::Linked{response.login_required}};
        case LinkStatus::Conflict:
            co_return LinkResult{LinkResult::Conflict{response.conflicting_accounts}};
        case LinkStatus::BadIdentifier:
            co_return LinkResult{LinkResult::BadIdentifier()};
    }
    co_return LinkResult{LinkResult::UnknownError()};
}

Task<bool> IdentityManager::UnlinkProviderAsync(ProviderType type, std::uint64_t currentPlayerId,
                                                std::stop_token cancel) {
    const auto self = shared_from_this();
    const auto startUp = InitializeProviderAsync(type, cancel);
    co_await startUp;
    Provider* const entry = m_providers.Find(type);
    if (!entry) co_return true;
    const auto beginning = BeginChange(*entry);
    const auto change = co_await beginning;
    if (!entry->IsLinked()) co_return true;

    const UnlinkRequest request{.player_id = currentPlayerId, .identifier = entry->GetLinkedIdentifier()};
    // Without `cancel`: one would not know on which side the identity is still linked.
    const auto asking = Post("unlinkidentity", request, std::stop_token());
    const HttpReply reply = co_await asking;
    const auto signingOut = entry->provider->Signout(std::move(cancel));
    co_await signingOut;

    entry->state = ProviderState::Loaded;
    entry->authToken.reset();
    if (reply->IsSuccess()) StoreToken(*entry, {}, {});
    co_return reply->IsSuccess();
}

Task<std::shared_ptr<void>> IdentityManager::BeginChange(Provider& entry) {
    while (entry.changeTask) {
        const Task<> running = *entry.changeTask;
        co_await running;
    }
    const TaskSource<> ended;
    entry.changeTask = ended.Get();
    const auto end = [&entry, ended](void*) {
        entry.changeTask.reset();
        ended.Set();
    };
    co_return std::shared_ptr<void>(&entry, end);
}

// ---- asking the service ----

template <class Request>
Task<HttpReply> IdentityManager::Post(std::string_view operation, const Request& request, std::stop_token cancel) {
    const std::string& base = m_settings.loginBaseUri;
    const std::string url = base + (base.ends_with('/') ? "" : "/") + std::string(operation);
    return Send(Utility::ProtobufContent::Wrap(url, request), std::move(cancel));
}

// The reply, unless the manager is disposed of or `cancel` is requested before its receiver can go on.
Task<HttpReply> IdentityManager::Send(HttpRequest request, std::stop_token cancel) {
    const EitherStop ending(std::move(cancel), m_disposal.get_token());
    const auto sending = m_http->Send(std::move(request), ending.Token());
    const HttpReply reply = co_await sending;
    ThrowIfStopped(ending.Token());
    co_return reply;
}

// ---- keeping what it answers ----
// Another manager may have stored newer tokens once this one is disposed of.

void IdentityManager::StoreTokens(const std::vector<Protobuf::Login::IdentifierToken>& tokens,
                                  const std::vector<Identifier>& sent) {
    ThrowIfStopped(m_disposal.get_token());
    const bool isKnown = HasLinkedIdentifiers();
    bool isChanged = false;
    for (const auto& token : tokens) {
        Provider* const entry = m_providers.Find(token.provider_type);
        if (!entry) {
            Log(LogLevel::Information, "provider {0} not loaded; skipping", token.provider_type);
            continue;
        }
        Log(LogLevel::Information, "marking provider {type} with auth id {authid} as linked in local storage",
            token.provider_type, token.auth_id.value_or(""));
        const auto own = std::ranges::find(sent, token.provider_type, &Identifier::provider_type);
        entry->storedAuthId = own == sent.end() ? token.auth_id : own->auth_id;
        entry->authToken = token.auth_token;
        entry->Serialize(m_settings.environment, m_storage);
        isChanged = true;
    }
    if (!isChanged) return;
    try {
        m_settings.persistence->Save(m_storage);
    } catch (const IoError& error) {
        // An account that nothing proves would be lost with the program. An older one is still proved as before.
        if (!isKnown) throw;
        Log(LogLevel::Warning, "The new proofs of the identities can't be stored: {0}", error.what());
    }
}

void IdentityManager::StoreToken(Provider& entry, Text authId, Text token) {
    ThrowIfStopped(m_disposal.get_token());
    entry.storedAuthId = std::move(authId);
    entry.authToken = std::move(token);
    entry.Serialize(m_settings.environment, m_storage);
    m_settings.persistence->Save(m_storage);
}

}  // namespace Korrin::Login

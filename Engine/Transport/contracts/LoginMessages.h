// What the client posts to the login service, and the answers.
#pragma once
#include "Engine/Transport/contracts/SharedMessages.h"
#include "Engine/Transport/contracts/Timestamp.h"

namespace Korrin::Protobuf::Login {
using Records::Extra;
using Records::Text;

// The stored identities are keyed by these names.
KORRIN_ENUM(ProviderType, InstallationId = 0, GooglePlay = 1, GameCenter = 2, Facebook = 3)

KORRIN_ENUM(ConflictResolutionBehavior, NoAction = 0, MultiAccount = 1, EraseMinimal = 2, EraseAll = 3)

// ---- identities ----

struct GooglePlayRequest {
    Text single_use_token{};  // the server authorisation code
    Text bundle_id{};
    Extra extra{};
};
KORRIN_RECORD(GooglePlayRequest);

struct GameCenterRequest {
    Text public_key_url{};
    Text signature{};
    Text salt{};
    std::int64_t timestamp{};
    Text bundle_id{};
    Extra extra{};
};
KORRIN_RECORD(GameCenterRequest);

struct FacebookRequest {
    Text access_token{};
    Extra extra{};
};
KORRIN_RECORD(FacebookRequest);

struct InstallationIdRequest {
    Text secret{};
    std::optional<std::uint32_t> hash_rounds{};
    Extra extra{};
};
KORRIN_RECORD(InstallationIdRequest);

// One identity of the player: the provider's own proof, or the token that an earlier login gave for it.
struct Identifier {
    ProviderType provider_type{};
    Text auth_id{};     // the provider's user id; empty for an installation
    Text auth_token{};  // from an IdentifierToken
    // The text is an installation id in Base64.
    std::variant<std::monostate, GooglePlayRequest, GameCenterRequest, FacebookRequest, std::string,
                 InstallationIdRequest>
        verification{};
    Extra extra{};
};
KORRIN_RECORD(Identifier);

// What the login service wants to see for this identity next time.
struct IdentifierToken {
    ProviderType provider_type{};
    Text auth_id{};
    Text auth_token{};
    Extra extra{};
};
KORRIN_RECORD(IdentifierToken);

// An account that the player may choose in a conflict.
struct AccountSummary {
    std::uint64_t player_id{};
    Text player_name{};
    std::optional<std::uint32_t> name_discriminant{};
    std::optional<Protobuf::Timestamp> created_at{};
    std::optional<std::uint32_t> progress_level{};
    std::optional<Protobuf::Timestamp> last_login_at{};
    Extra extra{};
};
KORRIN_RECORD(AccountSummary);

// ---- cloud services ----

struct OstrelLoginResponse {
    std::int64_t expires_in{};  // seconds
    Text json_data{};           // for the cloud SDK
    Extra extra{};
};
KORRIN_RECORD(OstrelLoginResponse);

struct OstrelRefreshRequest {
    Text refresh_nonce{};
    Text refresh_data{};
    Text refresh_sig{};
    Extra extra{};
};
KORRIN_RECORD(OstrelRefreshRequest);

struct OstrelRefreshFailed {
    Text reason{};
    Extra extra{};
};
KORRIN_RECORD(OstrelRefreshFailed);

struct OstrelRefreshResponse {
    std::variant<std::monostate, OstrelLoginResponse, OstrelRefreshFailed> response{};
    Extra extra{};
};
KORRIN_RECORD(OstrelRefreshResponse);

// Access to the cloud services.
struct OstrelData {
    std::optional<OstrelLoginResponse> login{};
    Text client_id{};
    Text client_secret{};
    std::optional<OstrelRefreshRequest> refresh_request{};  // renews `login`; sent back as it is
    Extra extra{};
};
KORRIN_RECORD(OstrelData);

// A player's record at the cloud services.
struct OstrelPlayer {
    Text id{};
    Text game_server_network_id{};
    Text brellow_account_network_id{};
    Text fan_id{};
    std::optional<std::int64_t> created{};
    Text gender{};
    std::optional<bool> banned{};
    Text dummy_network_id{};
    std::optional<std::int64_t> modified{};
    std::optional<std::int64_t> customer_id{};
    Text google_network_id{};
    Text facebook_network_id{};
    Text birthday{};
    Text game_center_network_id{};
    std::optional<std::int64_t> migrated{};
    Extra extra{};
};
KORRIN_RECORD(OstrelPlayer);

// ---- login ----

struct DeviceDetails {
    Text locale{};
    Text cpu{};
    std::optional<std::int64_t> cpu_speed{};
    std::optional<std::int32_t> core_count{};
    std::optional<std::int64_t> ram{};
    Text gpu{};
    std::optional<std::int64_t> vram{};
    Text graphics_api{};
    Text graphics_version{};
    std::optional<std::int32_t> screen_width{};
    std::optional<std::int32_t> screen_height{};
    std::optional<std::int32_t> render_width{};
    std::optional<std::int32_t> render_height{};
    Extra extra{};
};
KORRIN_RECORD(DeviceDetails);

struct LoginRequest {
    Text version{};
    std::vector<Identifier> identifiers{};
    Text ostrel_app_env_json_str{};        // describes the app to the cloud services
    Text initial_user_name{};              // proposed for a new account
    std::optional<bool> disable_create{};  // never create an account
    ConflictResolutionBehavior conflict_resolution{};
    std::optional<std::uint64_t> preferred_user_id{};  // which of several conflicting accounts
    std::optional<DeviceDetails> device_details{};
    Text min_server_version{};
    Text build_tag{};
    Text build_signature{};
    std::optional<bool> disable_connect{};  // open no game session
    Extra extra{};
};
KORRIN_RECORD(LoginRequest);

struct LoginResponse {
    Text reason{};
    std::optional<Shared::ConnectionParams> connection_params{};  // with Success and the three Kicked
    std::optional<std::int64_t> user_id{};
    std::optional<OstrelData> ostrel{};
    std::vector<IdentifierToken> linked_identifiers{};
    std::vector<AccountSummary> conflicting_accounts{};  // with AccountConflict
    std::optional<Shared::SessionStatus> status{};       // absent = Success
    Extra extra{};
};
KORRIN_RECORD(LoginResponse);

// ---- linking an identity to the account, and taking it off ----

KORRIN_ENUM(LinkStatus, BadIdentifier = 1, Conflict = 2, Success = 3)

struct LinkRequest {
    std::uint64_t player_id{};
    std::vector<Identifier> existing_identifiers{};
    std::optional<Identifier> new_identifier{};
    ConflictResolutionBehavior conflict_resolution{};
    std::optional<std::uint64_t> preferred_user_id{};
    Extra extra{};
};
KORRIN_RECORD(LinkRequest);

struct LinkResponse {
    LinkStatus status = LinkStatus::BadIdentifier;
    bool login_required{};                               // with Success
    std::vector<AccountSummary> conflicting_accounts{};  // with Conflict
    Text auth_token{};                                   // with Success
    Extra extra{};
};
KORRIN_RECORD(LinkResponse);

struct UnlinkRequest {
    std::uint64_t player_id{};
    std::optional<Identifier> identifier{};
    Extra extra{};
};
KORRIN_RECORD(UnlinkRequest);

}  // namespace Korrin::Protobuf::Login

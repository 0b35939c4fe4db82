#include "Base/records/RecordTable.h"
#include "Engine/Transport/contracts/Analytics.h"
#include "Engine/Transport/contracts/Environments.h"
#include "Engine/Transport/contracts/IdentityRecords.h"
#include "Engine/Transport/contracts/LoginMessages.h"
#include "Engine/Transport/contracts/SharedMessages.h"

namespace Korrin::Protobuf::Login {

KORRIN_TABLE(GooglePlayRequest, FIELD(1, single_use_token), FIELD(2, bundle_id))
KORRIN_TABLE(GameCenterRequest, FIELD(1, public_key_url), FIELD(2, signature), FIELD(3, salt), FIELD(4, timestamp),
             FIELD(5, bundle_id))
KORRIN_TABLE(FacebookRequest, FIELD(1, access_token))
KORRIN_TABLE(InstallationIdRequest, FIELD(1, secret), FIELD(2, hash_rounds))
KORRIN_TABLE(Identifier, FIELD(1, provider_type), FIELD(2, auth_id), FIELD(3, auth_token),
             ONE_OF(verification, 4, 5, 6, 7, 8))
KORRIN_TABLE(IdentifierToken, FIELD(1, provider_type), FIELD(2, auth_id), FIELD(3, auth_token))
KORRIN_TABLE(AccountSummary, FIELD(1, player_id), FIELD(2, player_name), FIELD(3, name_discriminant),
             FIELD(4, created_at), FIELD(5, progress_level), FIELD(6, last_login_at))
KORRIN_TABLE(OstrelLoginResponse, FIELD(1, expires_in), FIELD(2, json_data))
KORRIN_TABLE(OstrelRefreshRequest, FIELD(1, refresh_nonce), FIELD(2, refresh_data), FIELD(3, refresh_sig))
KORRIN_TABLE(OstrelRefreshFailed, FIELD(1, reason))
KORRIN_TABLE(OstrelRefreshResponse, ONE_OF(response, 1, 2))
KORRIN_TABLE(OstrelData, FIELD(3, login), FIELD(4, client_id), FIELD(5, client_secret), FIELD(6, refresh_request))
KORRIN_TABLE(OstrelPlayer, FIELD(1, id), FIELD(2, game_server_network_id), FIELD(3, brellow_account_network_id),
             FIELD(4, fan_id), FIELD(5, created), FIELD(6, gender), FIELD(7, banned), FIELD(8, dummy_network_id),
             FIELD(9, modified), FIELD(10, customer_id), FIELD(11, google_network_id), FIELD(12, facebook_network_id),
             FIELD(13, birthday), FIELD(14, game_center_network_id), FIELD(15, migrated))
KORRIN_TABLE(DeviceDetails, FIELD(1, locale), FIELD(2, cpu), FIELD(3, cpu_speed), FIELD(4, core_count), FIELD(5, ram),
             FIELD(6, gpu), FIELD(7, vram), FIELD(8, graphics_api), FIELD(9, graphics_version), FIELD(10, screen_width),
             FIELD(11, screen_height), FIELD(12, render_width), FIELD(13, render_height))
KORRIN_TABLE(LoginRequest, FIELD(1, version), FIELD(2, identifiers), FIELD(3, ostrel_app_env_json_str),
             FIELD(4, initial_user_name), FIELD(5, disable_create), FIELD(6, conflict_resolution),
             FIELD(7, preferred_user_id), FIELD(8, device_details), FIELD(9, min_server_version), FIELD(10, build_tag),
             FIELD(11, build_signature), FIELD(12, disable_connect))
KORRIN_TABLE(LoginResponse, FIELD(2, reason), FIELD(3, connection_params), FIELD(4, user_id), FIELD(5, ostrel),
             FIELD(6, linked_identifiers), FIELD(7, conflicting_accounts), FIELD(8, status))
KORRIN_TABLE(LinkRequest, FIELD(1, player_id), FIELD(2, existing_identifiers), FIELD(3, new_identifier),
             FIELD(4, conflict_resolution), FIELD(5, preferred_user_id))
KORRIN_TABLE(LinkResponse, FIELD(1, status), FIELD(2, login_required), FIELD(3, conflicting_accounts),
             FIELD(4, auth_token))
KORRIN_TABLE(UnlinkRequest, FIELD(1, player_id), FIELD(2, identifier))

}  // namespace Korrin::Protobuf::Login

namespace Korrin::Protobuf::Shared {

KORRIN_TABLE(ConnectionParams, FIELD(1, ip_addresses), FIELD(2, port), FIELD(3, client_secret), FIELD(4, server_secret),
             FIELD(5, session_id))
KORRIN_TABLE(InfraPingRequest)
KORRIN_TABLE(InfraPingResponse, FIELD(1, sub_requests))
KORRIN_TABLE(InfraPingResponse::SubRequest, FIELD(1, service), FIELD(2, nanos))

}  // namespace Korrin::Protobuf::Shared

namespace Korrin::Ostrel::Analytics {

KORRIN_TABLE(Parameter, FIELD(1, key), ONE_OF(value, 2, 3, 4, 5))
KORRIN_TABLE(Event, FIELD(1, type), FIELD(2, timestamp), FIELD(3, tz), FIELD(4, parameters))
KORRIN_TABLE(Player, FIELD(1, access_token), FIELD(2, app_env), FIELD(3, player_id))
KORRIN_TABLE(PlayerEvents, FIELD(1, access_token), FIELD(2, app_env), FIELD(3, player_id), FIELD(4, events))
KORRIN_TABLE(PlayerEventBatches, FIELD(1, batches))
KORRIN_TABLE(MultiPlayerEvents, FIELD(1, players), FIELD(2, events))
KORRIN_TABLE(MultiPlayerEventBatches, FIELD(1, batches))
KORRIN_TABLE(ServerEvents, FIELD(1, events))

}  // namespace Korrin::Ostrel::Analytics

namespace ServerFramework::Environment {

KORRIN_TABLE(ServerEnvironment, FIELD(1, name), FIELD(2, end_point), FIELD(3, last_seen), FIELD(4, permanent),
             FIELD(5, priority))
KORRIN_TABLE(ServerEnvironmentList, FIELD(1, environments))

}  // namespace ServerFramework::Environment

namespace Korrin::Login {

KORRIN_TABLE(StoredIdentity, FIELD(1, AuthId), FIELD(2, AuthToken))
KORRIN_TABLE(StoredIdentities, FIELD(1, Identities))
KORRIN_TABLE(IdentityStorage, FIELD(1, Environments))

}  // namespace Korrin::Login

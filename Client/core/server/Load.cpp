// The whole game, after each login: asked for, and built from the answer.
#include "Base/Patience.h"
#include "Base/Task.h"
#include "Client/core/AnalyticsHub.h"
#include "Client/core/Core.h"
#include "Client/core/LS.h"
#include "Client/core/server/NetworkManager.h"
#include "Client/core/server/ServerCmds.h"
#include "Client/core/server/SessionEnd.h"
#include "Client/core/state/ConfigCache.h"
#include "Client/core/state/ServerTime.h"
#include "Client/core/state/StateUpdate.h"
#include "Client/core/state/StateUpdates.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Transport/ConfigTransport.h"
#include "Engine/Transport/contracts/GameMessages.h"
#include "Platform/device/Device.h"

namespace Korrin::Client::ServerCmds {

using namespace Transport;

namespace {

using ConfigContract = std::shared_ptr<const Objects::Config>;

std::stop_token s_login;        // to which the load belongs
ConfigContract s_cachedConfig;  // until the server has said whether it still holds

void BuildGame(const ReplyLoad& reply, Rules::Config config) {
    Need(reply.player, "player");
    Need(reply.map, "map");
    Core::BeginGame(std::move(config));
    StateUpdate::TakeAll(reply);
    Core::Map().Config()->Parts();  // a malformed map fails here, not before the player's eyes
}

Task<ConfigContract> Download(std::string url, std::stop_token login) {
    const Patience patience(std::move(login), std::chrono::minutes(3));
    const auto download =
        ConfigTransport::DownloadFrom(*Platform::Device::Current().Http(), std::move(url), patience.Token());
    co_return co_await download;
}

// Nothing else is heard until the configuration is there: nobody could read it.
Task<> FinishLoading(ReplyLoad reply, ConfigContract config, std::stop_token login) {
    const std::string url = reply.config_url.value_or("");
    bool isDownloading = !url.empty();
    try {
        if (isDownloading) {
            NetworkManager::Current().SetPauseDispatching(true);
            OnDownload.Raise();
            const auto download = Download(url, login);
            config = co_await download;
            ThrowIfStopped(login);
            isDownloading = false;
        }
        if (!config) throw FormatError("The server names no configuration, and none is cached");
        BuildGame(reply, ConfigTransport::ConfigFromTransport(*config));
        if (!url.empty()) ConfigCache::WriteConfig(reply.player->player_id, *config);
        NetworkManager::Current().SetPauseDispatching(false);
        // Else the player reads now that it has ended, or the game begins anew: nobody would answer this one.
        if (NetworkManager::HasConnection()) Core::ReloadComplete();
    } catch (...) {
        if (login.stop_requested()) co_return;  // another login is under way, and the connection is its own
        const std::string reason = DescribeError(std::current_exception());
        AnalyticsHub::LogException(
            (isDownloading ? "Configuration downloading failed miserably: " : "Loading failed: ") + reason);
        if (!isDownloading) ConfigCache::Delete();  // or the next start would fail likewise
        Core::StartReload();
        NetworkManager::Current().SetPauseDispatching(false);
        SessionEnd::LoadFailed();
    }
}

}  // namespace

void Load(std::int64_t playerId, std::stop_token login) {
    ForgetPending();  // what a screen has sent since the last login's end went nowhere
    s_login = std::move(login);
    s_cachedConfig = ConfigCache::ReadConfig(playerId);
    Send(ServerFramework::AnyMessage::Of(CmdLoad{.player_id = playerId,
                                                 .config_hash = s_cachedConfig ? s_cachedConfig->hash.value_or("") : "",
                                                 .language = LS::GetLanguage()}));
    StateUpdates::ClearUpdatedPOIs();
    StateUpdates::ResetUpdatedArmies();
}

void OnReplyLoad(const ReplyLoad& reply, std::optional<std::uint32_t> queryId) {
    ReceiveMessage(queryId);
    Core::GameTime().UpdateServerTimeStamp(reply.server_timestamp * 1000);
    Detach(FinishLoading(reply, std::exchange(s_cachedConfig, nullptr), s_login), "loading the game");
}

}  // namespace Korrin::Client::ServerCmds

#include "Client/core/AnalyticsHub.h"

#include "Base/EscapedError.h"
#include "Client/core/state/ServerTime.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Platform/device/Device.h"
#include "Platform/scene/Culture.h"
#include "Platform/services/Services.h"

namespace Korrin::Client::AnalyticsHub {

using Core::EventParameters;

namespace {

void ReportLogErrors() {
    static const LogHook hook = HookLog([](const LogRecord& record) {
        // The crash reporter hears of those that escaped by itself.
        if (record.level == LogLevel::Error && !IsEscapedError(record))
            TrackError("Error: " + std::string(record.text));
    });
}

void Send(const std::string& name, const EventParameters& parameters) {
    ReportLogErrors();
    Core::LogAnalytics(name, parameters);
}

void AddDevice(EventParameters& args) {
    auto& application = Platform::Device::Current().Application();
    args.Set("app_version", application.Version());
    args.Set("os_platform", application.Device().system);
    args.Set("device", application.Device().model);
    args.Set("country", GetCountry());
    args.Set("app_id", application.Identifier());
}

void AddPlayer(EventParameters& args) {
    const Rules::Player& player = Core::Player();
    const Rules::GameState& state = Core::GameState();
    args.Set("timestamp_ms", NumberToText(Core::GameTime().NowInMilliseconds()));
    args.Set("uid", NumberToText(player.Id()));
    args.Set("guild_id", player.GuildId() ? NumberToText(*player.GuildId()) : "");
    if (const auto* const guild = player.GuildId() ? state.Guilds().Find(*player.GuildId()) : nullptr)
        args.Set("guild_name", guild->GuildName());
    if (const Rules::Map* const map = state.Map()) {
        args.Set("current_map_id", NumberToText(map->Id()));
        args.Set("current_map_tier", NumberToText(map->Config() ? map->Config()->Tier : map->Tier()));
    }
    args.Set("base_level", NumberToText(Rules::PlayerOps::GetPlayerBaseLevel(Core::Config(), player)));
    args.Set("power_total", NumberToText(Rules::PlayerOps::CalculatePlayerPower(state, Core::Config(), player)));
    args.Set("hard_currency", NumberToText(player.Inventory().Num(Rules::Strings::ITEM_HARD_CURRENCY)));
}

}  // namespace

// ---- events ----

void FirstOpen() {
    EventParameters args;
    args.Set("timestamp_ms", NumberToText(Core::GameTime().NowInMilliseconds()));
    args.Set("uid", NumberToText(Core::Player().Id()));
    AddDevice(args);
    Send("first_open", args);
}

void ScreenView(const std::string& windowStack) {
    EventParameters args;
    args.Set("windowstack", windowStack);
    AddDefaultParams(args);
    Send("screen_view", args);
}

void GenericAction(const std::string& actionType) {
    EventParameters args;
    args.Set("action_type", actionType);
    AddDefaultParams(args);
    Send("generic_action", args);
}

void ConnectionError(const std::string& error) {
    EventParameters args;
    args.Set("error", error);
    Send("connection_error", args);
}

void FPSReport(const std::string& average, const std::string& lowest, const std::string& graphicsMode) {
    const auto& device = Platform::Device::Current().Application().Device();
    EventParameters args;
    args.Set("device", device.model);
    args.Set("gpu", device.graphicsName);
    args.Set("average", average);
    args.Set("lowest", lowest);
    args.Set("mode", graphicsMode);
    Send("performance", args);
}

void AddDefaultParams(EventParameters& args) {
    AddDevice(args);
    if (Core::Ready()) AddPlayer(args);
}

std::string GetCountry() {
    constexpr std::string_view noLanguage = "iv";
    const Platform::Culture& culture = Platform::Culture::Current();
    return culture.Language() == noLanguage ? "Unknown" : culture.RegionName();
}

// ---- failures ----

void LogException(std::string_view failure) {
    ReportLogErrors();
    Log(LogLevel::Critical, "{0}", failure);
    TrackError(failure);
}

void TrackError(std::string_view failure) { Platform::Services::Current().crashReporter->Report(failure); }

}  // namespace Korrin::Client::AnalyticsHub

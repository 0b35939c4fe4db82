#include "Client/account/LoginSetup.h"

#include <algorithm>

#include "Base/Errors.h"
#include "Base/Log.h"
#include "Client/account/CloudSession.h"
#include "Login/FacebookIdentityProvider.h"
#include "Login/GooglePlayGamesIdentityProvider.h"
#include "Login/InstallationIdentityProvider.h"
#include "Login/LoginExt.h"
#include "Login/PrefsIdentityPersistence.h"
#include "Platform/device/Device.h"
#include "Platform/scene/Culture.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/templates/Resources.h"

namespace Korrin::Client {

using Platform::Device;

namespace {

std::string ReadAsset(std::string_view name) {
    auto text = Platform::Resources::LoadText(name);
    if (!text) throw Failure("The text asset " + std::string(name) + " is missing");
    return *std::move(text);
}

// "TAG=1.0\nCOMMIT=...": what stands there for the key.
std::string FindBuildInformation(std::string_view information, std::string_view key) {
    std::optional<std::string> found;
    for (const std::string& line : Split(information, '\n')) {
        const auto parts = Split(line, '=');
        if (parts.size() < 2 || parts[0] != key) continue;
        if (found) throw FormatError("The build information has " + std::string(key) + " twice");
        found = parts[1];
    }
    if (!found) throw KeyNotFound("The build information lacks " + std::string(key));
    return *found;
}

std::vector<std::shared_ptr<Login::IIdentityProvider>> MakeProviders(std::int32_t playerNumber) {
    std::vector<std::shared_ptr<Login::IIdentityProvider>> providers{
        std::make_shared<Login::InstallationIdentityProvider>(playerNumber)};
    if (playerNumber != 0) return providers;
    providers.push_back(std::make_shared<Login::GooglePlayGamesIdentityProvider>());
    const std::string facebook = Device::Current().Facebook().AppId();
    if (Trim(facebook).empty()) return providers;  // this device has none
    Log(LogLevel::Information, "Using Facebook app id {0}", facebook);
    providers.push_back(std::make_shared<Login::FacebookIdentityProvider>(facebook));
    return providers;
}

}  // namespace

std::shared_ptr<Login::IdentityManager> MakeIdentityManager(const std::string& uri, const std::string& environment,
                                                            std::int32_t playerNumber) {
    const std::string information = ReadAsset("BuildInfo");
    return std::make_shared<Login::IdentityManager>(
        Login::IdentityManagerSettings{.loginBaseUri = Login::Client::LoginExt::GetLoginBase(uri),
                                       .environment = environment,
                                       .providers = MakeProviders(playerNumber),
                                       .persistence = std::make_shared<Login::PrefsIdentityPersistence>(),
                                       .appEnv = CloudSession::GetAppEnv(),
                                       .deviceDetails = GetDeviceDetails(),
                                       .version = Device::Current().Application().Version(),
                                       .minimumServerVersion = ReadAsset("CompatibilityBreakVersion"),
                                       .buildTag = FindBuildInformation(information, "TAG"),
                                       .buildSignature = FindBuildInformation(information, "COMMIT")});
}

Login::DeviceDetails GetDeviceDetails() {
    const Platform::DeviceFacts& device = Device::Current().Application().Device();
    const Platform::Vector2 drawn = Platform::Stage::Current().ScreenSize();
    return {.locale = Platform::Culture::Current().LanguageName(),
            .cpu = device.processor,
            .cpu_speed = device.processorMHz,
            .core_count = device.processorCount,
            .ram = device.memoryMB,
            .gpu = device.graphicsName,
            .vram = device.graphicsMemoryMB,
            .graphics_api = device.graphicsApi,
            .graphics_version = device.graphicsVersion,
            .screen_width = device.displayWidth,
            .screen_height = device.displayHeight,
            .render_width = ToInt32(drawn.x),
            .render_height = ToInt32(drawn.y)};
}

Login::Text SanitizeUserName(std::string_view userName) {
    if (Trim(userName).empty()) return {};
    return Platform::Culture::OnlyLetters(userName, "_");
}

}  // namespace Korrin::Client

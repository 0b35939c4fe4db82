/*
 * Keeps one secret for each player number in the device's preferences and offers it as the login
 * proof of that number. A lookup comes before any making, so a number gets the same secret until
 * its key is deleted or its text can't be read. The static methods share nothing but the
 * preferences, and an instance adds only the number that GetIdentifier looks up.
 */
#include "Login/InstallationIdentityProvider.h"

#include <array>

#include "Base/Crypto.h"
#include "Base/Log.h"
#include "Platform/device/Device.h"

namespace Korrin::Login {
namespace {

constexpr std::string_view ResetCountKey = "korrin.login.reset_count";
constexpr std::size_t SecretSize = 32;

std::string KeyOf(std::int32_t playerNumber) { return "korrin.login.installation_id_" + NumberToText(playerNumber); }

std::string MakeId(std::int32_t playerNumber) {
    std::array<std::uint8_t, SecretSize + sizeof playerNumber> id{};
    FillRandom(std::span(id).first<SecretSize>());
    // The lowest byte goes first whatever the machine's byte order: player number 2 adds the bytes
    // 2, 0, 0, 0 after the random ones.
    for (std::size_t i = 0; i < sizeof playerNumber; ++i)
        id[SecretSize + i] = static_cast<std::uint8_t>(playerNumber >> 8 * i);
    return std::string(ByteView(id).Text());
}

}  // namespace

std::string InstallationIdentityProvider::GetInstallationID(std::int32_t playerNumber) {
    auto& preferences = Platform::Device::Current().Preferences();
    const std::string key = KeyOf(playerNumber);
    // Text that can't be decoded and text that decodes to nothing both count as no secret, and the
    // new one overwrites them.
    if (const auto stored = FromBase64(preferences.GetText(key)); stored && !stored->empty()) return *stored;

    std::string id = MakeId(playerNumber);
    preferences.SetText(key, ToBase64(id));
    preferences.Save();
    return id;
}

void InstallationIdentityProvider::ResetInstallationID() {
    auto& preferences = Platform::Device::Current().Preferences();
    for (std::int32_t playerNumber = 0; playerNumber < 4; ++playerNumber) {
        const std::string key = KeyOf(playerNumber);
        if (!preferences.HasKey(key)) continue;
        Log(LogLevel::Information, "removing the installation id of login number {number}", playerNumber);
        preferences.DeleteKey(key);
    }
    preferences.Save();
}

std::string InstallationIdentityProvider::GetKeychainID() {
    auto& preferences = Platform::Device::Current().Preferences();
    // A missing count differs from a count of 0, which gives "korrin_device_0_".
    if (!preferences.HasKey(ResetCountKey)) return "korrin_device_";
    return "korrin_device_" + NumberToText(preferences.GetInt(ResetCountKey)) + "_";
}

Identifier InstallationIdentityProvider::GetIdentifier() const {
    // The first call for a number writes the preferences, although this method is const.
    return {.provider_type = Type(), .auth_id = "", .verification = ToBase64(GetInstallationID(m_playerNumber))};
}

}  // namespace Korrin::Login

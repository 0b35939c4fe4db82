/*
 * Stores the identities of all environments as one text under one key, so a save replaces the
 * whole set. Load lets the FormatError of a damaged text through, while ClearPrefIdentities
 * catches it and deletes the key all the same. Logging works on a storage in memory and so can
 * follow the deletion.
 */
#include "Login/PrefsIdentityPersistence.h"

#include "Base/Errors.h"
#include "Base/Log.h"
#include "Platform/device/Device.h"

namespace Korrin::Login {
namespace {

constexpr std::string_view Key = "korrin.identities";

}  // namespace

void PrefsIdentityPersistence::Save(const IdentityStorage& identityStorage) {
    auto& preferences = Platform::Device::Current().Preferences();
    preferences.SetText(Key, identityStorage.Serialize());
    preferences.Save();
}

IdentityStorage PrefsIdentityPersistence::Load() {
    return IdentityStorage::Deserialize(Platform::Device::Current().Preferences().GetText(Key));
}

void PrefsIdentityPersistence::ClearPrefIdentities() {
    // Stays empty when reading fails, and then no identity is logged at the end.
    IdentityStorage stored;
    try {
        stored = PrefsIdentityPersistence().Load();
    } catch (const FormatError&) {
        Log(LogLevel::Warning, "The stored identities could not be read");
    }
    auto& preferences = Platform::Device::Current().Preferences();
    preferences.DeleteKey(Key);
    preferences.Save();
    LogIdentities(stored);
}

void PrefsIdentityPersistence::LogIdentities(const IdentityStorage& storage) {
    // An environment without identities leaves no line.
    for (const auto& [environment, identities] : storage.Environments)
        for (const auto& [provider, identity] : identities.Identities)
            Log(LogLevel::Information, "stored identity: environment {environment}, provider {type}, auth id {authid}",
                environment, provider, identity.AuthId.value_or(""));
}

// Unlike ClearPrefIdentities, this passes on the FormatError of a damaged text.
void PrefsIdentityPersistence::LogIdentities() { LogIdentities(PrefsIdentityPersistence().Load()); }

}  // namespace Korrin::Login

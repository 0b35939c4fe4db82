// The cloud library as a whole.
#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "CloudSdk/native/Version.h"

namespace Nimbo::NIMBOSDK {

using Logger = std::function<void(const std::string& debugInfo)>;

// Once, at start-up, before anything else. They raise what the library reports.
void Initialize(const OptionalText& publisherName, const OptionalText& productName);
void InitializeWithPath(const OptionalText& path);  // where it keeps its files

// None when the library does not tell.
std::optional<Version> SdkVersion();
std::optional<Version> EngineVersion();
std::int32_t OstrelSdkMajor();
std::int32_t OstrelSdkMinor();
std::int32_t OstrelSdkRevision();
std::int32_t OstrelSdkHotfix();
std::int32_t OstrelSdkVersion();

// The library forgets the refresh token that it stored for a session.
void RemoveSessionRefreshToken();

}  // namespace Nimbo::NIMBOSDK

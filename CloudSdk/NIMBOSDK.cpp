/*
 * Offers what concerns the library as a whole as free functions. Start-up goes by way of
 * Application, while the version numbers and the refresh token go straight to the native entry
 * points.
 */
#include "CloudSdk/NIMBOSDK.h"

#include "CloudSdk/Application.h"
#include "CloudSdk/native/NIMBOSDKPINVOKE.h"

namespace Nimbo::NIMBOSDK {

namespace {
// A null object stands for a version that the library does not tell, and becomes an empty
// optional, so that no Version is ever built around null here.
std::optional<Version> View(Abi::Object version) {
    if (!version) return std::nullopt;
    return Version(version);
}
}  // namespace

void Initialize(const OptionalText& publisherName, const OptionalText& productName) {
    Application::Initialize(publisherName, productName);
}
void InitializeWithPath(const OptionalText& path) { Application::InitializeWithPath(path); }

std::optional<Version> SdkVersion() { return View(NIMBOSDKPINVOKE::SdkVersion_get()); }
std::optional<Version> EngineVersion() { return View(NIMBOSDKPINVOKE::EngineVersion_get()); }
std::int32_t OstrelSdkMajor() { return NIMBOSDKPINVOKE::OstrelSdkMajor_get(); }
std::int32_t OstrelSdkMinor() { return NIMBOSDKPINVOKE::OstrelSdkMinor_get(); }
std::int32_t OstrelSdkRevision() { return NIMBOSDKPINVOKE::OstrelSdkRevision_get(); }
std::int32_t OstrelSdkHotfix() { return NIMBOSDKPINVOKE::OstrelSdkHotfix_get(); }
std::int32_t OstrelSdkVersion() { return NIMBOSDKPINVOKE::OstrelSdkVersion_get(); }

void RemoveSessionRefreshToken() { NIMBOSDKPINVOKE::RemoveSessionRefreshToken(); }

}  // namespace Nimbo::NIMBOSDK

// The player's session with the cloud services: Core::OstrelSession(). The login's reply opens it, and the next one
// replaces it. Main thread only.
#pragma once
#include <optional>
#include <string>

#include "Base/DateTime.h"

namespace Korrin::Protobuf::Login {
struct OstrelData;
struct OstrelLoginResponse;
}  // namespace Korrin::Protobuf::Login

namespace Korrin::Client::CloudSession {

void SetupOstrel();  // the cloud library itself, once at the start
// Closes the one before. Access is renewed at `refreshUri`, or not at all when that is empty.
void SetupOstrelSession(const Protobuf::Login::OstrelData& ostrel, const std::string& refreshUri);
void CloseOstrelSession();

// What the login service has to know of this application.
std::optional<std::string> GetAppEnv();
// When the access that was granted has to be renewed.
DateTime ComputeNextRefresh(const Protobuf::Login::OstrelLoginResponse& login, DateTime relativeTo);

}  // namespace Korrin::Client::CloudSession

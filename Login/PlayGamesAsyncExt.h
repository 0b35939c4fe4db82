// One sign-in at Google Play Games as a task.
#pragma once
#include <optional>

#include "Base/Task.h"
#include "Engine/Transport/contracts/LoginMessages.h"
#include "Platform/device/IPlayGames.h"

namespace Korrin::Login {

struct PlayGamesAuthResult {
    Records::Text AuthId{};  // with GooglePlayRequest
    std::optional<Protobuf::Login::GooglePlayRequest> GooglePlayRequest{};
    Records::Text ErrorMessage{};  // when there is no GooglePlayRequest
};

namespace PlayGamesAsyncExt {

// A sign-in that does not succeed is a result, no failure. The platform outlives the task.
Task<PlayGamesAuthResult> AuthenticateAsync(Platform::IPlayGames& platform, bool silent);

}  // namespace PlayGamesAsyncExt

}  // namespace Korrin::Login

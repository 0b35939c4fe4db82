/*
 * Turns the platform's callback into a task: the callback passes its outcome through ResultOf and
 * sets the source whose task the caller already holds.
 */
#include "Login/PlayGamesAsyncExt.h"

#include "Base/Text.h"
#include "Platform/device/Device.h"

namespace Korrin::Login {
namespace {

PlayGamesAuthResult ResultOf(const Platform::IPlayGames& platform, bool succeeded, const std::string& message) {
    if (!succeeded) return {.ErrorMessage = "PlayGamesPlatform.Authenticate: error: " + message};
    const auto user = platform.LocalUser();
    // A reported success without a user, or with an id of blanks only, becomes an error result, so
    // AuthId is never blank beside a GooglePlayRequest.
    if (!user || Trim(user->id).empty())
        return {.ErrorMessage = "PlayGamesPlatform.Authenticate: success, but no user id available"};
    return {.AuthId = user->id,
            .GooglePlayRequest = Protobuf::Login::GooglePlayRequest{
                .single_use_token = platform.ServerAuthCode(),
                .bundle_id = Platform::Device::Current().Application().Identifier()}};
}

}  // namespace

Task<PlayGamesAuthResult> PlayGamesAsyncExt::AuthenticateAsync(Platform::IPlayGames& platform, bool silent) {
    TaskSource<PlayGamesAuthResult> source;
    // The task has to be taken first, because the source moves into the callback below.
    Task<PlayGamesAuthResult> result = source.Get();
    platform.Authenticate(silent, [source = std::move(source), &platform](bool succeeded, const std::string& message) {
        source.Set(ResultOf(platform, succeeded, message));
    });
    return result;
}

}  // namespace Korrin::Login

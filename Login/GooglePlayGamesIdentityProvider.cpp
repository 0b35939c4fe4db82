#include "Login/GooglePlayGamesIdentityProvider.h"

#include "Base/Errors.h"
#include "Base/Log.h"
#include "Login/PlayGamesAsyncExt.h"
#include "Login/WithoutPlayer.h"
#include "Platform/device/Device.h"

namespace Korrin::Login {

Identifier GooglePlayGamesIdentityProvider::GetIdentifier() const {
    Identifier identifier{.provider_type = Type(), .auth_id = m_authId};
    if (m_googlePlayRequest) identifier.verification = *m_googlePlayRequest;
    return identifier;
}

Text GooglePlayGamesIdentityProvider::PublicUserName() const {
    const auto user = Platform::Device::Current().PlayGames().LocalUser();
    return user ? Text(user->name) : std::nullopt;
}

Task<> GooglePlayGamesIdentityProvider::Startup(FakePauseDelegate fakingPause, std::stop_token cancel) {
    if (m_googlePlayRequest) co_return;
    auto& platform = Platform::Device::Current().PlayGames();
    const auto silent = WithoutPlayer(PlayGamesAsyncExt::AuthenticateAsync(platform, true), cancel);
    PlayGamesAuthResult result = co_await silent;
    if (!result.GooglePlayRequest) {
        Log(LogLevel::Information, "GPGS: Silent authenticate failed: {0}; trying non-silent",
            result.ErrorMessage.value_or(""));
        ThrowIfStopped(cancel);  // before the player is asked: somebody else may ask by now
        if (fakingPause) fakingPause();
        const auto asking = PlayGamesAsyncExt::AuthenticateAsync(platform, false);
        result = co_await asking;
    }
    if (!result.GooglePlayRequest) {
        Log(LogLevel::Information, "GPGS: Authenticate failed: {0}", result.ErrorMessage.value_or(""));
        co_return;
    }
    m_authId = result.AuthId;
    m_googlePlayRequest = result.GooglePlayRequest;
}

Task<> GooglePlayGamesIdentityProvider::Signin(FakePauseDelegate fakingPause, std::stop_token cancel) {
    return Startup(std::move(fakingPause), std::move(cancel));
}

Task<> GooglePlayGamesIdentityProvider::Signout(std::stop_token) {
    Platform::Device::Current().PlayGames().SignOut();
    m_authId.reset();
    m_googlePlayRequest.reset();
    co_return;
}

}  // namespace Korrin::Login

#include "Login/FacebookIdentityProvider.h"

#include "Base/Errors.h"
#include "Login/WithoutPlayer.h"
#include "Platform/device/Device.h"

namespace Korrin::Login {
namespace {

Platform::IFacebook& Facebook() { return Platform::Device::Current().Facebook(); }

std::exception_ptr Problem(const std::string& message) { return std::make_exception_ptr(Failure(message)); }

}  // namespace

FacebookIdentityProvider::FacebookIdentityProvider(std::string appId, std::vector<std::string> permissions)
    : m_appId(std::move(appId)), m_permissions(std::move(permissions)) {
    if (Trim(m_appId).empty()) throw OutOfRange("Facebook app ID required", "appId");
    if (m_permissions.empty()) throw OutOfRange("Must request at least one permission", "permissions");
}

Identifier FacebookIdentityProvider::GetIdentifier() const {
    Identifier identifier{.provider_type = Type(), .auth_id = m_authId};
    if (m_facebookRequest) identifier.verification = *m_facebookRequest;
    return identifier;
}

Task<> FacebookIdentityProvider::Startup(FakePauseDelegate fakingPause, std::stop_token cancel) {
    if (!Facebook().IsInitialised()) {
        const auto initialising = WithoutPlayer(Initialise(std::move(fakingPause)), std::move(cancel));
        co_await initialising;
    }
    if (Facebook().IsLoggedIn()) TakeOver(Facebook().CurrentToken());
}

Task<> FacebookIdentityProvider::Signin(FakePauseDelegate fakingPause, std::stop_token cancel) {
    if (!Facebook().IsInitialised()) {
        const auto starting = Startup(fakingPause, cancel);
        co_await starting;
    }
    if (Facebook().IsLoggedIn()) {
        TakeOver(Facebook().CurrentToken());
        co_return;
    }
    ThrowIfStopped(cancel);  // before the player is asked
    if (fakingPause) fakingPause();
    const auto loggingIn = LogIn();
    const Platform::FacebookToken token = co_await loggingIn;
    TakeOver(token);
}

Task<> FacebookIdentityProvider::Signout(std::stop_token) {
    if (Facebook().IsLoggedIn()) Facebook().LogOut();
    m_authId.reset();
    m_facebookRequest.reset();
    co_return;
}

Task<> FacebookIdentityProvider::Initialise(FakePauseDelegate fakingPause) const {
    TaskSource<> source;
    Task<> initialised = source.Get();
    Facebook().Initialise(
        m_appId,
        [fakingPause = std::move(fakingPause)](bool isGameShown) {
            if (!isGameShown && fakingPause) fakingPause();
        },
        [source = std::move(source)] {
            if (Facebook().IsInitialised())
                source.Set();
            else
                source.Fail(Problem("FB init failed"));
        });
    return initialised;
}

Task<Platform::FacebookToken> FacebookIdentityProvider::LogIn() const {
    TaskSource<Platform::FacebookToken> source;
    Task<Platform::FacebookToken> token = source.Get();
    Facebook().LogIn(m_permissions, [source = std::move(source)](const Platform::FacebookLogin& login) {
        if (login.token)
            source.Set(*login.token);
        else
            source.Fail(Problem("FB.LogInWithReadPermission: " + (login.isCancelled ? "Cancelled" : login.error)));
    });
    return token;
}

void FacebookIdentityProvider::TakeOver(const std::optional<Platform::FacebookToken>& token) {
    if (!token) return;
    m_authId = token->userId;
    m_facebookRequest = Protobuf::Login::FacebookRequest{.access_token = token->text};
}

}  // namespace Korrin::Login

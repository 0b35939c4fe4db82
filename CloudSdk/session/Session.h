// The cloud library's login. Every service of the library is made from one.
//
//     const auto session = Session::New(parameters);
//     session->Attach([] { return loginData; }, [](Session::ErrorCode error) { ... });
//     const auto dialog = TosDialog::New(*session);
//
// A session gets its identity once, in one of four ways: from a new player, from credentials, from what the library
// stored the last time, or, with Attach(), from a login that the program made elsewhere. A call that is still
// unanswered, and an attachment that has not failed, keep it alive: dispose of it when it is done.
#pragma once
#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "Base/Enum.h"
#include "Base/OrderedMap.h"
#include "CloudSdk/native/Service.h"
#include "CloudSdk/session/AccessToken.h"
#include "CloudSdk/session/IdentitySessionBase.h"
#include "CloudSdk/session/NetworkCredentials.h"
#include "CloudSdk/session/OtherPlayer.h"

namespace Nimbo {

class Player;

class Session : public IdentitySessionBase, public Service {
public:
    KORRIN_MEMBER_ENUM(ErrorCode, ErrorInvalidParameters, ErrorPlayerNotFound, ErrorPlayerDeleted, ErrorNotAvailable,
                       ErrorNetworkFailure, ErrorSessionAlreadyInitialized, ErrorBanned, ErrorOtherReason)
    KORRIN_MEMBER_ENUM(IdType, PlayerId, FacebookId, GameCenterId, DummyId)

    using FailureCallback = Callback<"Session.FailureCallback", void(ErrorCode errorCode)>;
    using FindPlayersSuccessCallback =
        Callback<"Session.FindPlayersSuccessCallback", void(Korrin::OrderedMap<std::string, OtherPlayer> players)>;
    using NewSessionSuccessCallback = Callback<"Session.NewSessionSuccessCallback", void()>;
    using UpdateAccessTokenCallback = Callback<"Session.UpdateAccessTokenCallback", void(AccessToken accessToken)>;
    using AttachedTokenUpdateRequestedCallback =
        Callback<"Session.AttachedTokenUpdateRequestedCallback", OptionalText(), Answers::Many>;

    static std::shared_ptr<Session> New(const IdentitySessionParameters& parameters);
    explicit Session(SessionSharedPtr sharedPtr);
    ~Session() override { Dispose(); }
    void Dispose() noexcept;  // waits while another thread answers a token request

    // ---- an identity: each call ends in one answer ----
    void RegisterPlayer(NewSessionSuccessCallback onSuccess, FailureCallback onFailure);
    void Login(const NetworkCredentials& credentials, NewSessionSuccessCallback onSuccess, FailureCallback onFailure);
    void Restore(NewSessionSuccessCallback onSuccess, FailureCallback onFailure);
    void Restore(const OptionalText& refreshToken, NewSessionSuccessCallback onSuccess, FailureCallback onFailure);
    static bool HasRestorableSession();
    // Whenever the library needs the login's data it asks the first handler, and waits: it has to answer at once. There
    // is no answer for success.
    void Attach(AttachedTokenUpdateRequestedCallback onAttachedTokenUpdateRequested, FailureCallback onFailure);

    // ---- players ----
    std::shared_ptr<Player> GetCurrentPlayer();  // none before there is an identity
    void FindPlayers(IdType type, const std::vector<std::string>& ids, FindPlayersSuccessCallback onSuccess,
                     FailureCallback onFailure);

    // ---- tokens: don't log them ----
    OptionalText GetRefreshToken() const;
    AccessToken GetAccessToken() const;
    void UpdateAccessToken(UpdateAccessTokenCallback onSuccess, FailureCallback onFailure);
    void UpdateAccessToken();
    OptionalText GetAccessTokenString() const override;

    OptionalText GetEncodedAppEnv() const;
    // What a login at the game's own service has to say of this application.
    static OptionalText GetEnvironment(const IdentitySessionParameters& parameters);
    std::uint64_t GetSessionId() const;
    OptionalText GetAccountId() const override;
    OptionalText GetSharedAccountId() const override;
    IdentitySessionParameters GetParams() const override;  // a copy to keep

private:
    OptionalText AnswerTokenRequest(const AttachedTokenUpdateRequestedCallback& handler);

    SessionSharedPtr m_sessionSharedPtr;
    Abi::CallId m_attachedToken = 0;
    std::recursive_mutex m_lock;  // held while a token request is answered, and by Dispose()
};

}  // namespace Nimbo

/*
 * Runs a login in the native library and turns its answers into callbacks. New() makes the native
 * session and wraps it; the constructor registers the receivers, and Dispose() takes them away
 * again. Calls with a success and a failure callback file both under one id, which the library
 * gets twice. Attach() differs: its first handler answers many requests, perhaps on another
 * thread, and shares m_lock with Dispose().
 */
#include "CloudSdk/session/Session.h"

#include "CloudSdk/native/Receive.h"
#include "CloudSdk/native/StringList.h"
#include "CloudSdk/session/OtherPlayerDict.h"
#include "CloudSdk/session/Player.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

std::shared_ptr<Session> Session::New(const IdentitySessionParameters& parameters) {
    const Created session = new_Session(parameters);
    session.Check();
    return std::make_shared<Session>(SwigTools::MakeSessionSharedPtr(reinterpret_cast<Abi::Object>(session.object)));
}

// Both bases read sharedPtr and the member is initialized after them, so the move at the end
// leaves them nothing empty to read.
Session::Session(SessionSharedPtr sharedPtr)
    : IdentitySessionBase(SwigTools::DowncastSessionSharedPtr(sharedPtr)),
      Service("Session", SwigTools::GetSessionPtr(sharedPtr)),
      m_sessionSharedPtr(std::move(sharedPtr)) {
    Session_director_connect(*this, Receive<FailureCallback>, Receive<FindPlayersSuccessCallback>,
                             Receive<NewSessionSuccessCallback>, Receive<UpdateAccessTokenCallback>,
                             Receive<AttachedTokenUpdateRequestedCallback>);
}

void Session::Dispose() noexcept {
    const auto self = weak_from_this().lock();  // a call may be the last owner
    // Declared after self, so it is unlocked first: the mutex is a member and must not be
    // destroyed while held. In the destructor self is empty, as no owner is left.
    const std::scoped_lock hold(m_lock);
    if (IsDisposed()) return;
    // The receivers go first, while the native session is still there, so the library has none to
    // call during the rest.
    Korrin::Guarded("Session", [&] { Session_director_connect(*this, nullptr, nullptr, nullptr, nullptr, nullptr); });
    Service::Dispose();
    m_sessionSharedPtr.Dispose();
    IdentitySessionBase::Dispose();
}

void Session::RegisterPlayer(NewSessionSuccessCallback onSuccess, FailureCallback onFailure) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onFailure));
    Session_RegisterPlayer(*this, call, call);
}
void Session::Login(const NetworkCredentials& credentials, NewSessionSuccessCallback onSuccess,
                    FailureCallback onFailure) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onFailure));
    Session_Login(*this, credentials, call, call);
}
void Session::Restore(NewSessionSuccessCallback onSuccess, FailureCallback onFailure) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onFailure));
    Session_Restore_0(*this, call, call);
}
void Session::Restore(const OptionalText& refreshToken, NewSessionSuccessCallback onSuccess,
                      FailureCallback onFailure) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onFailure));
    Session_Restore_1(*this, refreshToken, call, call);
}
bool Session::HasRestorableSession() { return Session_HasRestorableSession(); }

void Session::Attach(AttachedTokenUpdateRequestedCallback onAttachedTokenUpdateRequested, FailureCallback onFailure) {
    const Abi::CallId failure = AddPendingCallback(std::move(onFailure));
    RemovePendingCallback(m_attachedToken);
    // Stays empty when no handler was given, so the library gets to refuse it and the failure
    // callback hears of it.
    AttachedTokenUpdateRequestedCallback guarded;
    if (onAttachedTokenUpdateRequested)
        guarded = [session = weak_from_this(), handler = std::move(onAttachedTokenUpdateRequested)]() -> OptionalText {
            // The stored handler holds the session weakly and locks it for one request; if it is
            // gone, nothing is asked.
            const auto alive = std::static_pointer_cast<Session>(session.lock());
            if (!alive) return "";
            // alive may end up as the last owner, and dropping it here would run the destructor
            // inside the library's request.
            ReleaseLater(alive);
            return alive->AnswerTokenRequest(handler);
        };
    m_attachedToken = AddLastingHandler(std::move(guarded));
    Session_Attach(*this, m_attachedToken, failure);
}
OptionalText Session::AnswerTokenRequest(const AttachedTokenUpdateRequestedCallback& handler) {
    // Either the handler finishes before Dispose() goes on, or the session is found disposed and
    // the handler is not called. The mutex is recursive, so the handler may itself dispose of the
    // session.
    const std::scoped_lock hold(m_lock);
    return IsDisposed() ? "" : handler();
}

std::shared_ptr<Player> Session::GetCurrentPlayer() {
    const Abi::Object player = Session_GetCurrentPlayer(*this);
    if (!player) return nullptr;
    // The player gets this object as its identity and a copy of the shared pointer, which outlasts
    // Dispose(). shared_from_this() needs a session held by a shared_ptr, as New() returns it.
    return std::make_shared<Player>(std::static_pointer_cast<Session>(shared_from_this()),
                                    SwigTools::CopySessionSharedPtr(m_sessionSharedPtr), player);
}
void Session::FindPlayers(IdType type, const std::vector<std::string>& ids, FindPlayersSuccessCallback onSuccess,
                          FailureCallback onFailure) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onFailure));
    Session_FindPlayers(*this, type, ToSwigList(ids), call, call);
}

OptionalText Session::GetRefreshToken() const { return Session_GetRefreshToken(*this); }
AccessToken Session::GetAccessToken() const { return AccessToken(Session_GetAccessToken(*this)); }
void Session::UpdateAccessToken(UpdateAccessTokenCallback onSuccess, FailureCallback onFailure) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onFailure));
    Session_UpdateAccessToken_0(*this, call, call);
}
void Session::UpdateAccessToken() { Session_UpdateAccessToken_1(*this); }
OptionalText Session::GetAccessTokenString() const { return Session_GetAccessTokenString(*this); }

OptionalText Session::GetEncodedAppEnv() const { return Session_GetEncodedAppEnv(*this); }
OptionalText Session::GetEnvironment(const IdentitySessionParameters& parameters) {
    return Session_GetEnvironment(parameters);
}
std::uint64_t Session::GetSessionId() const { return Session_GetSessionId(*this); }
OptionalText Session::GetAccountId() const { return Session_GetAccountId(*this); }
OptionalText Session::GetSharedAccountId() const { return Session_GetSharedAccountId(*this); }
IdentitySessionParameters Session::GetParams() const {
    // The first object is a view into the session; the second is the copy that may outlive it.
    const IdentitySessionParameters view(Session_GetParams(*this));
    return IdentitySessionParameters(view);
}

}  // namespace Nimbo

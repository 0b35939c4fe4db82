#include "Platform/cloud/Session.h"

#include <atomic>
#include <chrono>
#include <cstdlib>
#include <mutex>

#include "Base/Json.h"
#include "Platform/cloud/LocalCloud.h"

namespace Nimbo::Abi {

namespace {

// As the program numbers its errors.
enum SessionError : Int { ErrorInvalidParameters = 0, ErrorNotAvailable = 3 };
enum PlayerError : Int { ErrorOtherReason = 6 };
enum IdType : Int { PlayerId = 0 };

struct OpenSessions {
    std::mutex lock;
    std::vector<std::weak_ptr<Session>> sessions;
};
OpenSessions& Open() {
    static OpenSessions& open = *new OpenSessions;  // the program may call until it has ended
    return open;
}

// Whoever asks first owns the session; the others share it.
NewObject Share(Object session) {
    if (!session) return nullptr;
    if (SharedSession shared = Of<Session>(session).weak_from_this().lock()) return Give(shared);
    const SharedSession shared(&Of<Session>(session));
    std::scoped_lock hold(Open().lock);
    std::erase_if(Open().sessions, [](const auto& one) { return one.expired(); });
    Open().sessions.push_back(shared);
    return Give(shared);
}

void Refuse(Object session, CallId failure) {
    AnswerLater(Of<Session>(session).failed.load(), failure, ErrorNotAvailable);
}

std::string Describe(const IdentitySessionParameters& parameters) {
    Korrin::Json environment = Korrin::Json::Object();
    environment.Add("clientVersion", parameters.ClientVersion)
        .Add("distributionChannel", parameters.DistributionChannel)
        .Add("platform", "Linux");
    return ToText(environment);
}

std::string ProfileAsJson(const VariantDict& profile) {
    Korrin::Json json = Korrin::Json::Object();
    for (const auto& [key, field] : profile)
        std::visit(
            [&](const auto& value) {
                if constexpr (std::is_same_v<decltype(value), const std::monostate&>)
                    json.Add(key, Korrin::Json());
                else
                    json.Add(key, value);
            },
            field.value);
    return ToText(json);
}

}  // namespace

void Session::RefreshLogin() {
    const auto ask = askLoginData.load();
    if (!ask) return;
    const CallId request = loginDataRequest;
    const std::unique_ptr<char, decltype(&std::free)> data(request ? ask(request) : nullptr, std::free);
    attached = data && *data;
    if (const auto fail = failed.load(); fail && !attached) fail(attachFailure, ErrorInvalidParameters);
}

void RefreshLogins() {
    std::unique_lock hold(Open().lock);
    const auto sessions = Open().sessions;
    hold.unlock();
    for (const auto& one : sessions)
        if (const SharedSession session = one.lock(); session && session->attached) session->RefreshLogin();
}

extern "C" {

// ---- shared pointers ----

NewObject Nimbo_SwigTools_MakeIdentitySharedPtr(Object session) noexcept { return Share(session); }
void Nimbo_SwigTools_FreeIdentitySharedPtr(Object shared) noexcept { Delete<SharedSession>(shared); }
Object Nimbo_SwigTools_GetIdentitySessionBasePtr(Object shared) noexcept {
    return reinterpret_cast<Object>(Of<SharedSession>(shared).get());
}
NewObject Nimbo_SwigTools_MakeSessionSharedPtr(Object session) noexcept { return Share(session); }
void Nimbo_SwigTools_FreeSessionSharedPtr(Object shared) noexcept { Delete<SharedSession>(shared); }
Object Nimbo_SwigTools_GetSessionPtr(Object shared) noexcept {
    return Nimbo_SwigTools_GetIdentitySessionBasePtr(shared);
}
NewObject Nimbo_SwigTools_CopySessionSharedPtr(Object shared) noexcept {
    return Share(Nimbo_SwigTools_GetSessionPtr(shared));
}
NewObject Nimbo_SwigTools_DowncastSessionSharedPtr(Object shared) noexcept {
    return Share(Nimbo_SwigTools_GetSessionPtr(shared));
}

// ---- sessions ----

NewObject Nimbo_new_Session(Object parameters) noexcept {
    static std::atomic<ULong> last = 0;
    auto* const session = new Session;
    session->id = ++last;
    session->parameters = Of<IdentitySessionParameters>(parameters);
    return reinterpret_cast<NewObject>(session);
}
void Nimbo_Session_director_connect(Object object, Answer<Int> failed, Answer<Object> playersFound, Answer<>,
                                    Answer<Object>, Question<NewText> askLoginData) noexcept {
    Session& session = Of<Session>(object);
    session.failed = failed;
    session.playersFound = playersFound;
    session.askLoginData = askLoginData;
}

void Nimbo_Session_Attach(Object object, CallId loginDataRequest, CallId failure) noexcept {
    Session& session = Of<Session>(object);
    session.loginDataRequest = loginDataRequest;
    session.attachFailure = failure;
    Later([weak = session.weak_from_this()] {
        if (const SharedSession alive = weak.lock()) alive->RefreshLogin();
    });
}

// There is nobody here who would know these.
void Nimbo_Session_RegisterPlayer(Object session, CallId, CallId failure) noexcept { Refuse(session, failure); }
void Nimbo_Session_Login(Object session, Object, CallId, CallId failure) noexcept { Refuse(session, failure); }
void Nimbo_Session_Restore_0(Object session, CallId, CallId failure) noexcept { Refuse(session, failure); }
void Nimbo_Session_Restore_1(Object session, Text, CallId, CallId failure) noexcept { Refuse(session, failure); }
void Nimbo_Session_UpdateAccessToken_0(Object session, CallId, CallId failure) noexcept { Refuse(session, failure); }
NewObject Nimbo_Session_GetAccessToken(Object) noexcept { return Give(AccessToken()); }

// The only player to be found is the one who plays.
void Nimbo_Session_FindPlayers(Object session, Int type, Object ids, CallId success, CallId) noexcept {
    const std::string account = LocalCloud::Current().Content().account;
    OtherPlayerDict found;
    for (const std::string& id : Of<StringList>(ids))
        if (type == PlayerId && id == account)
            found.Set(id, {id, {Of<Session>(session).player.data.open}, Of<Session>(session).player.networks});
    Later([answer = Of<Session>(session).playersFound, success, found]() mutable {
        if (answer) answer(success, Lend(found));
    });
}
Object Nimbo_Session_GetCurrentPlayer(Object session) noexcept {
    return Of<Session>(session).attached ? Lend(Of<Session>(session).player) : nullptr;
}

NewText Nimbo_Session_GetEnvironment(Object parameters) noexcept {
    return GiveText(Describe(Of<IdentitySessionParameters>(parameters)));
}
NewText Nimbo_Session_GetEncodedAppEnv(Object session) noexcept {
    return GiveText(Describe(Of<Session>(session).parameters));
}
ULong Nimbo_Session_GetSessionId(Object session) noexcept { return Of<Session>(session).id; }

// The same through either view of a session.
#define IDENTITY(Class)                                                                                \
    NewText Nimbo_##Class##_GetAccountId(Object session) noexcept {                                    \
        return GiveText(Of<Session>(session).attached ? LocalCloud::Current().Content().account : ""); \
    }                                                                                                  \
    NewText Nimbo_##Class##_GetSharedAccountId(Object session) noexcept {                              \
        return Nimbo_##Class##_GetAccountId(session);                                                  \
    }                                                                                                  \
    Object Nimbo_##Class##_GetParams(Object session) noexcept { return Lend(Of<Session>(session).parameters); }
IDENTITY(Session)
IDENTITY(IdentitySessionBase)

void Nimbo_IdentitySessionBase_SetProfileField(Object session, Text key, Object value) noexcept {
    Of<Session>(session).profile.Set(Read(key), Of<Variant>(value));
}
void Nimbo_IdentitySessionBase_SetProfileFields(Object session, Object fields) noexcept {
    for (const auto& [key, value] : Of<VariantDict>(fields)) Of<Session>(session).profile.Set(key, value);
}
void Nimbo_IdentitySessionBase_ClearProfileFields(Object session) noexcept { Of<Session>(session).profile.Clear(); }
NewText Nimbo_IdentitySessionBase_GetProfileFieldsAsJson(Object session) noexcept {
    return GiveText(ProfileAsJson(Of<Session>(session).profile));
}

// ---- players ----

NewObject Nimbo_new_Player_0(Object shared) noexcept {
    return Give(Of<Session>(Nimbo_SwigTools_GetSessionPtr(shared)).player);
}
NewObject Nimbo_new_Player_1(Object other) noexcept { return Give(Of<Player>(other)); }
void Nimbo_delete_Player(Object player) noexcept { Delete<Player>(player); }
void Nimbo_Player_director_connect(Object player, Answer<Int> failed, Answer<>) noexcept {
    Of<Player>(player).failed = failed;
}
NewText Nimbo_Player_GetPlayerId(Object) noexcept { return GiveText(LocalCloud::Current().Content().account); }
Object Nimbo_Player_GetNetworks(Object player) noexcept { return Lend(Of<Player>(player).networks); }
NewObject Nimbo_Player_GetData(Object player) noexcept { return Give(Of<Player>(player).data); }
void Nimbo_Player_AddNetwork(Object player, Object, CallId, CallId failure) noexcept {
    AnswerLater(Of<Player>(player).failed, failure, ErrorOtherReason);
}
void Nimbo_Player_RemoveNetwork(Object player, Int, CallId, CallId failure) noexcept {
    AnswerLater(Of<Player>(player).failed, failure, ErrorOtherReason);
}
void Nimbo_Player_SetData(Object player, Object, CallId, CallId failure) noexcept {
    AnswerLater(Of<Player>(player).failed, failure, ErrorOtherReason);
}

// ---- their data ----

NewObject Nimbo_new_PlayerData_0() noexcept { return Give(PlayerData()); }
NewObject Nimbo_new_PlayerData_1(Object other) noexcept { return Give(Of<PlayerData>(other)); }
void Nimbo_delete_PlayerData(Object data) noexcept { Delete<PlayerData>(data); }
Object Nimbo_PlayerData_GetPublic(Object data) noexcept { return Lend(Of<PlayerData>(data).open); }
Object Nimbo_PlayerData_GetPrivate(Object data) noexcept { return Lend(Of<PlayerData>(data).closed); }
Bool Nimbo_PlayerData_SetPublic_0(Object data, Object values) noexcept {
    Of<PlayerData>(data).open = Of<StringDict>(values);
    return Bool::Yes;
}
Bool Nimbo_PlayerData_SetPublic_1(Object data, Text key, Text value) noexcept {
    Of<PlayerData>(data).open.Set(Read(key), Read(value));
    return Bool::Yes;
}
Bool Nimbo_PlayerData_SetPrivate_0(Object data, Object values) noexcept {
    Of<PlayerData>(data).closed = Of<StringDict>(values);
    return Bool::Yes;
}
Bool Nimbo_PlayerData_SetPrivate_1(Object data, Text key, Text value) noexcept {
    Of<PlayerData>(data).closed.Set(Read(key), Read(value));
    return Bool::Yes;
}
void Nimbo_PlayerData_SetBirthday(Object data, Text date) noexcept { Of<PlayerData>(data).birthday = Read(date); }
void Nimbo_PlayerData_SetBirthdayFromAge(Object data, Size age) noexcept {
    const std::chrono::year_month_day today(std::chrono::floor<std::chrono::days>(std::chrono::system_clock::now()));
    Of<PlayerData>(data).birthday = std::to_string(static_cast<int>(today.year()) - Long{age}) + "-01-01";
}
NewText Nimbo_PlayerData_GetBirthday(Object data) noexcept { return GiveText(Of<PlayerData>(data).birthday); }
void Nimbo_PlayerData_SetGender(Object data, Int gender) noexcept { Of<PlayerData>(data).gender = gender; }
Int Nimbo_PlayerData_GetGender(Object data) noexcept { return Of<PlayerData>(data).gender; }

NewObject Nimbo_new_OtherPlayer_1(Object other) noexcept { return Give(Of<OtherPlayer>(other)); }
void Nimbo_delete_OtherPlayer(Object player) noexcept { Delete<OtherPlayer>(player); }
NewText Nimbo_OtherPlayer_GetPlayerId(Object player) noexcept { return GiveText(Of<OtherPlayer>(player).id); }
NewObject Nimbo_OtherPlayer_GetData(Object player) noexcept { return Give(Of<OtherPlayer>(player).data); }
Object Nimbo_OtherPlayer_GetNetworks(Object player) noexcept { return Lend(Of<OtherPlayer>(player).networks); }

NewObject Nimbo_new_OtherPlayerData_0(Object data) noexcept { return Give(OtherPlayerData{Of<PlayerData>(data).open}); }
NewObject Nimbo_new_OtherPlayerData_1(Object other) noexcept { return Give(Of<OtherPlayerData>(other)); }
void Nimbo_delete_OtherPlayerData(Object data) noexcept { Delete<OtherPlayerData>(data); }
Object Nimbo_OtherPlayerData_GetPublic(Object data) noexcept { return Lend(Of<OtherPlayerData>(data).open); }

}  // extern "C"
}  // namespace Nimbo::Abi

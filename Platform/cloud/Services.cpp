// The services of which this machine has little or nothing.
#include "Base/Errors.h"
#include "Platform/cloud/Library.h"
#include "Platform/cloud/LocalCloud.h"

namespace Nimbo::Abi {

namespace {

struct PushNotifications {
    Answer<> succeeded = Nobody;
    std::string token;  // kept in memory only
};

struct NetworkTime {
    Answer<ULong> synchronized = Nobody;
    bool isSync = false;
};

struct Eraser {
    Answer<Object> succeeded = Nobody;
    Answer<Int, Text> failed = Nobody;
    Answer<> cancelled = Nobody;
};
enum ErasureState : Int { StateNotScheduled, StateScheduled };
constexpr Long ErasureDelay = Long{30} * 24 * 60 * 60 * 1000;

struct ErasureDialog {
    Answer<> dismissed = Nobody;
    Answer<Int, Text> failed = Nobody;
};

// Each request to them fails.
struct Failing {
    Answer<Int, Text> failed = Nobody;
};
constexpr Int OtherError = 1;

struct Assets {
    Answer<Object, Object, Int, Text> failed = Nobody;
    Answer<Object> obsoleteRemoved = Nobody;
};

void FailLoading(Object assets, StringList list, CallId failure) {
    constexpr Int errorOther = -100;
    Later([failed = Of<Assets>(assets).failed, wanted = std::move(list), failure]() mutable {
        StringList missing = wanted;
        failed(failure, Lend(wanted), Lend(missing), errorOther, NotAvailable);
    });
}

}  // namespace

extern "C" {

#define SERVICE(Class, Type)                                              \
    NewObject Nimbo_new_##Class(Object) noexcept { return Give(Type()); } \
    void Nimbo_delete_##Class(Object service) noexcept { Delete<Type>(service); }

// ---- push notifications: every device is welcome ----

NewObject Nimbo_new_PushNotifications(Object, Text deviceToken) noexcept {
    return Give(PushNotifications{nullptr, Read(deviceToken)});
}
void Nimbo_delete_PushNotifications(Object push) noexcept { Delete<PushNotifications>(push); }
void Nimbo_PushNotifications_director_connect(Object push, Answer<> succeeded, Answer<Int, Text>) noexcept {
    Of<PushNotifications>(push).succeeded = succeeded;
}
void Nimbo_PushNotifications_RegisterDevice(Object push, CallId success, CallId) noexcept {
    AnswerLater(Of<PushNotifications>(push).succeeded, success);
}
void Nimbo_PushNotifications_UnregisterDevice(Object push, CallId success, CallId) noexcept {
    AnswerLater(Of<PushNotifications>(push).succeeded, success);
}
void Nimbo_PushNotifications_NotificationClicked(Object push, Text, CallId success, CallId) noexcept {
    AnswerLater(Of<PushNotifications>(push).succeeded, success);
}
NewText Nimbo_PushNotifications_GetDeviceToken(Object push) noexcept {
    return GiveText(Of<PushNotifications>(push).token);
}

// ---- analytics: the events go into a file. No event is worth an error in the program ----

SERVICE(Analytics, Failing)
void Nimbo_Analytics_Log_0(Object, Text name, Object parameters) noexcept {
    Korrin::Guarded("An event", [&] { LocalCloud::Current().AddEvent(Read(name), Of<StringDict>(parameters)); });
}
void Nimbo_Analytics_Log_1(Object analytics, Text name) noexcept { Nimbo_Analytics_Log_0(analytics, name, nullptr); }

// ---- privacy pages: the log says which one would open ----

void Nimbo_PrivacyWeb_OpenCustom_0(Object, Text, Text baseUrl) noexcept {
    Korrin::Log(Korrin::LogLevel::Information, "The privacy pages of {address} would open now", Read(baseUrl));
}
void Nimbo_PrivacyWeb_OpenCustom_1(Object session, Text locale, Text baseUrl, Object) noexcept {
    Nimbo_PrivacyWeb_OpenCustom_0(session, locale, baseUrl);
}
void Nimbo_PrivacyWeb_Open_0(Object session, Text locale) noexcept {
    Nimbo_PrivacyWeb_OpenCustom_0(session, locale, "https://cloud.invalid");
}
void Nimbo_PrivacyWeb_Open_1(Object session, Text locale, Object) noexcept { Nimbo_PrivacyWeb_Open_0(session, locale); }

// ---- time: this machine's ----

SERVICE(NetworkTime, NetworkTime)
void Nimbo_NetworkTime_director_connect(Object time, Answer<ULong> synchronized, Answer<Int, Text>) noexcept {
    Of<NetworkTime>(time).synchronized = synchronized;
}
void Nimbo_NetworkTime_Sync(Object time, CallId success, CallId) noexcept {
    Of<NetworkTime>(time).isSync = true;
    Later([answer = Of<NetworkTime>(time).synchronized, success] { answer(success, static_cast<ULong>(Now())); });
}
ULong Nimbo_NetworkTime_GetTime(Object) noexcept { return static_cast<ULong>(Now()); }
Bool Nimbo_NetworkTime_IsSync(Object time) noexcept { return Truth(Of<NetworkTime>(time).isSync); }

// ---- erasure: it is scheduled, and can be cancelled, but nothing ever goes ----

SERVICE(Eraser, Eraser)
void Nimbo_Eraser_director_connect(Object eraser, Answer<Object> succeeded, Answer<Int, Text> failed,
                                   Answer<> cancelled) noexcept {
    Of<Eraser>(eraser) = {succeeded, failed, cancelled};
}
void Nimbo_Eraser_GetErasureState(Object eraser, CallId success, CallId) noexcept {
    Later([answer = Of<Eraser>(eraser).succeeded, success] {
        Eraser_Erasure erasure = LocalCloud::Current().Content().erasure.value_or(Eraser_Erasure());
        answer(success, Lend(erasure));
    });
}
void Nimbo_Eraser_RequestErasure(Object eraser, CallId success, CallId failure) noexcept {
    const bool stored = Korrin::Guarded("The erasure", [] {
        LocalCloud::Current().Change([now = Now()](CloudContent& content) {
            if (!content.erasure) content.erasure = Eraser_Erasure{StateScheduled, now, now, now + ErasureDelay};
        });
    });
    if (stored)
        Nimbo_Eraser_GetErasureState(eraser, success, failure);
    else
        AnswerLater(Of<Eraser>(eraser).failed, failure, OtherError, "The request could not be stored");
}
void Nimbo_Eraser_CancelErasure(Object eraser, CallId success, CallId failure) noexcept {
    const bool stored = Korrin::Guarded(
        "The erasure", [] { LocalCloud::Current().Change([](CloudContent& content) { content.erasure.reset(); }); });
    if (stored)
        AnswerLater(Of<Eraser>(eraser).cancelled, success);
    else
        AnswerLater(Of<Eraser>(eraser).failed, failure, OtherError, "The request could not be stored");
}

NewObject Nimbo_new_ErasureDialog_0(Object, Text) noexcept { return Give(ErasureDialog()); }
NewObject Nimbo_new_ErasureDialog_1(Object) noexcept { return Give(ErasureDialog()); }
void Nimbo_delete_ErasureDialog(Object dialog) noexcept { Delete<ErasureDialog>(dialog); }
void Nimbo_ErasureDialog_director_connect(Object dialog, Answer<>, Answer<> dismissed,
                                          Answer<Int, Text> failed) noexcept {
    Of<ErasureDialog>(dialog) = {dismissed, failed};
}
void Nimbo_ErasureDialog_Initialize(Object dialog, CallId, CallId failure) noexcept {
    constexpr Int otherError = 3;
    AnswerLater(Of<ErasureDialog>(dialog).failed, failure, otherError, NotAvailable);
}
void Nimbo_ErasureDialog_Show(Object dialog, CallId dismissed) noexcept {
    AnswerLater(Of<ErasureDialog>(dialog).dismissed, dismissed);
}

// ---- what only the maker's servers can do ----

SERVICE(Summary, Failing)
void Nimbo_Summary_director_connect(Object summary, Answer<Object>, Answer<Int, Text> failed) noexcept {
    Of<Failing>(summary).failed = failed;
}
void Nimbo_Summary_RequestSummary(Object summary, CallId, CallId failure) noexcept {
    AnswerLater(Of<Failing>(summary).failed, failure, OtherError, NotAvailable);
}

SERVICE(AppConfiguration, Failing)
void Nimbo_AppConfiguration_director_connect(Object configuration, Answer<Text>, Answer<Int, Text> failed) noexcept {
    Of<Failing>(configuration).failed = failed;
}
void Nimbo_AppConfiguration_Fetch(Object configuration, CallId, CallId failure) noexcept {
    AnswerLater(Of<Failing>(configuration).failed, failure, OtherError, NotAvailable);
}

SERVICE(GameLogs, Failing)
void Nimbo_GameLogs_director_connect(Object logs, Answer<Long>, Answer<Int, Text> failed) noexcept {
    Of<Failing>(logs).failed = failed;
}
void Nimbo_GameLogs_Post(Object logs, Text, Object, CallId, CallId failure) noexcept {
    AnswerLater(Of<Failing>(logs).failed, failure, OtherError, NotAvailable);
}

SERVICE(Attribution, Failing)  // and nobody came through a link

// ---- assets: none can be loaded, and none are obsolete ----

NewObject Nimbo_new_Assets_0(Object) noexcept { return Give(Assets()); }
NewObject Nimbo_new_Assets_1(Object, Bool) noexcept { return Give(Assets()); }
void Nimbo_delete_Assets(Object assets) noexcept { Delete<Assets>(assets); }
void Nimbo_Assets_director_connect(Object assets, Answer<Int, Text>, Answer<Object, Object, double, double>,
                                   Answer<Object>, Answer<Object>, Answer<Object, Object, Int, Text> failed,
                                   Answer<Object> obsoleteRemoved) noexcept {
    Of<Assets>(assets) = {failed, obsoleteRemoved};
}
void Nimbo_Assets_Load_0(Object assets, Object list, CallId, CallId failure, CallId) noexcept {
    FailLoading(assets, Of<StringList>(list), failure);
}
void Nimbo_Assets_Load_1(Object assets, Object list, CallId, CallId failure) noexcept {
    FailLoading(assets, Of<StringList>(list), failure);
}
void Nimbo_Assets_Load_2(Object assets, Object list, Int, CallId, CallId failure, CallId) noexcept {
    FailLoading(assets, Of<StringList>(list), failure);
}
void Nimbo_Assets_Load_3(Object assets, Object list, Int, CallId, CallId failure) noexcept {
    FailLoading(assets, Of<StringList>(list), failure);
}
void Nimbo_Assets_LoadMetadata_0(Object assets, Object list, CallId, CallId failure) noexcept {
    FailLoading(assets, Of<StringList>(list), failure);
}
void Nimbo_Assets_LoadMetadata_1(Object assets, CallId, CallId failure) noexcept { FailLoading(assets, {}, failure); }
void Nimbo_Assets_RemoveObsoleteAssets_1(Object assets, CallId complete) noexcept {
    Later([answer = Of<Assets>(assets).obsoleteRemoved, complete] {
        StringList removed;
        answer(complete, Lend(removed));
    });
}
void Nimbo_Assets_RemoveObsoleteAssets_0(Object assets, CallId complete, CallId) noexcept {
    Nimbo_Assets_RemoveObsoleteAssets_1(assets, complete);
}

}  // extern "C"
}  // namespace Nimbo::Abi

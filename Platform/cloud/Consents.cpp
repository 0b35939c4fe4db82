// The consents and the terms of service, which are one of them. This machine has no dialog to ask the player in, so the
// terms accept themselves, and the log says so. To try the other cases, set NIMBOSDK_TOS=decline, or =fail for a
// service that is out of order.
#include <cstdlib>
#include <string_view>

#include "Base/Errors.h"
#include "Platform/cloud/Library.h"
#include "Platform/cloud/LocalCloud.h"

namespace Nimbo::Abi {

namespace {

constexpr Text TosId = "tos";
// With a new version here, answers given to the former one count as obsolete.
constexpr Text TosVersion = "1";

// As the program numbers them.
enum ConsentState : Int { NotAnswered, Obsolete, Yes, No };
enum ConsentError : Int { InvalidParameters = 1, OtherError = 2 };
enum TosState : Int { TosStateNotAccepted = 1, TosStateAccepted = 2 };
enum TosError : Int { NetworkError };

// In the order of director_connect, which fills it as a whole; UpdateAnswer takes it apart in the
// same order.
struct Consents {
    Answer<> updated = Nobody;
    Answer<Object> listed = Nobody;
    Answer<Int, Text> failed = Nobody;
};

// The first two have the same type, so the compiler wouldn't notice if they changed places here or
// in director_connect.
struct TosDialog {
    Answer<Int> initialized = Nobody;
    Answer<Int> dismissed = Nobody;
    Answer<Int, Text> failed = Nobody;
};

// Put together anew at each call from the stored answer; the locale is only handed through to the
// sections. An answer Yes to version "1" counts while TosVersion is "1"; if that became "2", the
// same record would read as Obsolete.
Consents_Consent TosConsent(const std::string& locale) {
    Consents_Consent consent;
    consent.Id = TosId;
    consent.Version = TosVersion;
    consent.Sections = {{"terms", "The rules of playing together.", locale, "https://cloud.invalid/terms"},
                        {"privacy", "What is known of a player, and why.", locale, "https://cloud.invalid/privacy"}};
    consent.Properties = StringDict();
    consent.Grants = StringList();
    // Held by value, so that the pointer found in it stays good while it is read.
    const CloudContent content = LocalCloud::Current().Content();
    if (const ConsentAnswer* const given = content.consents.Find(TosId)) {
        consent.Answer = given->version == TosVersion ? given->answer : Obsolete;
        consent.Modified = given->modified;
    }
    return consent;
}

// The caller runs this in Guarded, so that a failure to store becomes an answer to the program.
void SetAnswer(const std::string& id, const std::string& version, Int answer) {
    LocalCloud::Current().Change([&](CloudContent& content) { content.consents.Set(id, {version, answer, Now()}); });
}

// Only Yes to the current version counts: No, Obsolete and no answer at all are not accepted.
TosState CurrentTosState() { return TosConsent("").Answer == Yes ? TosStateAccepted : TosStateNotAccepted; }

// Asks the environment each time, so a change takes effect at the next call. Unset matches
// nothing.
bool IsWished(std::string_view what) {
    const char* const wish = std::getenv("NIMBOSDK_TOS");
    return wish && wish == what;
}

// Declining stores nothing: the state stays what it was before.
void AcceptTos() {
    if (IsWished("decline")) {
        Korrin::Log(Korrin::LogLevel::Information, "The terms of service were declined, as NIMBOSDK_TOS says");
        return;
    }
    // Who accepts gets in, also where that can't be written.
    LocalCloud::Current().ChangeAnyway([](CloudContent& content) {
        content.consents.Set(TosId, {TosVersion, Yes, Now()});
    });
    Korrin::Log(Korrin::LogLevel::Information,
                "The terms of service were accepted without asking: there is no dialog on this machine");
}

}  // namespace

extern "C" {

// ---- consents ----

NewObject Nimbo_new_Consents(Object) noexcept { return Give(Consents()); }
void Nimbo_delete_Consents(Object consents) noexcept { Delete<Consents>(consents); }
void Nimbo_Consents_director_connect(Object consents, Answer<> updated, Answer<Object> listed,
                                     Answer<Int, Text> failed) noexcept {
    Of<Consents>(consents) = {updated, listed, failed};
}
// The locale is read at once, since the text is lent only for this call. The items live inside the
// answer for as long as the program may look at them.
void Nimbo_Consents_GetConsents(Object consents, Text locale, CallId success, CallId) noexcept {
    Later([answer = Of<Consents>(consents).listed, success, locale = Read(locale)] {
        ConsentItems items{TosConsent(locale)};
        answer(success, Lend(items));
    });
}
void Nimbo_Consents_UpdateAnswer(Object consents, Text consentId, Text consentVersion, Int answer, CallId success,
                                 CallId failure) noexcept {
    // Copies of the three functions, so that the answer doesn't need the object, which may be
    // deleted by then.
    const auto [updated, listed, failed] = Of<Consents>(consents);
    const std::string id = Read(consentId), version = Read(consentVersion);
    // Refused before anything is stored, but answered later like the rest, so the program never
    // gets its answer inside its own call.
    if (id != TosId) return AnswerLater(failed, failure, InvalidParameters, "There is no such consent");
    // Either updated or failed is called, not both. The version is stored as the program gave it:
    // an answer to version "0" is kept, but reads as Obsolete afterwards.
    Later([=] {
        if (Korrin::Guarded("The answer to a consent", [&] { SetAnswer(id, version, answer); }))
            updated(success);
        else
            failed(failure, OtherError, "The answer could not be stored");
    });
}

// ---- terms of service ----

NewObject Nimbo_new_TosDialog_0(Object, Text) noexcept { return Give(TosDialog()); }
NewObject Nimbo_new_TosDialog_1(Object) noexcept { return Give(TosDialog()); }
NewObject Nimbo_new_TosDialog_2(Object, Object) noexcept { return Give(TosDialog()); }
void Nimbo_delete_TosDialog(Object dialog) noexcept { Delete<TosDialog>(dialog); }
void Nimbo_TosDialog_director_connect(Object dialog, Answer<Int> initialized, Answer<Int> dismissed,
                                      Answer<Int, Text> failed) noexcept {
    Of<TosDialog>(dialog) = {initialized, dismissed, failed};
}
// Only asks for the state; accepting is left to Show. With NIMBOSDK_TOS=fail the failure function
// gets the answer instead.
void Nimbo_TosDialog_Initialize(Object dialog, CallId success, CallId failure) noexcept {
    if (IsWished("fail"))
        return AnswerLater(Of<TosDialog>(dialog).failed, failure, NetworkError, "The service is out of order");
    Later([answer = Of<TosDialog>(dialog).initialized, success] { answer(success, CurrentTosState()); });
}
void Nimbo_TosDialog_Show(Object dialog, CallId dismissed) noexcept {
    Later([answer = Of<TosDialog>(dialog).dismissed, dismissed] {
        // Guarded, so that the program hears of the dismissal even if accepting fails. The state
        // is read after that, and so tells what has really come of it.
        Korrin::Guarded("The terms of service", AcceptTos);
        answer(dismissed, CurrentTosState());
    });
}
// Answered at once, from what is stored, without the dialog.
Int Nimbo_TosDialog_GetTosState(Object) noexcept { return CurrentTosState(); }
NewText Nimbo_TosDialog_TosConsentIdentifier() noexcept { return GiveText(TosId); }
Bool Nimbo_TosDialog_IsSupported() noexcept { return Bool::Yes; }

}  // extern "C"
}  // namespace Nimbo::Abi

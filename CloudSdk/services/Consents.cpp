/*
 * Reads the user's consents from the native library and sends answers back to it. Both requests
 * store their callbacks under one call number and pass that number for success and for error; the
 * receivers connected in the constructor take the reply. Section and Consent wrap native records,
 * and their getters and setters go to the record each time, with no copy kept on this side. Lists
 * and dictionaries are converted between the library's types and the standard ones at each
 * crossing.
 */
#include "CloudSdk/services/Consents.h"

#include "CloudSdk/native/Properties.h"
#include "CloudSdk/native/Receive.h"
#include "CloudSdk/native/StringDict.h"
#include "CloudSdk/native/StringList.h"
#include "CloudSdk/services/ConsentItems.h"
#include "CloudSdk/services/ConsentSections.h"
#include "CloudSdk/session/IdentitySessionBase.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

std::shared_ptr<Consents> Consents::New(const IdentitySessionBase& session) {
    return std::make_shared<Consents>(new_Consents(session.SharedPtr()));
}
// The receivers go by position, and both success types come before the error type that the two
// requests share.
Consents::Consents(Created created) : Service("Consents", created, delete_Consents) {
    Consents_director_connect(*this, Receive<UpdateAnswerSuccessCallback>, Receive<GetConsentsSuccessCallback>,
                              Receive<ErrorCallback>);
}

void Consents::GetConsents(const OptionalText& locale, GetConsentsSuccessCallback onSuccess, ErrorCallback onError) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onError));
    Consents_GetConsents(*this, locale, call, call);
}
// Both the consent's id and its version are sent, so an answer names the version of the text it
// was given to.
void Consents::UpdateAnswer(const OptionalText& consentId, const OptionalText& consentVersion, Answer answer,
                            UpdateAnswerSuccessCallback onSuccess, ErrorCallback onError) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onError));
    Consents_UpdateAnswer(*this, consentId, consentVersion, answer, call, call);
}

// ---- sections ----

Consents::Section::Section(Created created) : Proxy("Section", created, delete_Consents_Section) {}
Consents::Section::Section(Abi::Object view) : Proxy("Section", view) {}
// Builds the record in the library first and then delegates, so that the handle is wrapped in one
// place only.
Consents::Section::Section(const OptionalText& id, const OptionalText& text, const OptionalText& locale,
                           const OptionalText& url)
    : Section(new_Consents_Section_0(id, text, locale, url)) {}
// The library copies the record in a single call, where Assets::Info sets its fields one by one.
Consents::Section::Section(const Section& other) : Section(new_Consents_Section_1(other)) {}

NIMBO_TEXT_PROPERTY(Consents::Section, Consents_Section, Id)
NIMBO_TEXT_PROPERTY(Consents::Section, Consents_Section, Text)
NIMBO_TEXT_PROPERTY(Consents::Section, Consents_Section, Locale)
NIMBO_TEXT_PROPERTY(Consents::Section, Consents_Section, Url)

// ---- consents ----

Consents::Consent::Consent(Created created) : Proxy("Consent", created, delete_Consents_Consent) {}
Consents::Consent::Consent(Abi::Object view) : Proxy("Consent", view) {}
// Sections, properties and grants are converted to the library's types for this call. Empty ones
// are passed as empty collections, not left out.
Consents::Consent::Consent(const OptionalText& id, const OptionalText& version, Consents::Answer answer,
                           const std::vector<Section>& sections,
                           const Korrin::OrderedMap<std::string, std::string>& properties,
                           const std::vector<std::string>& grants, std::int64_t modified)
    : Consent(new_Consents_Consent_0(id, version, answer, ToSwigList(sections), ToSwigDict(properties),
                                     ToSwigList(grants), modified)) {}
Consents::Consent::Consent(const Consent& other) : Consent(new_Consents_Consent_1(other)) {}

// Answer is an enum but goes through the number property, as Modified does.
NIMBO_TEXT_PROPERTY(Consents::Consent, Consents_Consent, Id)
NIMBO_TEXT_PROPERTY(Consents::Consent, Consents_Consent, Version)
NIMBO_NUMBER_PROPERTY(Consents::Consent, Consents_Consent, Answer, Consents::Answer)
NIMBO_NUMBER_PROPERTY(Consents::Consent, Consents_Consent, Modified, std::int64_t)

std::optional<std::vector<Consents::Section>> Consents::Consent::Sections() const {
    const Abi::Object sections = Consents_Consent_Sections_get(*this);
    // A null handle means that the record has no list, which is kept apart from an empty one: no
    // list gives nullopt, a list without entries gives an empty vector.
    if (!sections) return std::nullopt;
    return ToList(ConsentSections(sections));
}
// Takes a plain vector, so it can set an empty list but can't bring back the absent one that
// Sections reports as nullopt.
void Consents::Consent::SetSections(const std::vector<Section>& value) {
    Consents_Consent_Sections_set(*this, ToSwigList(value));
}
std::optional<Korrin::OrderedMap<std::string, std::string>> Consents::Consent::Properties() const {
    const Abi::Object properties = Consents_Consent_Properties_get(*this);
    // Checked before wrapping, so StringDict is never built on a null handle.
    if (!properties) return std::nullopt;
    return ToDictionary(StringDict(properties));
}
// Replaces the whole dictionary. To change one entry, read Properties, alter the copy and set it
// again.
void Consents::Consent::SetProperties(const Korrin::OrderedMap<std::string, std::string>& value) {
    Consents_Consent_Properties_set(*this, ToSwigDict(value));
}
std::optional<std::vector<std::string>> Consents::Consent::Grants() const {
    const Abi::Object grants = Consents_Consent_Grants_get(*this);
    // The same distinction as for sections: a caller must test for nullopt before going through
    // the grants.
    if (!grants) return std::nullopt;
    return ToList(StringList(grants));
}
// Changing the vector that Grants returned has no effect on the record until it is passed in here.
void Consents::Consent::SetGrants(const std::vector<std::string>& value) {
    Consents_Consent_Grants_set(*this, ToSwigList(value));
}

}  // namespace Nimbo

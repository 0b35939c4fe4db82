#include "Platform/cloud/Records.h"

#include "Platform/cloud/Library.h"
#include "Platform/cloud/LocalCloud.h"

namespace Nimbo::Abi {
extern "C" {

#define DELETE(Record) \
    void Nimbo_delete_##Record(Object record) noexcept { Delete<Record>(record); }
#define PROPERTY(Record, Name, Type)                                                               \
    Type Nimbo_##Record##_##Name##_get(Object record) noexcept { return Of<Record>(record).Name; } \
    void Nimbo_##Record##_##Name##_set(Object record, Type value) noexcept { Of<Record>(record).Name = value; }
#define TEXT(Record, Name)                                                                                      \
    NewText Nimbo_##Record##_##Name##_get(Object record) noexcept { return GiveText(Of<Record>(record).Name); } \
    void Nimbo_##Record##_##Name##_set(Object record, Text value) noexcept { Of<Record>(record).Name = Read(value); }
// One that may be missing, such as the sections of a consent.
#define CONTAINER(Record, Name, Container)                                     \
    Object Nimbo_##Record##_##Name##_get(Object record) noexcept {             \
        auto& value = Of<Record>(record).Name;                                 \
        return value ? Lend(*value) : nullptr;                                 \
    }                                                                          \
    void Nimbo_##Record##_##Name##_set(Object record, Object value) noexcept { \
        Of<Record>(record).Name = Of<Container>(value);                        \
    }

// ---- values of several types ----

NewObject Nimbo_new_Variant_0() noexcept { return Give(Variant()); }
NewObject Nimbo_new_Variant_1(Text value) noexcept { return Give(Variant{Read(value)}); }
NewObject Nimbo_new_Variant_2(Bool value) noexcept { return Give(Variant{value != Bool::No}); }
NewObject Nimbo_new_Variant_3(Int value) noexcept { return Give(Variant{std::int64_t{value}}); }
NewObject Nimbo_new_Variant_4(Long value) noexcept { return Give(Variant{value}); }
NewObject Nimbo_new_Variant_5(double value) noexcept { return Give(Variant{value}); }
NewObject Nimbo_new_Variant_6(Object other) noexcept { return Give(Of<Variant>(other)); }
DELETE(Variant)
Int Nimbo_Variant_GetVariantType(Object variant) noexcept {
    return static_cast<Int>(Of<Variant>(variant).value.index());
}
// As another type than its own, a value is empty.
NewText Nimbo_Variant_StringValue(Object variant) noexcept {
    const auto* const text = std::get_if<std::string>(&Of<Variant>(variant).value);
    return GiveText(text ? *text : "");
}
Long Nimbo_Variant_IntValue(Object variant) noexcept {
    const auto* const number = std::get_if<std::int64_t>(&Of<Variant>(variant).value);
    return number ? *number : 0;
}
double Nimbo_Variant_DoubleValue(Object variant) noexcept {
    const auto* const number = std::get_if<double>(&Of<Variant>(variant).value);
    return number ? *number : 0;
}
Bool Nimbo_Variant_BoolValue(Object variant) noexcept {
    const auto* const value = std::get_if<bool>(&Of<Variant>(variant).value);
    return Truth(value && *value);
}

// ---- versions ----

NewObject Nimbo_new_Version() noexcept { return Give(Version()); }
DELETE(Version)
PROPERTY(Version, Major, Int)
PROPERTY(Version, Minor, Int)
PROPERTY(Version, Revision, Int)
PROPERTY(Version, Hotfix, Int)
TEXT(Version, String)

// ---- sessions ----

NewObject Nimbo_new_IdentitySessionParameters() noexcept { return Give(IdentitySessionParameters()); }
DELETE(IdentitySessionParameters)
TEXT(IdentitySessionParameters, ServerUrl)
TEXT(IdentitySessionParameters, ClientId)
TEXT(IdentitySessionParameters, ClientVersion)
TEXT(IdentitySessionParameters, ClientSecret)
TEXT(IdentitySessionParameters, Locale)
TEXT(IdentitySessionParameters, DistributionChannel)
TEXT(IdentitySessionParameters, Definition)
TEXT(IdentitySessionParameters, BuildId)

NewObject Nimbo_new_AccessToken_0(Text token, Long expiresAt) noexcept {
    return Give(AccessToken{Read(token), expiresAt});
}
NewObject Nimbo_new_AccessToken_1(Object other) noexcept { return Give(Of<AccessToken>(other)); }
DELETE(AccessToken)
NewText Nimbo_AccessToken_GetToken(Object token) noexcept { return GiveText(Of<AccessToken>(token).token); }
Long Nimbo_AccessToken_ExpiresInMillis(Object token) noexcept { return Of<AccessToken>(token).expiresAt - Now(); }
Bool Nimbo_AccessToken_IsExpired(Object token) noexcept { return Truth(Of<AccessToken>(token).expiresAt <= Now()); }

// ---- consents ----

NewObject Nimbo_new_Consents_Section_0(Text id, Text text, Text locale, Text url) noexcept {
    return Give(Consents_Section{Read(id), Read(text), Read(locale), Read(url)});
}
NewObject Nimbo_new_Consents_Section_1(Object other) noexcept { return Give(Of<Consents_Section>(other)); }
DELETE(Consents_Section)
TEXT(Consents_Section, Id)
TEXT(Consents_Section, Text)
TEXT(Consents_Section, Locale)
TEXT(Consents_Section, Url)

NewObject Nimbo_new_Consents_Consent_0(Text id, Text version, Int answer, Object sections, Object properties,
                                       Object grants, Long modified) noexcept {
    return Give(Consents_Consent{Read(id), Read(version), answer, Of<ConsentSections>(sections),
                                 Of<StringDict>(properties), Of<StringList>(grants), modified});
}
NewObject Nimbo_new_Consents_Consent_1(Object other) noexcept { return Give(Of<Consents_Consent>(other)); }
DELETE(Consents_Consent)
TEXT(Consents_Consent, Id)
TEXT(Consents_Consent, Version)
PROPERTY(Consents_Consent, Answer, Int)
PROPERTY(Consents_Consent, Modified, Long)
CONTAINER(Consents_Consent, Sections, ConsentSections)
CONTAINER(Consents_Consent, Properties, StringDict)
CONTAINER(Consents_Consent, Grants, StringList)

// ---- what services answer ----

NewObject Nimbo_new_Eraser_Erasure_0() noexcept { return Give(Eraser_Erasure()); }
NewObject Nimbo_new_Eraser_Erasure_1(Int state, Long created, Long lastModified, Long scheduledErasure) noexcept {
    return Give(Eraser_Erasure{state, created, lastModified, scheduledErasure});
}
NewObject Nimbo_new_Eraser_Erasure_2(Object other) noexcept { return Give(Of<Eraser_Erasure>(other)); }
DELETE(Eraser_Erasure)
PROPERTY(Eraser_Erasure, State, Int)
PROPERTY(Eraser_Erasure, Created, Long)
PROPERTY(Eraser_Erasure, LastModified, Long)
PROPERTY(Eraser_Erasure, ScheduledErasure, Long)

NewObject Nimbo_new_Summary_Response_0() noexcept { return Give(Summary_Response()); }
NewObject Nimbo_new_Summary_Response_1(Int state, Long requested, Long completed, Long estimatedCompletion, Text id,
                                       Text url, Text details) noexcept {
    return Give(Summary_Response{state, requested, completed, estimatedCompletion, Read(id), Read(url), Read(details)});
}
NewObject Nimbo_new_Summary_Response_2(Object other) noexcept { return Give(Of<Summary_Response>(other)); }
DELETE(Summary_Response)
PROPERTY(Summary_Response, State, Int)
PROPERTY(Summary_Response, Requested, Long)
PROPERTY(Summary_Response, Completed, Long)
PROPERTY(Summary_Response, EstimatedCompletion, Long)
TEXT(Summary_Response, Id)
TEXT(Summary_Response, Url)
TEXT(Summary_Response, Details)

// ---- files ----

NewObject Nimbo_new_GameLogs_Item_0(Text description, Text fileName, Text contentType, Bytes content,
                                    ULong length) noexcept {
    const auto* const bytes = static_cast<const std::uint8_t*>(content);
    return Give(GameLogs_Item{Read(description), Read(fileName), Read(contentType), ByteList(bytes, bytes + length)});
}
NewObject Nimbo_new_GameLogs_Item_1(Object other) noexcept { return Give(Of<GameLogs_Item>(other)); }
DELETE(GameLogs_Item)

NewObject Nimbo_new_Assets_Info() noexcept { return Give(Assets_Info()); }
DELETE(Assets_Info)
TEXT(Assets_Info, Name)
TEXT(Assets_Info, Hash)
TEXT(Assets_Info, CdnUrl)
PROPERTY(Assets_Info, Size, Long)
NewText Nimbo_Assets_Info_ToString(Object info) noexcept { return GiveText(Of<Assets_Info>(info).Name); }

}  // extern "C"
}  // namespace Nimbo::Abi

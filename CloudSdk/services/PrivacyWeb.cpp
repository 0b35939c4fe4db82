#include "CloudSdk/services/PrivacyWeb.h"

#include "CloudSdk/native/StringDict.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

void PrivacyWeb::Open(const IdentitySessionBase& session, const OptionalText& locale) {
    PrivacyWeb_Open_0(session.SharedPtr(), locale);
}
void PrivacyWeb::Open(const IdentitySessionBase& session, const OptionalText& locale,
                      const Korrin::OrderedMap<std::string, std::string>& customArguments) {
    PrivacyWeb_Open_1(session.SharedPtr(), locale, ToSwigDict(customArguments));
}
void PrivacyWeb::OpenCustom(const IdentitySessionBase& session, const OptionalText& locale,
                            const OptionalText& baseUrl) {
    PrivacyWeb_OpenCustom_0(session.SharedPtr(), locale, baseUrl);
}
void PrivacyWeb::OpenCustom(const IdentitySessionBase& session, const OptionalText& locale, const OptionalText& baseUrl,
                            const Korrin::OrderedMap<std::string, std::string>& customArguments) {
    PrivacyWeb_OpenCustom_1(session.SharedPtr(), locale, baseUrl, ToSwigDict(customArguments));
}

}  // namespace Nimbo

// The library's privacy pages, or those below an address of ours.
#pragma once
#include <string>

#include "Base/OrderedMap.h"
#include "CloudSdk/session/IdentitySessionBase.h"

namespace Nimbo::PrivacyWeb {

void Open(const IdentitySessionBase& session, const OptionalText& locale);
void Open(const IdentitySessionBase& session, const OptionalText& locale,
          const Korrin::OrderedMap<std::string, std::string>& customArguments);
void OpenCustom(const IdentitySessionBase& session, const OptionalText& locale, const OptionalText& baseUrl);
void OpenCustom(const IdentitySessionBase& session, const OptionalText& locale, const OptionalText& baseUrl,
                const Korrin::OrderedMap<std::string, std::string>& customArguments);

}  // namespace Nimbo::PrivacyWeb

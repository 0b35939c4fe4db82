#include "CloudSdk/session/AccessToken.h"

#include "CloudSdk/native/NIMBOSDKPINVOKE.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

AccessToken::AccessToken(Created created) : Proxy("AccessToken", created, delete_AccessToken) {}
AccessToken::AccessToken(Abi::Object view) : Proxy("AccessToken", view) {}
AccessToken::AccessToken(const OptionalText& accessToken, std::int64_t expiresAtMSecs)
    : AccessToken(new_AccessToken_0(accessToken, expiresAtMSecs)) {}
AccessToken::AccessToken(const AccessToken& other) : AccessToken(new_AccessToken_1(other)) {}

OptionalText AccessToken::GetToken() const { return AccessToken_GetToken(*this); }
bool AccessToken::IsExpired() const { return AccessToken_IsExpired(*this); }
std::int64_t AccessToken::ExpiresInMillis() const { return AccessToken_ExpiresInMillis(*this); }

}  // namespace Nimbo

#include "CloudSdk/session/IdentitySessionBase.h"

#include "CloudSdk/native/VariantDict.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

Abi::Object IdentitySessionBase::Native() const { return SwigTools::GetIdentitySessionBasePtr(m_sharedPtr); }

OptionalText IdentitySessionBase::GetAccountId() const { return IdentitySessionBase_GetAccountId(Native()); }
OptionalText IdentitySessionBase::GetSharedAccountId() const {
    return IdentitySessionBase_GetSharedAccountId(Native());
}
OptionalText IdentitySessionBase::GetAccessTokenString() const {
    return IdentitySessionBase_GetAccessTokenString(Native());
}
IdentitySessionParameters IdentitySessionBase::GetParams() const {
    return IdentitySessionParameters(IdentitySessionBase_GetParams(Native()));
}

void IdentitySessionBase::SetProfileField(const OptionalText& key, const Variant& data) {
    IdentitySessionBase_SetProfileField(Native(), key, data);
}
void IdentitySessionBase::SetProfileFields(const Korrin::OrderedMap<std::string, Variant>& fields) {
    IdentitySessionBase_SetProfileFields(Native(), ToSwigDict(fields));
}
void IdentitySessionBase::ClearProfileFields() { IdentitySessionBase_ClearProfileFields(Native()); }
OptionalText IdentitySessionBase::GetProfileFieldsAsJson() const {
    return IdentitySessionBase_GetProfileFieldsAsJson(Native());
}

}  // namespace Nimbo

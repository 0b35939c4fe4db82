// The identity of a player, as the services of the cloud library need it.
#pragma once
#include <string>

#include "Base/OrderedMap.h"
#include "CloudSdk/native/SwigTools.h"
#include "CloudSdk/native/Variant.h"
#include "CloudSdk/session/IdentitySessionParameters.h"

namespace Nimbo {

class IdentitySessionBase {
public:
    explicit IdentitySessionBase(IdentitySessionBaseSharedPtr sharedPtr) : m_sharedPtr(std::move(sharedPtr)) {}
    virtual ~IdentitySessionBase() = default;

    // What a service is made with. It refuses to be read once the session is disposed.
    const IdentitySessionBaseSharedPtr& SharedPtr() const { return m_sharedPtr; }

    virtual OptionalText GetAccountId() const;
    virtual OptionalText GetSharedAccountId() const;
    virtual OptionalText GetAccessTokenString() const;    // don't log it
    virtual IdentitySessionParameters GetParams() const;  // a view of the session's own

    void SetProfileField(const OptionalText& key, const Variant& data);
    void SetProfileFields(const Korrin::OrderedMap<std::string, Variant>& fields);
    void ClearProfileFields();
    OptionalText GetProfileFieldsAsJson() const;

protected:
    void Dispose() noexcept { m_sharedPtr.Dispose(); }

private:
    Abi::Object Native() const;

    IdentitySessionBaseSharedPtr m_sharedPtr;
};

}  // namespace Nimbo

// The library keeps a session alive for as long as anybody holds a shared pointer of its own to it: the program, or a
// service that was made from the session.
#pragma once
#include "CloudSdk/native/Proxy.h"

namespace Nimbo {

class SessionSharedPtr : public Proxy {
public:
    explicit SessionSharedPtr(Created created);
    SessionSharedPtr(SessionSharedPtr&&) noexcept = default;
};

// The same session as its services see it.
class IdentitySessionBaseSharedPtr : public Proxy {
public:
    explicit IdentitySessionBaseSharedPtr(Created created);
    IdentitySessionBaseSharedPtr(IdentitySessionBaseSharedPtr&&) noexcept = default;
};

namespace SwigTools {

SessionSharedPtr MakeSessionSharedPtr(Abi::Object session);
SessionSharedPtr CopySessionSharedPtr(const SessionSharedPtr& session);
Abi::Object GetSessionPtr(const SessionSharedPtr& session);

IdentitySessionBaseSharedPtr MakeIdentitySharedPtr(Abi::Object identitySession);
IdentitySessionBaseSharedPtr DowncastSessionSharedPtr(const SessionSharedPtr& session);
Abi::Object GetIdentitySessionBasePtr(const IdentitySessionBaseSharedPtr& identitySession);

}  // namespace SwigTools
}  // namespace Nimbo

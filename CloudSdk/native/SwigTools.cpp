/*
 * Wraps the library's shared session pointers in proxies that own them. The functions that make,
 * copy or downcast return a new pointer object, which its proxy gives back through the matching
 * free function. The two Get functions return a bare object that nothing here deletes.
 */
#include "CloudSdk/native/SwigTools.h"

#include "CloudSdk/native/NIMBOSDKPINVOKE.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

SessionSharedPtr::SessionSharedPtr(Created created)
    : Proxy("SessionSharedPtr", created, SwigTools_FreeSessionSharedPtr) {}
IdentitySessionBaseSharedPtr::IdentitySessionBaseSharedPtr(Created created)
    : Proxy("IdentitySessionBaseSharedPtr", created, SwigTools_FreeIdentitySharedPtr) {}

SessionSharedPtr SwigTools::MakeSessionSharedPtr(Abi::Object session) {
    return SessionSharedPtr(SwigTools_MakeSessionSharedPtr(session));
}
SessionSharedPtr SwigTools::CopySessionSharedPtr(const SessionSharedPtr& session) {
    return SessionSharedPtr(SwigTools_CopySessionSharedPtr(session));
}
// The result carries no ownership: it is good only while some shared pointer keeps the session.
Abi::Object SwigTools::GetSessionPtr(const SessionSharedPtr& session) { return SwigTools_GetSessionPtr(session); }

IdentitySessionBaseSharedPtr SwigTools::MakeIdentitySharedPtr(Abi::Object identitySession) {
    return IdentitySessionBaseSharedPtr(SwigTools_MakeIdentitySharedPtr(identitySession));
}
// The source keeps its own pointer, so both proxies have to be disposed, in either order.
IdentitySessionBaseSharedPtr SwigTools::DowncastSessionSharedPtr(const SessionSharedPtr& session) {
    return IdentitySessionBaseSharedPtr(SwigTools_DowncastSessionSharedPtr(session));
}
Abi::Object SwigTools::GetIdentitySessionBasePtr(const IdentitySessionBaseSharedPtr& identitySession) {
    return SwigTools_GetIdentitySessionBasePtr(identitySession);
}

}  // namespace Nimbo

/*
 * Connects the deferred link handler to the native library: the constructor registers the
 * receiver, and setting a handler stores it and passes on its call number.
 */
#include "CloudSdk/services/Attribution.h"

#include "CloudSdk/native/Receive.h"
#include "CloudSdk/session/IdentitySessionBase.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

std::shared_ptr<Attribution> Attribution::New(const IdentitySessionBase& identity) {
    return std::make_shared<Attribution>(new_Attribution(identity.SharedPtr()));
}
Attribution::Attribution(Created created) : Service("Attribution", created, delete_Attribution) {
    Attribution_director_connect(*this, Receive<DeferredDeepLinkHandler>);
}

void Attribution::SetDeferredDeepLinkHandler(DeferredDeepLinkHandler handler) {
    Attribution_SetDeferredDeepLinkHandler(*this, AddPendingCallback(std::move(handler)));
}
// Static: the event goes out without an Attribution, so no session is named.
void Attribution::SendPostInstallEvent(const OptionalText& event) { Attribution_SendPostInstallEvent(event); }

}  // namespace Nimbo

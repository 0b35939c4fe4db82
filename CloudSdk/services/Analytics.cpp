/*
 * Forwards each event to the native library, through an object made there for the session; neither
 * Log takes a callback, so the caller hears of no outcome.
 */
#include "CloudSdk/services/Analytics.h"

#include "CloudSdk/native/StringDict.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

Analytics::Analytics(const IdentitySessionBase& identity)
    : Proxy("Analytics", new_Analytics(identity.SharedPtr()), delete_Analytics) {}

void Analytics::Log(const OptionalText& name, const Korrin::OrderedMap<std::string, std::string>& parameters) {
    Analytics_Log_0(*this, name, ToSwigDict(parameters));
}
void Analytics::Log(const OptionalText& name) { Analytics_Log_1(*this, name); }

}  // namespace Nimbo

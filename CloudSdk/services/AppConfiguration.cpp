/*
 * Fetches the configuration through the native library: Fetch stores both callbacks under one call
 * number and hands the library that number in place of each.
 */
#include "CloudSdk/services/AppConfiguration.h"

#include "CloudSdk/native/Receive.h"
#include "CloudSdk/session/IdentitySessionBase.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

std::shared_ptr<AppConfiguration> AppConfiguration::New(const IdentitySessionBase& identity) {
    return std::make_shared<AppConfiguration>(new_AppConfiguration(identity.SharedPtr()));
}
// The receivers are connected at construction, before any Fetch can go out; an answer needs them
// to get back to its callback.
AppConfiguration::AppConfiguration(Created created) : Service("AppConfiguration", created, delete_AppConfiguration) {
    AppConfiguration_director_connect(*this, Receive<SuccessCallback>, Receive<ErrorCallback>);
}

void AppConfiguration::Fetch(SuccessCallback onSuccess, ErrorCallback onError) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onError));
    AppConfiguration_Fetch(*this, call, call);
}
OptionalText AppConfiguration::GetSignature() const { return AppConfiguration_GetSignature(*this); }

}  // namespace Nimbo

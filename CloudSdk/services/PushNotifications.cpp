#include "CloudSdk/services/PushNotifications.h"

#include "CloudSdk/native/Receive.h"
#include "CloudSdk/session/IdentitySessionBase.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

std::shared_ptr<PushNotifications> PushNotifications::New(const IdentitySessionBase& identity,
                                                          const OptionalText& deviceToken) {
    return std::make_shared<PushNotifications>(new_PushNotifications(identity.SharedPtr(), deviceToken));
}
PushNotifications::PushNotifications(Created created)
    : Service("PushNotifications", created, delete_PushNotifications) {
    PushNotifications_director_connect(*this, Receive<SuccessCallback>, Receive<ErrorCallback>);
}

void PushNotifications::RegisterDevice(SuccessCallback onSuccess, ErrorCallback onError) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onError));
    PushNotifications_RegisterDevice(*this, call, call);
}
void PushNotifications::UnregisterDevice(SuccessCallback onSuccess, ErrorCallback onError) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onError));
    PushNotifications_UnregisterDevice(*this, call, call);
}
void PushNotifications::NotificationClicked(const OptionalText& campaignId, SuccessCallback onSuccess,
                                            ErrorCallback onError) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onError));
    PushNotifications_NotificationClicked(*this, campaignId, call, call);
}
OptionalText PushNotifications::GetDeviceToken() const { return PushNotifications_GetDeviceToken(*this); }

}  // namespace Nimbo

// The cloud's side of push notifications: which device belongs to a session's player. BrellowNotifications is the
// device's side, and gives the token.
#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "CloudSdk/native/Service.h"

namespace Nimbo {

class IdentitySessionBase;

class PushNotifications : public Service {
public:
    using SuccessCallback = Callback<"PushNotifications.SuccessCallback", void()>;
    using ErrorCallback =
        Callback<"PushNotifications.ErrorCallback", void(std::int32_t errorCode, const std::string& message)>;

    static std::shared_ptr<PushNotifications> New(const IdentitySessionBase& identity, const OptionalText& deviceToken);
    explicit PushNotifications(Created created);

    void RegisterDevice(SuccessCallback onSuccess, ErrorCallback onError);
    void UnregisterDevice(SuccessCallback onSuccess, ErrorCallback onError);
    void NotificationClicked(const OptionalText& campaignId, SuccessCallback onSuccess, ErrorCallback onError);
    OptionalText GetDeviceToken() const;  // don't log it
};

}  // namespace Nimbo

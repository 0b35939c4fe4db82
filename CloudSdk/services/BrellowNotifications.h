// The device's side of push notifications: the application's adapter on the phone gives the device's token and the
// notifications that arrive. Nimbo::PushNotifications tells the cloud of the token.
//
// All callbacks run on the main thread. The adapter is made by the first registration and serves until the application
// quits.
#pragma once
#include <functional>
#include <string>

#include "Base/Enum.h"

namespace BrellowNotifications {

inline constexpr char Version[] = "2.1.1";

KORRIN_ENUM(ErrorType, InvalidState, SystemError)

using TokenReadyCallback = std::function<void(const std::string& deviceToken, bool isEnabled)>;
using NotificationCallback = std::function<void(const std::string& payload)>;  // JSON
using ErrorCallback = std::function<void(ErrorType errorType, const std::string& errorMessage)>;

// Main thread only; all three callbacks are needed. While an earlier registration waits for its token, this one fails
// with InvalidState, and the callbacks of the earlier one stay. Once there is a token, the new callbacks take over and
// are given it at once.
//
// Raises when the phone's side can't be set up; the next call tries again.
void Register(const TokenReadyCallback& onTokenReceived, NotificationCallback onNotification, ErrorCallback onError);

}  // namespace BrellowNotifications

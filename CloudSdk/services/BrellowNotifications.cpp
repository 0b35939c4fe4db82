/*
 * Registers the application for push notifications with the phone's adapter and brings what the
 * adapter reports back to the application. Register stores the callbacks, marks the registration
 * as pending and connects the adapter. The adapter then calls the listener on its own threads;
 * each report updates the shared state under the lock and puts a callback into NotificationsQueue.
 * After a token has arrived, later registrations are answered from the cached one without another
 * connection. A failed registration clears the callbacks and lets the next call connect again.
 */
#include "CloudSdk/services/BrellowNotifications.h"

#include <mutex>
#include <span>
#include <string_view>
#include <utility>
#include <variant>

#include "Base/Errors.h"
#include "Base/Log.h"
#include "CloudSdk/services/NotificationsQueue.h"
#include "Platform/services/Services.h"

namespace BrellowNotifications {

using Korrin::Platform::JavaRef;
using Korrin::Platform::JavaValue;

namespace {

constexpr std::string_view AdapterClass = "com.brellow.push.fcm.BrellowMessagingServiceAdapter";
constexpr std::string_view ListenerInterface = "com.brellow.push.fcm.NotificationListener";

// Register moves from Unregistered to Pending, a token leads to Registered, and a failure leads
// back to Unregistered from any state.
enum class Status { Unregistered, Pending, Registered };

// The adapter reports on its own threads while the main thread registers. The lock is never held while a callback or
// the adapter is called: the adapter may report at once.
std::mutex s_lock;
Status s_status = Status::Unregistered;
TokenReadyCallback s_tokenReceived;
NotificationCallback s_notificationReceived;
ErrorCallback s_registrationError;
// The last token reported, with its state below. Register reads them only while the status is
// Registered.
std::string s_cachedDeviceToken;
bool s_cachedEnabledState = false;

// Main thread only.
JavaRef s_androidProxy;  // the listener
JavaRef s_androidServiceAdapter;
JavaRef s_activityContext;

// ---- what the adapter reports ----

void TokenReceived(const std::string& deviceToken, bool enabled) {
    std::scoped_lock hold(s_lock);
    s_status = Status::Registered;
    s_cachedDeviceToken = deviceToken;
    s_cachedEnabledState = enabled;
    // The queue entry holds copies of the callback and the token, so a registration that replaces
    // s_tokenReceived in the meantime doesn't affect a report already queued.
    if (s_tokenReceived)
        NotificationsQueue::Enqueue([=, callback = s_tokenReceived] { callback(deviceToken, enabled); });
}

void RegistrationFailed(const std::string& message) {
    std::scoped_lock hold(s_lock);
    s_status = Status::Unregistered;
    // Dropping these callbacks means that notifications arriving after a failure are told to
    // nobody until the next Register.
    s_tokenReceived = nullptr;
    s_notificationReceived = nullptr;
    // Taking the callback out makes it hear of one failure only: a second report finds it empty
    // and queues nothing.
    if (const ErrorCallback callback = std::exchange(s_registrationError, nullptr))
        NotificationsQueue::Enqueue([=] { callback(ErrorType::SystemError, message); });
}

void NotificationReceived(const std::string& payload) {
    std::scoped_lock hold(s_lock);
    if (s_notificationReceived)
        NotificationsQueue::Enqueue([=, callback = s_notificationReceived] { callback(payload); });
}

void OnListenerCalled(std::string_view method, std::span<const JavaValue> arguments) {
    Korrin::Guarded(ListenerInterface, [&] {
        // std::get throws if an argument has another type. Both arguments are read before
        // TokenReceived starts, so a malformed report changes no state.
        const auto& text = std::get<std::string>(arguments[0]);
        if (method == "onTokenReceived") TokenReceived(text, std::get<bool>(arguments[1]));
        if (method == "onRegistrationFailed") RegistrationFailed(text);
        if (method == "onNotification") NotificationReceived(text);
    });
}

// ---- what the application does ----

void OnAndroidForeground() {
    if (s_androidServiceAdapter)
        Korrin::Platform::Services::Current().android->Call(s_androidServiceAdapter,
                                                            "CheckActivityExtrasForClickedMessage");
}

void OnApplicationQuit() {
    Korrin::Log(Korrin::LogLevel::Information, "Disposing BrellowNotiofications service");
    if (s_androidServiceAdapter)
        Korrin::Platform::Services::Current().android->Call(s_androidServiceAdapter, "Disconnect");
    // With the references cleared, a registration after this builds a new listener and adapter
    // instead of using the disconnected one.
    s_androidServiceAdapter = nullptr;
    s_activityContext = nullptr;
    s_androidProxy = nullptr;
}

// Keeps what it has already built: after a failed attempt the next one reuses the listener, and
// after a failed registration the adapter too. Connect is called every time.
void ConnectAdapter() {
    const auto& android = Korrin::Platform::Services::Current().android;
    if (!android) throw Korrin::NotSupported("The player class could not be created: this device has no Java runtime");
    if (!s_androidProxy) s_androidProxy = android->Implement(ListenerInterface, OnListenerCalled);
    if (!s_androidServiceAdapter) {
        const JavaRef player = android->PlayerClass();
        if (!player) throw Korrin::NotSupported("The player class could not be created");
        s_activityContext = android->CurrentActivity(player);
        if (!s_activityContext)
            throw Korrin::NotSupported("The activity context could not be obtained from the player class");
        // The listener has to exist by now, since the adapter receives it as its second argument.
        s_androidServiceAdapter = android->New(AdapterClass, {s_activityContext, s_androidProxy});
        if (!s_androidServiceAdapter)
            throw Korrin::NotSupported("The class " + std::string(AdapterClass) + " could not be instantiated");
    }
    android->Call(s_androidServiceAdapter, "Connect");
}

}  // namespace

void Register(const TokenReadyCallback& onTokenReceived, NotificationCallback onNotification, ErrorCallback onError) {
    if (!onTokenReceived) throw Korrin::ArgumentError("A callback is missing", "onTokenReceived");
    if (!onNotification) throw Korrin::ArgumentError("A callback is missing", "onNotification");
    if (!onError) throw Korrin::ArgumentError("A callback is missing", "onError");

    std::unique_lock hold(s_lock);
    // Copied so that the decisions below can outlast the lock, which is released before any
    // callback runs.
    const Status status = s_status;
    if (status == Status::Pending) {
        hold.unlock();
        return onError(ErrorType::InvalidState, "Wrong state! Registration is pending!");
    }
    // Copied, while the other two are moved, because onTokenReceived is still called below when a
    // token is cached.
    s_tokenReceived = onTokenReceived;
    s_notificationReceived = std::move(onNotification);
    s_registrationError = std::move(onError);
    if (status == Status::Registered) {
        const std::string token = s_cachedDeviceToken;
        const bool enabled = s_cachedEnabledState;
        hold.unlock();
        // Called directly and not through the queue, so the caller has the token before Register
        // returns.
        return onTokenReceived(token, enabled);
    }
    // Set before Connect: the adapter may report a token during that call, and setting Pending
    // afterwards would overwrite Registered.
    s_status = Status::Pending;
    hold.unlock();

    try {
        NotificationsQueue::Init();
        ConnectAdapter();
    } catch (...) {
        // Without this the status would stay Pending, and each later call would be refused with
        // InvalidState.
        hold.lock();
        s_status = Status::Unregistered;
        throw;
    }
    // Reached only when Connect has returned without raising, so a failed attempt adds no
    // handlers.
    NotificationsQueue::Instance()->OnForeground.Add(Korrin::Bind<&OnAndroidForeground>());
    NotificationsQueue::Instance()->OnApplicationQuitEvent.Add(Korrin::Bind<&OnApplicationQuit>());
}

}  // namespace BrellowNotifications

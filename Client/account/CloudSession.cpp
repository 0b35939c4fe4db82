#include "Client/account/CloudSession.h"

#include <algorithm>
#include <mutex>
#include <thread>

#include "Base/Clock.h"
#include "Base/Errors.h"
#include "Base/Log.h"
#include "Base/Task.h"
#include "Client/core/Core.h"
#include "CloudSdk/Application.h"
#include "CloudSdk/services/Analytics.h"
#include "CloudSdk/services/BrellowNotifications.h"
#include "CloudSdk/services/PushNotifications.h"
#include "CloudSdk/session/Session.h"
#include "Engine/Transport/contracts/LoginMessages.h"
#include "Login/ProtobufContent.h"
#include "Platform/device/Device.h"

namespace Korrin::Client::CloudSession {

using Core::OstrelSession;
using Nimbo::Session;
using Platform::Device;
using namespace Protobuf::Login;
using namespace std::chrono_literals;

namespace {

// What the library asks for on threads of its own, while the main thread renews it.
class LoginData {
public:
    Text Get() const {
        const std::scoped_lock hold(m_lock);
        return m_text;
    }
    void Set(Text text) {
        const std::scoped_lock hold(m_lock);
        m_text = std::move(text);
    }

private:
    mutable std::mutex m_lock;
    Text m_text;
};

struct Access {
    std::shared_ptr<LoginData> loginData = std::make_shared<LoginData>();
    std::shared_ptr<Nimbo::PushNotifications> push;
    std::stop_source refreshCancel;  // a login that comes to nothing leaves the session as it was
};
Access& Current() {
    static Access access;
    return access;
}

// The library answers on any thread. What only goes into the log needs no other one, but stays silent elsewhere.
template <class... Args>
auto LogOnMainThread(LogLevel level, std::string_view pattern) {
    return [main = std::this_thread::get_id(), level, pattern](const Args&... args) {
        if (std::this_thread::get_id() == main) Log(level, pattern, args...);
    };
}

Nimbo::IdentitySessionParameters GetIdentitySessionParameters(const Text& clientId, const Text& clientSecret,
                                                              const Text& serverUrl) {
    Nimbo::IdentitySessionParameters parameters;
    parameters.SetClientId(clientId);
    parameters.SetClientSecret(clientSecret);
    parameters.SetClientVersion(Device::Current().Application().Version());
    parameters.SetServerUrl(serverUrl);
    parameters.SetDistributionChannel("GooglePlay");
    return parameters;
}

// ---- push notifications ----

void SendDeviceStatusToOstrel(const std::string& token, bool isPushEnabled) {
    if (!OstrelSession()) return;
    Current().push = Nimbo::PushNotifications::New(*OstrelSession(), token);
    if (!isPushEnabled) return;
    Current().push->RegisterDevice(
        LogOnMainThread<>(LogLevel::Information, "Successfully registered to Ostrel Push!"),
        [log = LogOnMainThread<std::string>(LogLevel::Warning, "Failed to register to Ostrel Push: {0}")](
            std::int32_t, const std::string& message) { log(message); });
}

void GetPushNotificationToken() {
    BrellowNotifications::Register(
        SendDeviceStatusToOstrel, [](const std::string&) {},
        [](BrellowNotifications::ErrorType, const std::string& message) {
            Log(LogLevel::Warning, "Failed to fetch device token. Error messsage: {0}", message);
        });
}

// ---- renewing the access ----

constexpr auto RetryTime = 30s;

// New access or a refusal. A server in trouble says neither, and the access stays as it is.
auto ReadAnswer(const HttpResponse& reply) {
    if (!reply.IsSuccess()) return decltype(OstrelRefreshResponse::response)();
    return Utility::ProtobufContent::ReadAsProtobuf<OstrelRefreshResponse>(reply).response;
}

Task<> RefreshAccess(std::string uri, OstrelData ostrel, std::shared_ptr<LoginData> loginData, std::stop_token cancel) {
    DateTime next = ComputeNextRefresh(ostrel.login.value_or(OstrelLoginResponse()), Clock::Current().Now());
    while (!cancel.stop_requested()) {
        const auto span = std::chrono::duration_cast<std::chrono::microseconds>(next - Clock::Current().Now());
        const auto waiting = Delay(std::max(span, 0us), cancel);
        co_await waiting;
        next = Clock::Current().Now() + RetryTime;
        try {
            const HttpRequest request = Utility::ProtobufContent::Wrap(uri, *ostrel.refresh_request);
            const auto asking = Device::Current().Http()->Send(request, cancel);
            const HttpReply reply = co_await asking;
            ThrowIfStopped(cancel);
            const auto answer = ReadAnswer(*reply);
            if (std::holds_alternative<OstrelRefreshFailed>(answer)) loginData->Set({});
            if (const auto* const access = std::get_if<OstrelLoginResponse>(&answer)) {
                loginData->Set(access->json_data);
                next = ComputeNextRefresh(*access, Clock::Current().Now());
            }
        } catch (const Cancelled&) {
            co_return;
        } catch (...) {
            Log(LogLevel::Warning, "Access to the cloud could not be renewed: {0}",
                DescribeError(std::current_exception()));
        }
    }
}

// The same server, whatever else it is asked for.
std::string RefreshAddress(const std::string& uri) {
    const std::size_t scheme = uri.find("://");
    return uri.substr(0, uri.find('/', scheme == std::string::npos ? 0 : scheme + 3)) + "/api/refresh";
}

}  // namespace

void SetupOstrel() { Nimbo::NIMBOSDK::Initialize("Brellow", "Korrin"); }

std::optional<std::string> GetAppEnv() { return Session::GetEnvironment(GetIdentitySessionParameters("", "", "")); }

DateTime ComputeNextRefresh(const OstrelLoginResponse& login, DateTime relativeTo) {
    constexpr std::int64_t week = 604800;
    if (login.expires_in > week)
        Log(LogLevel::Error, "Access token expiration is over 1 week ({0} seconds)", login.expires_in);
    // What lasts for a century will do, and what is over already is no reason to ask without a pause.
    const std::int64_t span = std::clamp<std::int64_t>(login.expires_in, 0, 5200 * week) * 4 / 5;
    return relativeTo + std::max<std::chrono::seconds>(std::chrono::seconds(span), RetryTime);
}

void SetupOstrelSession(const OstrelData& ostrel, const std::string& refreshUri) {
    CloseOstrelSession();
    const auto session = Session::New(
        GetIdentitySessionParameters(ostrel.client_id, ostrel.client_secret, Nimbo::Application::ServerProduction()));
    Core::SetOstrelSession(session);

    Access& access = Current();
    access.loginData->Set(ostrel.login ? ostrel.login->json_data : std::nullopt);
    if (!refreshUri.empty() && ostrel.refresh_request)
        Detach(RefreshAccess(RefreshAddress(refreshUri), ostrel, access.loginData, access.refreshCancel.get_token()),
               "renewing the access to the cloud");
    session->Attach([loginData = access.loginData] { return loginData->Get(); },
                    LogOnMainThread<Session::ErrorCode>(LogLevel::Error, "Ostrel session attach failed: {0}"));
    Nimbo::Application::Update();

    // The game can be played without these.
    Guarded("Analytics", [&] { Core::SetAnalytics(std::make_shared<Nimbo::Analytics>(*session)); });
    Guarded("Push notifications", GetPushNotificationToken);
}

void CloseOstrelSession() {
    Access& access = Current();
    access.refreshCancel.request_stop();
    if (access.push) access.push->Dispose();
    access = {};
    Core::SetAnalytics(nullptr);
    if (OstrelSession()) OstrelSession()->Dispose();
    Core::SetOstrelSession(nullptr);
}

}  // namespace Korrin::Client::CloudSession

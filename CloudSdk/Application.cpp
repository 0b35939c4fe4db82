/*
 * Passes the application's calls on to the cloud library, mostly one to one, with a numbered entry
 * point for each overload. The logger is the exception: the library takes a plain function, so the
 * caller's logger is kept in one place for the whole process, under a lock, and OnLogMessage
 * fetches it from there for each line. Update also drives the release of objects that were put
 * aside with ReleaseLater.
 */
#include "CloudSdk/Application.h"

#include <memory>
#include <mutex>
#include <utility>

#include "CloudSdk/native/AsyncCallInfo.h"
#include "CloudSdk/native/NIMBOSDKPINVOKE.h"
#include "CloudSdk/native/StringDict.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

namespace {

// Never destroyed: the library may write until the process ends.
struct ManagedLogger {
    std::mutex lock;
    // Null while no logger is set. It is shared so that a line being written keeps its logger
    // while another one is put in its place.
    std::shared_ptr<const NIMBOSDK::Logger> logger;  // never empty
};
ManagedLogger& Managed() {
    static ManagedLogger& managed = *new ManagedLogger;
    return managed;
}

void OnLogMessage(Abi::Text line) noexcept {
    // The lock covers only the copying of the pointer. A logger that calls SetLogger itself would
    // otherwise wait for a lock that its own thread holds.
    std::unique_lock hold(Managed().lock);
    const auto logger = Managed().logger;
    hold.unlock();
    // As this function is noexcept, an exception that left it would end the process. A null line
    // is passed on as an empty text.
    if (logger) Korrin::Guarded("Application.SetLogger", [&] { (*logger)(line ? line : ""); });
}

}  // namespace

Application::Application() : Proxy("Application", new_Application(), delete_Application) {}

void Application::Initialize(const OptionalText& publisherName, const OptionalText& productName) {
    Application_Initialize_0(publisherName, productName);
}
void Application::Initialize(const OptionalText& publisherName) { Application_Initialize_1(publisherName); }
void Application::Initialize() { Application_Initialize_2(); }
void Application::InitializeWithPath(const OptionalText& absolutePath) {
    Application_InitializeWithPath_0(absolutePath);
}
void Application::InitializeWithPath() { Application_InitializeWithPath_1(); }

void Application::Update() {
    // Goes first, so what is put aside while the library works below stays alive until the next
    // update.
    ReleaseSpent();
    Application_Update();
}
void Application::Suspend() { Application_Suspend(); }
void Application::Activate() { Application_Activate(); }
void Application::Destroy() { Application_Destroy(); }

OptionalText Application::ServerProduction() { return Application_ServerProduction_get(); }
OptionalText Application::ServerStaging() { return Application_ServerStaging_get(); }
OptionalText Application::ServerDevelopment() { return Application_ServerDevelopment_get(); }
void Application::SetRequestTimeout(std::int32_t connectionTimeoutMillis) {
    Application_SetRequestTimeout(connectionTimeoutMillis);
}
void Application::OverwriteServiceConfiguration(const OptionalText& name, const OptionalText& url,
                                                const Korrin::OrderedMap<std::string, std::string>& parameters) {
    Application_OverwriteServiceConfiguration(name, url, ToSwigDict(parameters));
}

void Application::UrlOpened(const OptionalText& url, const OptionalText& sourceApplication) {
    Application_UrlOpened_0(url, sourceApplication);
}
void Application::UrlOpened(const OptionalText& url) { Application_UrlOpened_1(url); }

void Application::SetLogger(NIMBOSDK::Logger logger) {
    // Read now, because the move below leaves the parameter in an unspecified state.
    const bool given = static_cast<bool>(logger);
    {
        std::scoped_lock hold(Managed().lock);
        // In place before the library gets the callback, so that its first line finds the logger.
        // After a reset, a line still under way finds null and is dropped.
        Managed().logger = given ? std::make_shared<const NIMBOSDK::Logger>(std::move(logger)) : nullptr;
    }
    // Called without the lock, since a line logged during this call would need it in OnLogMessage.
    Application_SetLogger(given ? OnLogMessage : nullptr);
}
void Application::EnableInternalLogger() { Application_EnableInternalLogger(); }
void Application::DisableInternalLogger() { Application_DisableInternalLogger(); }
bool Application::IsInternalLoggerEnabled() { return Application_IsInternalLoggerEnabled(); }
void Application::LogRemote(LogLevel level, const OptionalText& tag, const OptionalText& message) {
    Application_LogRemote(level, tag, message);
}

void Application::StartFlurrySession(const OptionalText& apiKey) { Application_StartFlurrySession(apiKey); }
void Application::RequestRatingsPrompt() { Application_RequestRatingsPrompt(); }
bool Application::IsRatingsPromptSupported() { return Application_IsRatingsPromptSupported(); }

}  // namespace Nimbo

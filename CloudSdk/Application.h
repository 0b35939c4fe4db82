// The cloud library's side of the running application.
#pragma once
#include <cstdint>
#include <string>

#include "Base/Enum.h"
#include "Base/OrderedMap.h"
#include "CloudSdk/NIMBOSDK.h"
#include "CloudSdk/native/Proxy.h"

namespace Nimbo {

class Application : public Proxy {
public:
    KORRIN_MEMBER_ENUM(LogLevel, LoglevelError = 1, LoglevelWarning = 2, LoglevelInfo = 3, LoglevelDebug = 4)

    static void Initialize(const OptionalText& publisherName, const OptionalText& productName);
    static void Initialize(const OptionalText& publisherName);
    static void Initialize();
    static void InitializeWithPath(const OptionalText& absolutePath);
    static void InitializeWithPath();

    // Once a frame: the library works, and gives its answers.
    static void Update();
    static void Suspend();
    static void Activate();
    static void Destroy();

    static OptionalText ServerProduction();
    static OptionalText ServerStaging();
    static OptionalText ServerDevelopment();
    static void SetRequestTimeout(std::int32_t connectionTimeoutMillis);
    static void OverwriteServiceConfiguration(const OptionalText& name, const OptionalText& url,
                                              const Korrin::OrderedMap<std::string, std::string>& parameters);

    // The application was opened through a link, and by which other application.
    static void UrlOpened(const OptionalText& url, const OptionalText& sourceApplication);
    static void UrlOpened(const OptionalText& url);

    // Called with each line of the library's log, on whichever thread that writes it. None ends it.
    static void SetLogger(NIMBOSDK::Logger logger);
    static void EnableInternalLogger();
    static void DisableInternalLogger();
    static bool IsInternalLoggerEnabled();
    static void LogRemote(LogLevel level, const OptionalText& tag, const OptionalText& message);

    static void StartFlurrySession(const OptionalText& apiKey);
    static void RequestRatingsPrompt();
    static bool IsRatingsPromptSupported();

    Application();
};

}  // namespace Nimbo

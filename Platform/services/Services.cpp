#include "Platform/services/Services.h"

#include "Platform/services/LocalAndroidBridge.h"
#include "Platform/services/LocalCrashReporter.h"
#include "Platform/services/LocalHelpDesk.h"

namespace Korrin::Platform {

Services& Services::Current() {
    static Services services{std::make_shared<LocalCrashReporter>(), std::make_shared<LocalHelpDesk>(), nullptr,
                             std::make_shared<LocalAndroidBridge>()};
    return services;
}

}  // namespace Korrin::Platform

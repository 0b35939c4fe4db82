// The services of other makers that a phone's build would bring along, behind one door. Here they are local stand-ins;
// a test puts its own in their place:
//
//     Services::Current().crashReporter->Report("...");
//     if (const auto& panel = Services::Current().debugPanel; panel && panel->IsOpen()) return;
#pragma once
#include <memory>

#include "Platform/services/AndroidBridge.h"
#include "Platform/services/CrashReporter.h"
#include "Platform/services/DebugPanel.h"
#include "Platform/services/HelpDesk.h"

namespace Korrin::Platform {

struct Services {
    std::shared_ptr<CrashReporter> crashReporter;  // always there
    std::shared_ptr<HelpDesk> helpDesk;            // always there
    std::shared_ptr<DebugPanel> debugPanel;        // none until a developers' build makes one
    std::shared_ptr<AndroidBridge> android;        // none for a build that has no such runtime, nor a stand-in

    static Services& Current();
};

}  // namespace Korrin::Platform

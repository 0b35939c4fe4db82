#include "Platform/services/LocalHelpDesk.h"

#include "Platform/device/Device.h"

namespace Korrin::Platform {

void LocalHelpDesk::ShowHelpCentre() {
    ++timesShown;
    if (!site.address.empty()) Device::Current().Application().OpenAddress(site.address);
}

}  // namespace Korrin::Platform

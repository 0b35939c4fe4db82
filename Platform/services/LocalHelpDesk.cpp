#include "Platform/services/LocalHelpDesk.h"

#include "Platform/device/Device.h"

namespace Korrin::Platform {

bool LocalHelpDesk::ShowHelpCentre() {
    ++timesShown;
    return !site.address.empty() && Device::Current().Application().OpenAddress(site.address);
}

}  // namespace Korrin::Platform

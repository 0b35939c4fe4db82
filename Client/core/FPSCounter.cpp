#include "Client/core/FPSCounter.h"

namespace Korrin::Client {

void FPSCounter::StartFPSMeasurement(bool) {}

}  // namespace Korrin::Client

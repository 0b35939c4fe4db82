// Shows how many frames a second there are, when a developer asks for it, and reports it once for each installation.
#pragma once
#include "Utils/scenes/SingletonBehaviour.h"

namespace Korrin::Client {

class FPSCounter : public Brellow::Utils::SingletonBehaviour<FPSCounter> {
public:
    // Measures for two minutes and reports the result. Without `force` only one time in 15, and only as long as this
    // installation has reported none.
    void StartFPSMeasurement(bool force);
};

}  // namespace Korrin::Client

// Pooled objects wait below this component's object, which is inactive and survives scene loads: put it below one that
// does.
#pragma once
#include "Utils/scenes/SingletonBehaviour.h"

namespace Brellow::Utils {

class PoolReserve : public SingletonPersistentBehaviour<PoolReserve> {};

}  // namespace Brellow::Utils

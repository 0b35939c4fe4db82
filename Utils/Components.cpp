#include "Utils/Components.h"

#include "Platform/scene/Registry.h"
#include "Utils/BLWPoolInterface.h"
#include "Utils/BLWPoolManager.h"
#include "Utils/BLWSafeArea.h"
#include "Utils/BLWSafeAreaMasker.h"
#include "Utils/BLWSceneLoader.h"
#include "Utils/BLWScreen.h"
#include "Utils/BLWUIReverseScaler.h"
#include "Utils/BLWUIScaler.h"
#include "Utils/BLWUnsafeArea.h"
#include "Utils/PoolReserve.h"

namespace Brellow::Utils {

void AddComponents() {
    using Korrin::Platform::Registry::Add;
    Add<BLWPoolManager>("BLWPoolManager");
    Add<BLWPoolObj>("BLWPoolObj");
    Add<BLWSafeArea>("BLWSafeArea");
    Add<BLWSafeAreaMasker>("BLWSafeAreaMasker");
    Add<BLWSceneLoader>("BLWSceneLoader");
    Add<BLWScreen>("BLWScreen");
    Add<BLWUIReverseScaler>("BLWUIReverseScaler");
    Add<BLWUIScaler>("BLWUIScaler");
    Add<BLWUnsafeArea>("BLWUnsafeArea");
    Add<PoolReserve>("PoolReserve");
}

}  // namespace Brellow::Utils

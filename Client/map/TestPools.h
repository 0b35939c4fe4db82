// For tests: the pools from which the map takes what it shows, and where that waits, as the game has them.
#pragma once
#include "Platform/scene/Object.h"
#include "Utils/scenes/BLWPoolManager.h"
#include "Utils/scenes/PoolReserve.h"

namespace Korrin::Client {

inline void CreatePools() {
    auto* const pools = Platform::Object::Create("Pools");
    pools->Add<Brellow::Utils::BLWPoolManager>();
    auto* const reserve = Platform::Object::Create("Reserve", pools);
    reserve->Add<Brellow::Utils::PoolReserve>();
    reserve->SetActive(false);
}

}  // namespace Korrin::Client

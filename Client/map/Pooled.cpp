#include "Client/map/Pooled.h"

#include "Base/Log.h"
#include "Utils/scenes/BLWPoolManager.h"
#include "Utils/scenes/PoolReserve.h"

namespace Korrin::Client {

using Brellow::Utils::BLWPoolManager;
using Brellow::Utils::PoolReserve;

Object* Pooled::Take(const std::shared_ptr<const Template>& from, Object& parent) {
    BLWPoolManager* const pools = BLWPoolManager::Instance();
    Object* const taken = from && pools ? pools->AllocPoolObject(from, &parent) : nullptr;
    if (taken) taken->SetLocalPosition({});
    return taken;
}

void Pooled::GiveBack(Object* taken) {
    BLWPoolManager* const pools = BLWPoolManager::Instance();
    if (!taken || !pools) return;
    PoolReserve* const reserve = PoolReserve::Instance();
    pools->DeallocPoolObject(taken, reserve ? &reserve->Owner() : nullptr);
}

void Pooled::ReportMissingComponent(const Object& taken) {
    Log(LogLevel::Error, "The template of {name} lacks the component that the map needs", taken.Name());
}

}  // namespace Korrin::Client

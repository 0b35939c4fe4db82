#include "Client/base/screens/UnlockedBuilding.h"

#include "Client/core/AssetCache.h"
#include "Engine/Core/config/ConfigRecords.h"

namespace Korrin::Client {

void UnlockedBuilding::Init(const Rules::ConfigStructure& cs) {
    AssetCache::SetLargeStructureIcon(*m_image, cs.StructureIcon);
}

}  // namespace Korrin::Client

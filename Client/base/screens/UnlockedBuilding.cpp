#include "Client/base/screens/UnlockedBuilding.h"

#include "Base/Text.h"
#include "Client/core/AssetCache.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

void UnlockedBuilding::Describe(Description<UnlockedBuilding>& is) {
    is.Field("m_image", &UnlockedBuilding::m_image);
    is.Field("m_tier", &UnlockedBuilding::m_tier);
}

void UnlockedBuilding::Init(const Rules::ConfigStructure& cs) {
    AssetCache::SetLargeStructureIcon(*m_image, cs.StructureIcon);
    m_tier->Owner().Parent()->SetActive(false);
}
void UnlockedBuilding::Init(const Rules::ConfigArmyUnit& unit) {
    m_image->SetSprite(AssetCache::GetArmyUnitIcon(unit.Icon));
    m_tier->Owner().Parent()->SetActive(true);
    m_tier->SetLabel(NumberToText(unit.Tier));
}

}  // namespace Korrin::Client

/*
 * Puts an item's background, icon and amount into widgets bound by name in Describe, and adds a
 * duration for items that skip time.
 */
#include "Client/screens/ItemIcon.h"

#include "Base/Text.h"
#include "Client/core/AssetCache.h"
#include "Client/screens/UseItemPopup.h"
#include "Engine/Core/economy/ItemOps.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

void ItemIcon::Describe(Description<ItemIcon>& is) {
    is.Field("m_background", &ItemIcon::m_background);
    is.Field("m_icon", &ItemIcon::m_icon);
    is.Field("m_amount", &ItemIcon::m_amount);
    is.Field("m_stat", &ItemIcon::m_stat);
    is.Field("m_statDuration", &ItemIcon::m_statDuration);
}

void ItemIcon::Init(const Rules::ConfigItem& item, int amount) {
    AssetCache::SetSmallItemBackground(*m_background, item.Background);
    AssetCache::SetSmallItemIcon(*m_icon, item.Icon);
    m_amount->SetLabel(NumberToText(amount));
    const bool isTimeSkip = Rules::ItemOps::IsTimeSkip(item.Type);
    // Switched off as well as on, so that an icon filled again with another kind of item does not
    // keep the duration of the one before.
    m_stat->SetActive(isTimeSkip);
    if (isTimeSkip) m_statDuration->SetLabel(UseItemPopup::SkippedTime(item));
}

}  // namespace Korrin::Client

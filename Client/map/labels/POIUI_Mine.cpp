#include "Client/map/labels/POIUI_Mine.h"

#include <algorithm>

#include "Client/core/AssetCache.h"
#include "Client/core/Core.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Map3D.h"
#include "Client/map/POI3D.h"
#include "Engine/Core/army/ArmyBase.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/config/ConfigUtils.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/POI.h"
#include "Platform/scene/canvas/Image.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/motion/BLWTween.h"
#include "Utils/widgets/BLWButtonTemplate.h"
#include "Utils/widgets/BLWLayout.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

using Brellow::Utils::Among;
using Brellow::Utils::BLWButtonTemplate;
using Brellow::Utils::BLWTween;
using Brellow::Utils::BLWFormattingUtils::NumberToString;

void POIUI_Mine::Describe(Description<POIUI_Mine>& is) {
    is.Inherits<POIUI>();
    is.Field("m_level", &POIUI_Mine::m_level);
    is.Field("m_guildIcon", &POIUI_Mine::m_guildIcon);
    is.Field("m_heroIcon", &POIUI_Mine::m_heroIcon);
    is.Field("m_heroIconPositionY", &POIUI_Mine::m_heroIconPositionY);
    is.Field("m_heroIconStarsOffsetY", &POIUI_Mine::m_heroIconStarsOffsetY);
    is.Field("m_miningIconPositionY", &POIUI_Mine::m_miningIconPositionY);
    is.Field("m_miningIconBase", &POIUI_Mine::m_miningIconBase);
    is.Field("m_friendlyMiningIcon", &POIUI_Mine::m_friendlyMiningIcon);
    is.Field("m_enemyMiningIcon", &POIUI_Mine::m_enemyMiningIcon);
}

void POIUI_Mine::Fill() {
    const Rules::Player* const occupier = Occupier();
    m_miningInProgress = occupier != nullptr;
    m_playerOwned = occupier && occupier->Id() == Core::Player().Id();
    m_heroIcon->Owner().SetActive(m_playerOwned);
    m_miningIconBase->SetActive(m_miningInProgress && !m_playerOwned);
    const bool isFriendly = occupier && occupier->GuildId() == Core::Player().GuildId();
    m_friendlyMiningIcon->SetActive(isFriendly);
    m_enemyMiningIcon->SetActive(!isFriendly);
    m_guildIcon->SetTint(GuildColor(occupier ? occupier->GuildId() : std::nullopt));
    AnimateProp(m_miningInProgress);
    if (m_playerOwned) ShowHero();
    m_level->SetLabel(NumberToString(Rules::ConfigUtils::GetLevel(POI().ConfigID())));
}

void POIUI_Mine::ShowHero() {
    const auto armies = Rules::ArmyOps::GetArmiesInPOI(Core::GameState(), POI().HexPos(), false);
    const auto digger = std::ranges::find_if(armies, [](const Rules::ArmyBase* army) {
        return army->PlayerId() == Core::Player().Id() && !army->Heroes().Empty();
    });
    m_heroIcon->Owner().Get<BLWButtonTemplate>().SetIcon(
        digger == armies.end() ? nullptr : AssetCache::GetHeroIcon(**digger), 0);
    m_heroIcon->ActivateLayout("stars");
}

// What moves on the thing itself while somebody digs.
void POIUI_Mine::AnimateProp(bool isWorking) {
    auto* const motion = Point().Owner().FindBelow<BLWTween>(Among::All);
    if (!motion || motion->IsEnabled() == isWorking) return;
    motion->SetEnabled(isWorking);
    if (!isWorking) motion->Owner().SetLocalScale({1, 1, 1});
}

void POIUI_Mine::UpdateUI() {
    if (m_playerOwned) {
        const Map3D& map = *Map3D::Instance();
        const bool isNear = map.CameraManager().Zoom() < map.POIUILayoutThreshold();
        PlaceAbove(m_heroIcon->Owner(), m_heroIconPositionY, isNear ? m_heroIconStarsOffsetY : 0);
        m_heroIcon->ActivateLayout(isNear ? "stars" : "simple");
    } else if (m_miningInProgress) {
        PlaceAbove(*m_miningIconBase, m_miningIconPositionY);
    }
}

}  // namespace Korrin::Client

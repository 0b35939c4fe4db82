#include "Client/map/POI3D.h"

#include <string>
#include <utility>

#include "Client/core/AssetCache.h"
#include "Client/core/Core.h"
#include "Client/map/Map3D.h"
#include "Client/map/POIMini3D.h"
#include "Client/map/Pooled.h"
#include "Client/map/labels/MapLabels.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/POI.h"
#include "Platform/scene/templates/Resources.h"
#include "Platform/scene/world/LodGroup.h"
#include "Platform/scene/world/MeshRenderer.h"

namespace Korrin::Client {

using POIType = Rules::POI::POIType;
using POIUI_Type = POIUI::POIUI_Type;

namespace {

std::string PropOf(const Rules::POI& poi) {
    switch (poi.Type()) {
        case POIType::PlayerBase:
            return "POI_Base";
        case POIType::HQ:
            return Core::Config().GetHQ(poi.ConfigID())->Prefab;
        case POIType::Outpost:
            return Core::Config().GetOutpost(poi.ConfigID())->Prefab;
        case POIType::MiningSpot:
        case POIType::GroupMiningSpot:
            return Core::Config().GetMine(poi.ConfigID())->Prefab;
        default:
            return "";
    }
}

// Mines show what they yield, all else whose it is.
Color ColorOf(const Rules::POI& poi) {
    const auto named = [](std::string_view name) { return Platform::Resources::FindColor(name).value_or(Color()); };
    if (poi.Type() == POIType::MiningSpot || poi.Type() == POIType::GroupMiningSpot)
        return named(Core::Config().GetMine(poi.ConfigID())->Resource);
    if (poi.IsBaseOf(Core::Player().Id())) return named("own");
    return Map3D::Instance()->GetGuildColor(poi.GuildId()).value_or(named("neutral"));
}

POIUI_Type LabelOf(POIType type) {
    switch (type) {
        case POIType::PlayerBase:
            return POIUI_Type::Base;
        case POIType::MiningSpot:
        case POIType::GroupMiningSpot:
            return POIUI_Type::MininingSpot;
        case POIType::Outpost:
            return POIUI_Type::Outpost;
        default:
            return POIUI_Type::Invalid;
    }
}

void GiveBack(Ref<Object>& taken) { Pooled::GiveBack(std::exchange(taken, nullptr).Get()); }
void GiveBack(Ref<POIUI>& label) { MapLabels::DestroyPOIUI(std::exchange(label, nullptr).Get()); }

}  // namespace

void POI3D::Describe(Description<POI3D>& is) {
    is.Field("m_root", &POI3D::m_root);
    is.Field("m_shieldPrefab", &POI3D::m_shieldPrefab);
    is.Field("m_outpostShieldPrefab", &POI3D::m_outpostShieldPrefab);
}

void POI3D::Init(std::shared_ptr<const Rules::POI> poi, POIMini3D& marker) {
    m_poi = std::move(poi);
    m_poiMini3D = &marker;
    ChooseLabel();
}

void POI3D::UpdatePOI(std::shared_ptr<const Rules::POI> poi, int lodLevel) {
    m_poi = std::move(poi);
    UpdateProp();
    ForceLOD(lodLevel);
    UpdateShield();
    UpdateLabels();
}

void POI3D::ForceLOD(int level) {
    if (!m_prop) return;
    for (auto* const group : m_prop->FindAllBelow<Platform::LodGroup>(Platform::Among::All)) group->ForceLevel(level);
}

void POI3D::UpdateProp() {
    const std::string name = PropOf(*m_poi);
    const auto prefab = name.empty() ? nullptr : AssetCache::LoadPOI(name);
    if (prefab != m_propPrefab || !m_prop) {
        if (m_prop) GiveBack(m_prop);
        m_prop = Pooled::Take(prefab, *m_root);
        m_propPrefab = prefab;
    }
    if (!m_prop) return;
    const Color color = ColorOf(*m_poi);
    for (auto* const renderer : m_prop->FindAllBelow<Platform::MeshRenderer>(Platform::Among::All))
        if (auto* const material = renderer->OwnMaterial()) material->SetColor("_Color", color);
}

void POI3D::UpdateShield() {
    const bool isShielded = m_poi->HasEffect(Rules::POI::POIEffect::Shield);
    if (isShielded == static_cast<bool>(m_shieldEffect)) return;
    if (isShielded)
        m_shieldEffect =
            Pooled::Take(m_poi->Type() == POIType::Outpost ? m_outpostShieldPrefab : m_shieldPrefab, *m_root);
    else
        GiveBack(m_shieldEffect);
}

// Something else may have taken the place of what stood there before.
void POI3D::ChooseLabel() {
    const POIUI_Type label = LabelOf(m_poi->Type());
    if (m_poiUI && m_poiUI->GetUIType() == label) return;
    GiveBack(m_poiUI);
    if (MapLabels* const labels = MapLabels::Instance()) m_poiUI = labels->CreatePOIUI(*this, label);
}

void POI3D::UpdateLabels() {
    ChooseLabel();
    if (m_poiUI) m_poiUI->Fill();
    const bool isFoughtOver = m_poi->CombatId().has_value();
    if (isFoughtOver == static_cast<bool>(m_combatUI)) return;
    if (!isFoughtOver)
        GiveBack(m_combatUI);
    else if (MapLabels* const labels = MapLabels::Instance())
        m_combatUI = labels->CreatePOICombatIndicator(*this);
}

void POI3D::Dealloc() {
    if (m_prop) GiveBack(m_prop);
    if (m_shieldEffect) GiveBack(m_shieldEffect);
    GiveBack(m_poiUI);
    GiveBack(m_combatUI);
    m_propPrefab = nullptr;
    m_poi = nullptr;
    m_poiMini3D = nullptr;
}

}  // namespace Korrin::Client

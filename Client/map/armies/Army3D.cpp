#include "Client/map/armies/Army3D.h"

#include <algorithm>
#include <tuple>

#include "Client/core/AssetCache.h"
#include "Client/core/Core.h"
#include "Client/core/state/ServerTime.h"
#include "Client/map/CameraManager.h"
#include "Client/map/Map3D.h"
#include "Client/map/armies/RouteLine.h"
#include "Client/map/labels/ArmyUI.h"
#include "Client/map/labels/MapLabels.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"
#include "Platform/scene/world/MeshRenderer.h"
#include "Platform/scene/world/SpriteRenderer.h"

namespace Korrin::Client {

using Platform::Among;
using Platform::Rotation;
using Rules::OutArmyType;

void Army3D::Describe(Description<Army3D>& is) {
    is.Field("m_armyRoot", &Army3D::m_armyRoot);
    is.Field("m_line", &Army3D::m_line);
    is.Field("m_lineStart", &Army3D::m_lineStart);
    is.Field("m_lineEnd", &Army3D::m_lineEnd);
    is.Field("m_icon", &Army3D::m_icon);
    is.Field("m_scoutIcon", &Army3D::m_scoutIcon);
    is.Field("m_selectionCircle", &Army3D::m_selectionCircle);
    is.Field("m_scale", &Army3D::m_scale);
    is.Field("m_spaceBetweenHeroAndUnitRows", &Army3D::m_spaceBetweenHeroAndUnitRows);
    is.Field("m_unitOrder", &Army3D::m_unitOrder);
    is.Field("m_numUnits", &Army3D::m_numUnits);
    is.Field("m_unitXSpacing", &Army3D::m_unitXSpacing);
    is.Field("m_unitZSpacing", &Army3D::m_unitZSpacing);
    is.Field("m_scaleCurve", &Army3D::m_scaleCurve);
    is.Field("m_armyMarchingLineMaterial", &Army3D::m_armyMarchingLineMaterial);
    is.Field("m_scoutMarchingLineMaterial", &Army3D::m_scoutMarchingLineMaterial);
    is.Field("m_playerArmyLineColor", &Army3D::m_playerArmyLineColor);
    is.Field("m_playerAttackedLineColor", &Army3D::m_playerAttackedLineColor);
    is.Field("m_guildMemberAttackedLineColor", &Army3D::m_guildMemberAttackedLineColor);
    is.Field("m_neutralLineColor", &Army3D::m_neutralLineColor);
}

bool Army3D::IsGoingOut() const { return m_army && m_army->IsGoingOut(); }

void Army3D::SetSelected(bool selected) { m_selectionCircle->SetActive(selected); }

// ---- its life ----

void Army3D::Init(std::shared_ptr<const Rules::OutArmy> army) {
    Release();
    m_army = std::move(army);
    SetupRoute();
    if (MapLabels* const labels = MapLabels::Instance()) m_armyUI = labels->CreateArmyUI(*this);
    AddArmyUnits();
    UpdateArmy();
}

void Army3D::Release() {
    m_figures.Clear();
    MapLabels::DestroyArmyUI(m_armyUI.Get());
    m_armyUI = nullptr;
    m_army.reset();
}

void Army3D::Dealloc() {
    Release();
    SetSelected(false);
    if (Map3D* map = Map3D::Instance()) map->CameraManager().LetGo(*m_armyRoot);
}

void Army3D::OnEnable() {
    if (m_armyUI) m_armyUI->Owner().SetActive(true);
}
void Army3D::OnDisable() {
    if (m_armyUI) m_armyUI->Owner().SetActive(false);
}

// ---- the route ----

Color Army3D::GetLineColor() const {
    const Rules::GameState& state = Core::GameState();
    const Rules::Player& self = Core::Player();
    if (m_army->PlayerId() == self.Id()) return m_playerArmyLineColor;
    const Rules::Player* const owner = state.Players().Find(m_army->PlayerId());
    if (!owner || owner->GuildId() == self.GuildId() || m_army->IsReturning()) return m_neutralLineColor;

    const Rules::POI* const target = state.Map() ? state.Map()->TryGetPOI(m_army->TargetHexPos()) : nullptr;
    if (!target) return m_neutralLineColor;
    if (target->PlayerId() == self.Id() ||
        Rules::ArmyOps::AnyPlayerArmiesInPOI(state, m_army->TargetHexPos(), self.Id()))
        return m_playerAttackedLineColor;
    return target->GuildId() == self.GuildId() ? m_guildMemberAttackedLineColor : m_neutralLineColor;
}

Army3D::Leg Army3D::CurrentLeg() const {
    const auto& [start, end] = m_wasReturning ? std::tie(m_targetPos, m_originPos) : std::tie(m_originPos, m_targetPos);
    return {start, end, (end - start).Normalized()};
}

void Army3D::SetupRoute() {
    m_originPos = Map3D::HexPosToWorldPos(m_army->OriginHexPos());
    m_targetPos = Map3D::HexPosToWorldPos(m_army->TargetHexPos());
    m_wasReturning = m_army->IsReturning();
    const bool isScout = m_army->Type() == OutArmyType::Scout;
    m_lineColor = GetLineColor();

    auto* const line = m_line->FindBelow<Platform::MeshRenderer>(Among::All);
    if (line) line->SetMaterial(isScout ? m_scoutMarchingLineMaterial : m_armyMarchingLineMaterial);
    if (auto* material = LayRouteLine(*m_line, m_originPos, m_targetPos)) {
        material->SetColor("_AttackColor", m_lineColor);
        material->SetFloat("_DirectionToggle", m_wasReturning ? 0 : 1);
    }
    const Leg leg = CurrentLeg();
    m_lineStart->SetPosition(leg.start);
    m_lineEnd->SetPosition(leg.end);
    for (const auto& end : {m_lineStart, m_lineEnd})
        for (auto* marker : end->FindAllBelow<Platform::MeshRenderer>(Among::All))
            if (auto* material = marker->OwnMaterial()) material->SetColor("_AttackColor", m_lineColor);
    if (auto* icon = (isScout ? m_scoutIcon : m_icon)->FindBelow<Platform::SpriteRenderer>(Among::All))
        icon->SetTint(m_lineColor);
    m_figures.Face({leg.way.x, leg.way.z});
}

void Army3D::UpdateColor() {
    if (GetLineColor() != m_lineColor) SetupRoute();
}

// ---- its figures ----

namespace {

// The largest stack of a class, which stands for all of them; of equal ones that of the higher tier, and then the
// first.
struct ClassInArmy {
    std::int32_t amount = 0;
    const Rules::ArmyUnits* largest = nullptr;
};
ClassInArmy FindClass(const Rules::UnitList& units, Rules::UnitClass unitClass) {
    const auto rank = [](const Rules::ArmyUnits& stack) { return std::pair(stack.Amount(), stack.Config()->Tier); };
    ClassInArmy found;
    for (const Rules::ArmyUnits& stack : units) {
        if (!stack.Config() || stack.Config()->Class != unitClass) continue;
        found.amount += stack.Amount();
        if (!found.largest || rank(stack) > rank(*found.largest)) found.largest = &stack;
    }
    return found;
}

}  // namespace

std::vector<Army3DRow> Army3D::ConstructArmy() const {
    if (m_army->Type() == OutArmyType::Scout) return {{.Prefab = AssetCache::LoadMapUnit("char_scout_prefab")}};
    constexpr float mostRows = 4;
    const auto total = static_cast<float>(Rules::ArmyExt::CountUnits(m_army->Units()));
    std::vector<Army3DRow> rows;
    for (std::size_t i = 0; i < m_unitOrder.size(); ++i) {
        const ClassInArmy found = FindClass(m_army->Units(), m_unitOrder[i]);
        if (!found.largest || found.amount <= 0) continue;
        const auto prefab = AssetCache::LoadMapUnit(found.largest->Config()->MapPrefab);
        if (!prefab) continue;
        const float part = (static_cast<float>(found.amount) - 0.01f) / total;
        rows.insert(rows.end(), static_cast<std::size_t>(part * mostRows + 1),
                    {prefab, m_numUnits.at(i), m_unitXSpacing.at(i), m_unitZSpacing.at(i)});
    }
    return rows;
}

void Army3D::AddArmyUnits() {
    float z = 0;
    if (!m_army->Heroes().Empty()) {
        const auto& hero = m_army->Heroes()[0].Config();
        const auto prefab = hero ? AssetCache::LoadMapHero(hero->MapPrefab) : nullptr;
        m_figures.AddRow(*m_armyRoot, {.Prefab = prefab}, z, m_scale);
        if (prefab) z -= m_spaceBetweenHeroAndUnitRows;
    } else if (m_army->Type() != OutArmyType::Scout) {
        return;
    }
    for (const Army3DRow& row : ConstructArmy()) {
        m_figures.AddRow(*m_armyRoot, row, z, m_scale);
        z -= row.ZSpacing;
    }
    const Leg leg = CurrentLeg();
    m_figures.Face({leg.way.x, leg.way.z});
    m_zoomLevel = ZoomLevel::Unknown;
    m_allUnitsOut = false;
}

// ---- on its way ----

// The client's clock may be a little behind the server's: then the army has not set out yet.
float Army3D::Progress() const {
    const Rules::TimePoint started = m_wasReturning ? *m_army->Recalled() : m_army->TravelStarted();
    const auto duration = static_cast<double>(m_army->TravelDuration().Value);
    if (duration == 0) return 1;
    const double passed =
        static_cast<double>(Core::GameTime().NowInMilliseconds()) / 1000 - static_cast<double>(started.Value);
    return static_cast<float>(std::clamp(passed / duration, 0.0, 1.0));
}

void Army3D::UpdateArmy() {
    if (m_army->IsReturning() != m_wasReturning) SetupRoute();
    constexpr float ahead = 10, gate = 5;  // of the place where it sets out
    const Leg leg = CurrentLeg();
    const Vector3 position = Lerp(leg.start + leg.way * ahead, leg.end, Progress());
    for (const auto& moving : {m_armyRoot, m_icon, m_scoutIcon}) moving->SetPosition(position);
    m_armyRoot->SetWorldRotation(Rotation::Looking(leg.way));

    UpdateZoomLevel();
    if (!m_allUnitsOut) m_allUnitsOut = m_figures.ShowBeyond(leg.start + leg.way * gate, leg.way);
}

void Army3D::UpdateZoomLevel() {
    const Map3D& map = *Map3D::Instance();
    const CameraManager& camera = map.CameraManager();
    const bool isMinimap = map.InMinimapMode();
    if (!isMinimap) {
        const float part = (camera.Zoom() - camera.ZoomMin()) / (map.ZoomThresholdMinimap() - camera.ZoomMin());
        const float scale = m_scaleCurve.Evaluate(std::clamp(part, 0.0f, 1.0f));
        m_armyRoot->SetLocalScale({scale, scale, scale});
    }
    const ZoomLevel level = isMinimap                                     ? ZoomLevel::Minimap
                            : camera.Zoom() > map.ArmyZoomScaleHeroOnly() ? ZoomLevel::HeroOnly
                                                                          : ZoomLevel::Close;
    if (std::exchange(m_zoomLevel, level) == level) return;
    const bool isScout = m_army->Type() == OutArmyType::Scout;
    m_armyRoot->SetActive(!isMinimap);
    m_icon->SetActive(isMinimap && !isScout);
    m_scoutIcon->SetActive(isMinimap && isScout);
    m_figures.ShowRowsBehindFirst(level == ZoomLevel::Close);
}

}  // namespace Korrin::Client

#include "Client/map/MapGrid.h"

#include <algorithm>

#include "Client/map/CameraManager.h"
#include "Client/map/HexGrid3D.h"
#include "Client/map/Map3D.h"
#include "Client/map/MapSelection.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Object.h"
#include "Platform/scene/Stage.h"
#include "Platform/scene/world/MeshRenderer.h"

namespace Korrin::Client {

void MapGrid::Describe(Description<MapGrid>& is) {
    is.Needs("m_gridsRoot", &MapGrid::m_gridsRoot);
    is.Needs("m_gridPrefab", &MapGrid::m_gridPrefab);
    is.Needs("m_gridMaterial", &MapGrid::m_gridMaterialPrefab);
    is.Field("m_zoomThresholdGridFadeStart", &MapGrid::m_zoomThresholdGridFadeStart);
    is.Field("m_zoomThresholdGridFadeEnd", &MapGrid::m_zoomThresholdGridFadeEnd);
    is.Field("m_gridVisibility", &MapGrid::m_gridVisibility);
    is.Field("m_gridFadeInTime", &MapGrid::m_gridFadeInTime);
    is.Field("m_gridFadeOutDelay", &MapGrid::m_gridFadeOutDelay);
    is.Field("m_gridFadeOutTime", &MapGrid::m_gridFadeOutTime);
}

void MapGrid::OnWake() {
    m_gridMaterial = std::make_shared<Platform::Material>(*m_gridMaterialPrefab);
    m_defaultGridColor = m_gridMaterial->GetColor("_Color");
}

void MapGrid::OnEnable() {
    m_currentGridAlpha = 1;
    m_POIMenuShowTime = Platform::Stage::Current().Time().Now();
}

HexGrid3D* MapGrid::Create() {
    auto* const grid = Object::Create<HexGrid3D>(m_gridPrefab, m_gridsRoot.Get());
    if (auto* const renderer = grid ? grid->Owner().Find<Platform::MeshRenderer>() : nullptr)
        renderer->SetMaterial(m_gridMaterial);
    return grid;
}

void MapGrid::Update() {
    const float strength = Strength();
    m_gridsRoot->SetActive(strength > 0);
    const Color color = m_defaultGridColor.WithAlpha(m_defaultGridColor.a * strength);
    if (strength > 0 && m_gridMaterial->GetColor("_Color") != color) m_gridMaterial->SetColor("_Color", color);
}

float MapGrid::Strength() {
    const Map3D& map = Owner().Get<Map3D>();
    const CameraManager& camera = map.CameraManager();
    const float byZoom = std::clamp(
        (m_zoomThresholdGridFadeEnd - camera.Zoom()) / (m_zoomThresholdGridFadeEnd - m_zoomThresholdGridFadeStart),
        0.0f, 1.0f);
    const Platform::FrameTime& time = Platform::Stage::Current().Time();
    const auto fadeIn = [&] {
        m_currentGridAlpha = std::min(m_currentGridAlpha + time.Delta() / m_gridFadeInTime, 1.0f);
    };

    if (byZoom <= 0) return m_currentGridAlpha = 0;
    if (MapSelection::Hex() != Rules::HexPos::Bad) {
        m_POIMenuShowTime = time.Now();
        fadeIn();
    } else if (m_gridVisibility == GridVisibilityMode::Always) {
        m_currentGridAlpha = 1;
    } else if (camera.ManualPanningActive()) {
        fadeIn();
    } else if (time.Now() > std::max(camera.PanningEndTime(), m_POIMenuShowTime) + m_gridFadeOutDelay) {
        m_currentGridAlpha = std::max(m_currentGridAlpha - time.Delta() / m_gridFadeOutTime, 0.0f);
    }
    return byZoom * m_currentGridAlpha;
}

}  // namespace Korrin::Client

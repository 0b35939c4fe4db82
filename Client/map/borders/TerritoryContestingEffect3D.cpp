/*
 * Animates the stripes each frame by moving the texture's offset and pulsing the material's alpha.
 * OnWake looks up the renderer once, and OnFrame does nothing without it or its material. m_color
 * is the unfaded base, first the material's own colour and later what SetColor puts there.
 */
#include "Client/map/borders/TerritoryContestingEffect3D.h"

#include <algorithm>
#include <cmath>

#include "Client/map/CameraManager.h"
#include "Client/map/Map3D.h"
#include "Platform/scene/FrameTime.h"
#include "Platform/scene/Stage.h"

namespace Korrin::Client {

using Platform::Lerp;

void TerritoryContestingEffect3D::Describe(Description<TerritoryContestingEffect3D>& is) {
    is.Field("m_worldToUVScale", &TerritoryContestingEffect3D::m_worldToUVScale);
    is.Field("m_uvAngle", &TerritoryContestingEffect3D::m_uvAngle);
    is.Field("m_movementSpeed", &TerritoryContestingEffect3D::m_movementSpeed);
    is.Field("m_fadeSpeed", &TerritoryContestingEffect3D::m_fadeSpeed);
    is.Field("m_minAlpha", &TerritoryContestingEffect3D::m_minAlpha);
    is.Field("m_maxAlpha", &TerritoryContestingEffect3D::m_maxAlpha);
    is.Field("m_minDistanceAlpha", &TerritoryContestingEffect3D::m_minDistanceAlpha);
    is.Field("m_neutralColor", &TerritoryContestingEffect3D::m_neutralColor);
}

void TerritoryContestingEffect3D::OnWake() {
    m_renderer = Owner().Find<Platform::MeshRenderer>();
    if (m_renderer && m_renderer->OwnMaterial()) m_color = m_renderer->OwnMaterial()->GetColor("_Color");
}

void TerritoryContestingEffect3D::OnFrame() {
    Platform::Material* const material = m_renderer ? m_renderer->OwnMaterial() : nullptr;
    if (!material) return;
    const float now = Platform::Stage::Current().Time().Now();
    // With m_fadeSpeed 1, the times 0, 0.5, 1 and 1.5 give 0, 0.5, 1 and 0.5. The next line eases
    // both ends: 0.25 becomes 0.0625 * 2.5, about 0.16.
    const float pulse = 1 - std::abs(std::fmod(m_fadeSpeed * now, 2.0f) - 1);  // up to 1 and down again
    const float alpha = Lerp(m_minAlpha, m_maxAlpha, pulse * pulse * (3 - 2 * pulse));
    material->SetOffset("_MainTex", {m_movementSpeed * now, 0});
    // Starts from m_color and not from the material's present colour, or the fades would multiply
    // up from frame to frame.
    material->SetColor("_Color", {m_color.r, m_color.g, m_color.b, m_color.a * alpha * DistanceFade()});
}

// It is faintest from close by, where the player wants to see what stands there.
float TerritoryContestingEffect3D::DistanceFade() const {
    const Map3D* const map = Map3D::Instance();
    if (!map) return 1;
    const CameraManager& camera = map->CameraManager();
    const float range = map->POIUILayoutThreshold() - camera.ZoomMin();
    // With ZoomMin 10 and a threshold of 30, a zoom of 20 gives 0.5, which turns an
    // m_minDistanceAlpha of 0.5 into 0.75. An empty range counts as far away, which also avoids
    // dividing by zero.
    const float away = range > 0 ? std::clamp((camera.Zoom() - camera.ZoomMin()) / range, 0.0f, 1.0f) : 1;
    return Lerp(m_minDistanceAlpha, 1, away);
}

}  // namespace Korrin::Client

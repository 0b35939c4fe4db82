// Stripes that run over a territory while guilds contest it. TerritoryMeshBuilder makes its mesh.
#pragma once
#include <optional>

#include "Client/core/Names.h"
#include "Platform/scene/values/Color.h"
#include "Platform/scene/world/MeshRenderer.h"

namespace Korrin::Client {

class TerritoryContestingEffect3D : public Component {
public:
    static void Describe(Description<TerritoryContestingEffect3D>& is);

    float WorldToUVScale() const { return m_worldToUVScale; }
    float UVAngle() const { return m_uvAngle; }  // in which the stripes run, in degrees
    void SetColor(const std::optional<Color>& color) { m_color = color.value_or(m_neutralColor); }

    void OnWake() override;
    void OnFrame() override;

private:
    float DistanceFade() const;

    float m_worldToUVScale = 0.05f;
    float m_uvAngle = 30;
    float m_movementSpeed = 1;
    float m_fadeSpeed = 1;
    float m_minAlpha = 0;
    float m_maxAlpha = 1;
    float m_minDistanceAlpha = 0.5f;
    Color m_neutralColor;
    Ref<Platform::MeshRenderer> m_renderer;
    Color m_color;
};

}  // namespace Korrin::Client

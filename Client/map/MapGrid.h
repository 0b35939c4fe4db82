// The outlines of the hexes where nothing stands. They fade out far above, or, if the scene wants it so, a while after
// the player has moved the map.
#pragma once
#include <memory>

#include "Base/Enum.h"
#include "Client/core/Names.h"

namespace Korrin::Platform {
class Material;
}

namespace Korrin::Client {

class HexGrid3D;

class MapGrid : public Component {
public:
    KORRIN_MEMBER_ENUM(GridVisibilityMode, Always = 0, ShowWhenPanning = 1)
    static void Describe(Description<MapGrid>& is);

    HexGrid3D* Create();  // one more piece of it, still empty; none without a template
    void Update();        // how clearly it is seen: once a frame

    void OnWake() override;
    void OnEnable() override;

private:
    float Strength();

    Ref<Object> m_gridsRoot;
    std::shared_ptr<const Template> m_gridPrefab;
    std::shared_ptr<Platform::Material> m_gridMaterialPrefab;
    float m_zoomThresholdGridFadeStart = 2200;
    float m_zoomThresholdGridFadeEnd = 2400;
    GridVisibilityMode m_gridVisibility = GridVisibilityMode::Always;
    float m_gridFadeInTime = 0.3f;
    float m_gridFadeOutDelay = 1.4f;
    float m_gridFadeOutTime = 0.7f;

    std::shared_ptr<Platform::Material> m_gridMaterial;  // of all pieces: one colour to change
    Color m_defaultGridColor;
    float m_currentGridAlpha = 1;
    float m_POIMenuShowTime = 0;  // when a menu was last open
};

}  // namespace Korrin::Client

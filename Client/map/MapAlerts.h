// Arrows at the edge of the screen: they point to what deserves the player's attention (StateMap) and isn't seen. A tap
// on one goes there.
#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "Client/core/Names.h"
#include "Platform/scene/values/Rect.h"
#include "Utils/scenes/SingletonBehaviour.h"

namespace Korrin::Client {

class MapAlert;

class MapAlerts : public Brellow::Utils::SingletonBehaviour<MapAlerts> {
public:
    static void Describe(Description<MapAlerts>& is);

    void UpdateAlerts();  // once a frame, from the map's screen
    // Within which a place counts as seen: parts of the screen, from the lower left.
    const Platform::Rect& MapAlertsRect() const { return m_mapAlertsRect; }

    void OnEnable() override;

private:
    Ref<UiRect> m_alertsParent;
    Ref<UiRect> m_alertsArea;
    std::shared_ptr<const Template> m_alertPrefab;
    Platform::Rect m_mapAlertsRect{0, 0, 1, 1};
};

}  // namespace Korrin::Client

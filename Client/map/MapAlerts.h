// Arrows at the edge of the screen: they point to what deserves the player's attention (StateMap) and isn't seen. A tap
// on one goes there.
//
// It lies with the map's screen, as the template Map/Alerts.
#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "Client/core/Names.h"
#include "Client/core/state/StateMap.h"
#include "Platform/scene/values/Rect.h"
#include "Utils/scenes/SingletonBehaviour.h"

namespace Korrin::Client {

class MapAlert;

class MapAlerts : public Brellow::Utils::SingletonBehaviour<MapAlerts> {
public:
    static void Describe(Description<MapAlerts>& is);

    void UpdateAlerts();
    // On whose edge they lie, in pixels: what is around it belongs to the HUD.
    Platform::Rect MapAlertsRect() const { return m_alertsArea->ScreenBounds(); }

    void OnEnable() override;
    void OnFrame() override;

private:
    void Clear();

    Ref<Object> m_alertsParent;
    Ref<UiRect> m_alertsArea;
    std::shared_ptr<const Template> m_alertPrefab;

    std::int64_t m_alertsUpdateTime = -1;  // of the StateMap for which these are
    std::vector<StateMapAlert> m_shown;
    std::vector<Ref<MapAlert>> m_alerts;
};

}  // namespace Korrin::Client

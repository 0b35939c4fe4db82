// The overlay of a building: its level, what it is doing and for how long, and what waits to be collected. It stays at
// its building on the screen.
#pragma once
#include <cstdint>
#include <vector>

#include "Base/Event.h"
#include "Client/core/Names.h"
#include "Platform/scene/canvas/Image.h"
#include "Platform/scene/values/Curve.h"

namespace Korrin::Client {

class BaseStructure;

class StructureUI : public Component {
public:
    static void Describe(Description<StructureUI>& is);

    void Init(BaseStructure& bs);
    void SetIdleState();

    void OnCollectClicked();
    void OnCollectUnitsClicked();

    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override { Refresh(); }

private:
    void Refresh();
    void Place();
    float Height() const;  // to which it rises now, in pixels
    void ShowUpgrade();
    void ShowWork();
    void ShowUnits();
    void ShowBadges();
    void SetTime(const std::string& time);
    bool HidesButtons() const;

    // "not built", "idle", "not working", "upgrade progress", "collect upgrade", "work progress", "hospital progress",
    // "collect unit", "collect hospital", "collect resource", "resource full"
    Ref<BLWLayout> m_layout;
    Ref<BLWLayout> m_fillLayout;  // "time only", "amount"
    Ref<BLWText> m_time, m_timeOnly;
    Ref<BLWText> m_amount;
    Ref<Object> m_upgradeAvailable, m_canBeBuilt, m_levelDisplay, m_idleIndicator;
    Ref<BLWText> m_level;
    Ref<Object> m_timer;  // tweens below it run while the overlay is seen
    Ref<Platform::Image> m_progress;
    std::vector<Ref<Platform::Image>> m_resourceIcons;
    Ref<BLWButton> m_unitButton, m_collectUnitButton, m_collectHealedUnitsButton;
    Platform::Curve m_size;  // by the camera's zoom factor

    std::int64_t m_previousTime = 0;  // the second that is shown; 0: none
    Ref<BaseStructure> m_bs;
    Subscription m_changes;
};

}  // namespace Korrin::Client

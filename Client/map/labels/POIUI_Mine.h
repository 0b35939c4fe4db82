// The label over a mine: its level, and who digs there. Over an own one stands the hero who leads the diggers.
#pragma once
#include "Client/map/labels/POIUI.h"

namespace Korrin::Platform {
class Image;
}

namespace Korrin::Client {

class POIUI_Mine : public POIUI {
public:
    static void Describe(Description<POIUI_Mine>& is);

    POIUI_Type GetUIType() const override { return POIUI_Type::MininingSpot; }
    void Fill() override;

protected:
    void UpdateUI() override;

private:
    void ShowHero();
    void AnimateProp(bool isWorking);

    Ref<BLWText> m_level;
    Ref<Platform::Image> m_guildIcon;
    Ref<BLWLayout> m_heroIcon;  // beside a button's look, whose icon 0 is the hero
    float m_heroIconPositionY = 0;
    float m_heroIconStarsOffsetY = 0;  // in pixels, from close by
    float m_miningIconPositionY = 0;
    Ref<Object> m_miningIconBase;
    Ref<Object> m_friendlyMiningIcon, m_enemyMiningIcon;
    bool m_miningInProgress = false;
    bool m_playerOwned = false;
};

}  // namespace Korrin::Client

// One of the arrows of MapAlerts. It is there as long as its place isn't seen.
#pragma once
#include "Client/core/Names.h"
#include "Client/core/state/StateMap.h"

namespace Korrin::Client {

class MapAlert : public Component {
public:
    static void Describe(Description<MapAlert>& is);

    void Init(const StateMapAlert& alert);
    void Clicked();  // goes there

    void OnLateFrame() override { Place(); }  // the camera stands still by then

private:
    void Place();

    Ref<Object> m_container;  // of the arrow, which points up as long as nothing turns it
    Ref<Object> m_icon;       // stays upright
    Ref<BLWLayout> m_layout;  // "player_base", "attack" or "guild_attack"
    StateMapAlert m_alert;
};

}  // namespace Korrin::Client

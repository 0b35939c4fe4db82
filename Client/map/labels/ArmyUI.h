// What floats over an army on the march: whose it is, and how long it still goes.
//
// MapLabels takes it from the pools and gives it back; the army's Army3D keeps it in between.
#pragma once
#include "Client/map/labels/MapOverlay.h"
#include "Platform/scene/values/Color.h"

namespace Korrin::Client {

class Army3D;

class ArmyUI : public MapOverlay {
public:
    static void Describe(Description<ArmyUI>& is);

    void Init(Army3D& army3D);
    void OnLateFrame() override;  // the camera and the army stand still by then

private:
    void UpdateTimer();

    Ref<BLWText> m_label;
    Ref<BLWText> m_timer;
    Color m_playerColor;
    Color m_neutralColor;
    Ref<Army3D> m_army3D;
};

}  // namespace Korrin::Client

// The buttons beside a marching army that the player has selected. They follow it, and close when it arrives.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Client {

class ArmyButtons : public Component {
public:
    static void Describe(Description<ArmyButtons>& is);

    void Init();

    // ---- its buttons ----
    void RecallClicked();
    void InfoClicked();
    void SpeedUpClicked();

    void OnLateFrame() override;

private:
    static void Close();

    Ref<BLWLayout> m_layout;
    Ref<BLWButton> m_heroButton;
};

}  // namespace Korrin::Client

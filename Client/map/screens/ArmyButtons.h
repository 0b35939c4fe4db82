// The buttons beside a marching army that the player has selected. They follow it, and close when it arrives.
#pragma once
#include "Base/Guid.h"
#include "Client/core/Names.h"

namespace Korrin::Client {

class Army3D;

class ArmyButtons : public Component {
public:
    static void Describe(Description<ArmyButtons>& is);

    void Init(Client::Army3D& army3D);  // one on the march
    // None when it has arrived or gone, also when its figure serves another army by now.
    Client::Army3D* Army3D() const;

    // ---- its buttons ----
    void RecallClicked();
    void InfoClicked();
    void SpeedUpClicked();

    void OnLateFrame() override;
    void OnDisable() override;

private:
    static void Close();

    Ref<BLWLayout> m_layout;
    Ref<BLWButton> m_heroButton;
    Ref<Client::Army3D> m_army3D;
    Guid m_armyId{};
};

}  // namespace Korrin::Client

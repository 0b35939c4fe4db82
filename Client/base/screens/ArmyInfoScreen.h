// All units of the player by what they are good for, those in hospital, and how many more there may be. It fills itself
// when it is shown.
#pragma once
#include "Base/Event.h"
#include "Client/core/Names.h"

namespace Korrin::Platform {
class Image;
}

namespace Korrin::Client {

class ArmyInfoScreen : public BLWScreen {
public:
    static void Describe(Description<ArmyInfoScreen>& is);

    void Show() override { Fill(); }
    void DismissClicked();

    void OnEnable() override;
    void OnDisable() override { m_changes.End(); }

private:
    void Fill();

    Ref<BLWText> m_capacity;
    Ref<Platform::Image> m_capacityProgress;
    Ref<BLWText> m_assault, m_antiArmor, m_mechanized, m_cargo;
    Ref<BLWText> m_unitsAtHospital, m_unitsProduced;
    Subscription m_changes;
};

}  // namespace Korrin::Client

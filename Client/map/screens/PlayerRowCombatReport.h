// An army of a combat: whose it was, how many fought, and what became of them.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Engine::Core {
class CombatArmy;
class CombatResultArmy;
}  // namespace Korrin::Engine::Core

namespace Korrin::Client {

class PlayerRowCombatReport : public Component {
public:
    static void Describe(Description<PlayerRowCombatReport>& is);

    // Without a result all figures are 0.
    void Init(const Rules::CombatArmy& army, const Rules::CombatResultArmy* result, int unitsHospitalized,
              int unitsLost, bool winning);

private:
    Ref<BLWText> m_playerName;
    Ref<BLWLayout> m_layout;
    Ref<BLWButton> m_hero;
    Ref<BLWText> m_powerLoss, m_armySize, m_unitsRemaining, m_unitsLost, m_unitsHospitalized;
};

}  // namespace Korrin::Client

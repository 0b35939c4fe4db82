/*
 * Fills a row with the outcome of a combat for one army. Name and leader come from the army as
 * PlayerRow shows them, while the size, the units left and the lost power come from the result.
 */
#include "Client/map/screens/PlayerRowCombatReport.h"

#include "Client/map/screens/PlayerRow.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/combat/CombatArmy.h"
#include "Engine/Core/combat/CombatResultArmy.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/widgets/BLWButton.h"

namespace Korrin::Client {

using Brellow::Utils::BLWFormattingUtils::FormatLargeValue;
using Rules::ArmyExt::CountUnits;
using Rules::ArmyOps::TotalArmyPower;

void PlayerRowCombatReport::Describe(Description<PlayerRowCombatReport>& is) {
    is.Field("m_playerName", &PlayerRowCombatReport::m_playerName);
    is.Field("m_layout", &PlayerRowCombatReport::m_layout);
    is.Field("m_hero", &PlayerRowCombatReport::m_hero);
    is.Field("m_powerLoss", &PlayerRowCombatReport::m_powerLoss);
    is.Field("m_armySize", &PlayerRowCombatReport::m_armySize);
    is.Field("m_unitsRemaining", &PlayerRowCombatReport::m_unitsRemaining);
    is.Field("m_unitsLost", &PlayerRowCombatReport::m_unitsLost);
    is.Field("m_unitsHospitalized", &PlayerRowCombatReport::m_unitsHospitalized);
}

void PlayerRowCombatReport::Init(const Rules::CombatArmy& army, const Rules::CombatResultArmy* result,
                                 int unitsHospitalized, int unitsLost, bool winning) {
    PlayerRow::ShowPlayer(*m_playerName, army.PlayerId());
    PlayerRow::ShowLeader(*m_hero, army.Heroes());
    m_layout->ActivateLayout(winning ? "won" : "lost");

    // Gives both references below an empty list to bind to when there is no result, so the counts
    // need no further null checks.
    static const Rules::UnitList nobody;
    const Rules::UnitList& fought = result ? result->TotalArmyUnits() : nobody;
    const Rules::UnitList& left = result ? result->ArmyUnits() : nobody;
    const auto power = [&](const Rules::UnitList& units) { return TotalArmyPower(units, army.Heroes()); };
    // Both powers use the same heroes, so the difference comes from the units: 500 before and 380
    // after show as 120. The first is widened to keep the subtraction in 64 bits.
    m_powerLoss->SetLabel(FormatLargeValue(std::int64_t{power(fought)} - power(left)));
    m_armySize->SetLabel(FormatLargeValue(CountUnits(fought)));
    m_unitsRemaining->SetLabel(FormatLargeValue(CountUnits(left)));
    // This figure and the next are shown as the caller passes them, not derived from the two
    // lists.
    m_unitsLost->SetLabel(FormatLargeValue(unitsLost));
    m_unitsHospitalized->SetLabel(FormatLargeValue(unitsHospitalized));
}

}  // namespace Korrin::Client

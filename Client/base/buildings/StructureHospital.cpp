#include "Client/base/buildings/StructureHospital.h"

#include "Client/base/screens/HospitalScreen.h"
#include "Client/core/Core.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Structure.h"

namespace Korrin::Client {

bool StructureHospital::IsIdle() const {
    const Rules::PlayerArmy* const wounded = Core::Player().GetHospitalizedArmy();
    return wounded && !IsWorking() && Rules::ArmyExt::CountUnits(wounded->Units()) > 0;
}

BaseStructure::VisualLayouts StructureHospital::WorkLayouts() const {
    if (IsIdle()) return {"Production_Available", "Idle"};
    return UnitStructure::WorkLayouts();
}

void StructureHospital::ActionClicked() { HospitalScreen::OpenToHeal(*this); }

}  // namespace Korrin::Client

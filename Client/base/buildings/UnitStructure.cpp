#include "Client/base/buildings/UnitStructure.h"

#include "Client/base/screens/UnitWork.h"
#include "Client/core/Core.h"
#include "Client/core/server/ServerCmds.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/economy/UnitOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Structure.h"
#include "Utils/sound/AudioWrapper.h"

namespace Korrin::Client {

const Rules::PlayerArmy* UnitStructure::Army() const {
    // To the rules, all hospitals work on the same units, even one that isn't built.
    return Structure().Level() > 0 ? Core::Player().GetArmyOperatedByStructure(Structure().Id()) : nullptr;
}

bool UnitStructure::CanCollectWork() const {
    const Rules::PlayerArmy* const army = Army();
    return army && Rules::UnitOps::TestCollectUnits(*army, Core::TimeNow()) == Rules::Status::OK;
}

float UnitStructure::GetProgress() const {
    const Rules::PlayerArmy* const army = Army();
    return army ? Rules::UnitOps::ProgressRatio(*army, Core::TimeNow()) : 0;
}

std::string UnitStructure::GetWorkTimer() const {
    const Rules::PlayerArmy* const army = Army();
    return army ? UnitWork::TimeLeft(*army) : "";
}

void UnitStructure::CollectWork() {
    if (ServerCmds::IsCollectUnitsPending() || !CanCollectWork()) return;
    Brellow::Utils::AudioWrapper::PostEvent("gameplay_base_troop_collect");
    ServerCmds::CollectUnits(Army()->Id());
}

}  // namespace Korrin::Client

#include "Engine/Core/economy/UnitOps.h"

#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Structure.h"

namespace Korrin::Engine::Core::UnitOps {

bool IsUnitStructureIdle(const Player& player, const Guid& structureId) {
    const Structure* const structure = player.GetStructureWithGuid(structureId);
    if (!structure) return true;
    if (structure->Config()->RootID == Strings::STRUCTURE_HOSPITAL_ROOT_ID && player.GetHealedArmy()) return false;
    return !player.Armies().Find([&](const PlayerArmy& army) { return army.StructureId() == structureId; });
}

}  // namespace Korrin::Engine::Core::UnitOps

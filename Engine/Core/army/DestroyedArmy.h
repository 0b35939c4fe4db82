// Says that the army with this id is no more.
#pragma once
#include "Engine/Core/army/ArmyBase.h"

namespace Korrin::Engine::Core {

class DestroyedArmy final : public ObjectModel::EntityOf<DestroyedArmy, ArmyBase> {
public:
    DestroyedArmy(const Guid& id, std::int64_t playerId);
};

}  // namespace Korrin::Engine::Core

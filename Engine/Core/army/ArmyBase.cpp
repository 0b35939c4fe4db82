#include "Engine/Core/army/ArmyBase.h"

#include "Engine/Core/army/ArmyExt.h"

namespace Korrin::Engine::Core {

ArmyBase::ArmyBase(const Guid& id, std::int64_t playerId) : m_id(id), m_playerId(playerId) {}

std::string ArmyBase::ToString() const { return ArmyExt::ToString(*this); }

}  // namespace Korrin::Engine::Core

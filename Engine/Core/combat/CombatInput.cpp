#include "Engine/Core/combat/CombatInput.h"

#include "Engine/Core/combat/CombatArmy.h"

namespace Korrin::Engine::Core {

CombatInput::CombatInput(const Guid& id, Values values) : m_id(id), m_values(std::move(values)) {}

}  // namespace Korrin::Engine::Core

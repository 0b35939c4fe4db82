/*
 * Makes armies of each type under a random id, and turns the four separate times of the work on
 * them into one UpgradeState and back. Effort decides whether there is any work; the other three
 * times have to be there with it.
 */
#include "Engine/Core/army/PlayerArmy.h"

#include "Base/Errors.h"

namespace Korrin::Engine::Core {
namespace {

std::shared_ptr<PlayerArmy> New(std::int64_t playerId, PlayerArmyType type) {
    return std::make_shared<PlayerArmy>(Guid::Random(), playerId, type);
}

}  // namespace

PlayerArmy::PlayerArmy(const Guid& id, std::int64_t playerId, PlayerArmyType type)
    : EntityOf(id, playerId), m_type(type) {}

std::shared_ptr<PlayerArmy> PlayerArmy::NewBase(std::int64_t playerId) { return New(playerId, PlayerArmyType::Base); }
std::shared_ptr<PlayerArmy> PlayerArmy::NewHospitalized(std::int64_t playerId) {
    return New(playerId, PlayerArmyType::Hospitalized);
}
std::shared_ptr<PlayerArmy> PlayerArmy::NewBuilt(std::int64_t playerId) { return New(playerId, PlayerArmyType::Built); }
std::shared_ptr<PlayerArmy> PlayerArmy::NewHealed(std::int64_t playerId) {
    return New(playerId, PlayerArmyType::Healed);
}
std::shared_ptr<PlayerArmy> PlayerArmy::NewPromoted(std::int64_t playerId) {
    return New(playerId, PlayerArmyType::Promoted);
}

std::optional<Core::UpgradeState> PlayerArmy::UpgradeState() const {
    if (!m_effort) return std::nullopt;
    if (!m_effortTime || !m_effortStarted || !m_effortEnded)
        throw InvalidOperation("The work on an army lacks its length, its start or its end");
    // Length first, then what is left: both are Durations, so a swap would still compile.
    return Core::UpgradeState{*m_effortTime, *m_effort, *m_effortStarted, *m_effortEnded};
}

// None clears all four times and leaves StructureId as it is. Each goes through its setter, so
// that SetField sees the change. Between the calls the times can be incomplete, and UpgradeState
// would raise.
void PlayerArmy::SetUpgradeState(const std::optional<Core::UpgradeState>& state) {
    SetEffortTime(state ? std::optional(state->OriginalDuration) : std::nullopt);
    SetEffort(state ? std::optional(state->EffortRemaining) : std::nullopt);
    SetEffortStarted(state ? std::optional(state->StartedAt) : std::nullopt);
    SetEffortEnded(state ? std::optional(state->EndedAt) : std::nullopt);
}

}  // namespace Korrin::Engine::Core

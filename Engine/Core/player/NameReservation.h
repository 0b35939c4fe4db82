// A new name that is kept for a player until it is applied or given up.
#pragma once
#include "Base/Enum.h"
#include "Engine/Core/player/PlayerName.h"

namespace Korrin::Engine::Core {

KORRIN_ENUM(NameReservationState, Created, Applied, Canceled)

struct NameReservation {
    PlayerName ReservedName{};
    NameReservationState State{};

    // Both raise InvalidOperation for a reservation that is finished.
    NameReservation AsApplied() const;
    NameReservation AsCanceled() const;

    bool operator==(const NameReservation&) const = default;
};

}  // namespace Korrin::Engine::Core

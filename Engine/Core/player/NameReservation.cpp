/*
 * Finishes a name reservation by returning a copy with the new state; the original is left as it
 * was.
 */
#include "Engine/Core/player/NameReservation.h"

#include "Base/Errors.h"

namespace Korrin::Engine::Core {
namespace {

NameReservation Finished(const NameReservation& reservation, NameReservationState state) {
    // A finished reservation can't change again: cancelling after applying throws, as does
    // applying twice.
    if (reservation.State != NameReservationState::Created) throw InvalidOperation("");
    return {.ReservedName = reservation.ReservedName, .State = state};
}

}  // namespace

NameReservation NameReservation::AsApplied() const { return Finished(*this, NameReservationState::Applied); }
NameReservation NameReservation::AsCanceled() const { return Finished(*this, NameReservationState::Canceled); }

}  // namespace Korrin::Engine::Core

/*
 * A slot's number is its object's name: "12" gives 12, "x" gives 0.
 */
#include "Client/base/BaseSlot.h"

#include "Base/Text.h"

namespace Korrin::Client {

std::int32_t BaseSlot::SlotNumber() const { return ParseNumber<std::int32_t>(Owner().Name()).value_or(0); }

}  // namespace Korrin::Client

#pragma once
#include "Engine/Core/values/HexPos.h"
#include "Engine/Transport/Conversion.h"
#include "Engine/Transport/contracts/objects/World.h"

namespace Korrin::Transport::HexPosExt {

inline Objects::HexPos ToTransport(Core::HexPos position) { return {.x = position.X, .y = position.Y}; }
// Any pair of numbers: ask Valid() where it matters.
inline Core::HexPos FromTransport(const Objects::HexPos& contract) { return {contract.x, contract.y}; }

}  // namespace Korrin::Transport::HexPosExt

// Positions in space. No message carries them yet.
#pragma once
#include "Engine/Transport/contracts/Contract.h"

namespace Korrin::Types {
using Records::Extra;
using Records::Text;

struct Vector2 {
    float x{};
    float y{};
    Extra extra{};
};
KORRIN_RECORD(Vector2);

struct Vector3 {
    float x{};
    float y{};
    float z{};
    Extra extra{};
};
KORRIN_RECORD(Vector3);

}  // namespace Korrin::Types

// The line on the ground from where an army set out to where it goes.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Platform {
class Material;
}

namespace Korrin::Client {

// Stretches the object, which shows a flat quad, between the two places. The material is its own from then on; none
// when it has none.
Platform::Material* LayRouteLine(Object& line, const Vector3& origin, const Vector3& target);

}  // namespace Korrin::Client

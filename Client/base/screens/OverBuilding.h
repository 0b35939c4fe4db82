// Where what lies over the base belongs: at a building, whatever the camera does.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Platform {
class Curve;
}

namespace Korrin::Client {

// On whole pixels, or its texts would blur while the camera moves. What rises so many pixels above its place comes down
// from under the HUD, as long as it stays at its building. Nothing happens without a base.
void PlaceAt(Object& ui, const Vector3& world, float height = 0);
// `size` is for the camera's zoom factor.
void ScaleWithZoom(Object& ui, const Platform::Curve& size);

}  // namespace Korrin::Client

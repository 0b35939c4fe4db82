// Which routes cross what the camera sees.
#pragma once
#include "Client/core/Names.h"
#include "Platform/scene/values/Rect.h"

namespace Korrin::Client::LineIntersection {

// Whether the straight line between the two points touches the rectangle. Its edges belong to it.
bool IntersectLine(const Platform::Rect& rect, Vector2 from, Vector2 to);

}  // namespace Korrin::Client::LineIntersection

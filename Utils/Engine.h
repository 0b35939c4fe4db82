// The names of the engine below that the whole kit uses.
#pragma once
#include "Platform/scene/Object.h"
#include "Platform/scene/canvas/UiRect.h"

namespace Brellow::Utils {

using Korrin::Platform::Among;
using Korrin::Platform::Color;
using Korrin::Platform::Component;
using Korrin::Platform::Description;
using Korrin::Platform::Keep;
using Korrin::Platform::LifeId;
using Korrin::Platform::Object;
using Korrin::Platform::Rect;
using Korrin::Platform::Ref;
using Korrin::Platform::Template;
using Korrin::Platform::UiRect;
using Korrin::Platform::Vector2;
using Korrin::Platform::Vector3;
using Korrin::Platform::Vector4;

}  // namespace Brellow::Utils

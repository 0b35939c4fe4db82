// The kit's components by the names that templates use.
#pragma once

namespace Brellow::Utils {

void AddComponents();  // beside Registry::AddSceneComponents, once the program starts

}  // namespace Brellow::Utils

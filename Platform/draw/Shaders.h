// The programs of the graphics card, as text. A colour of Assets/look.json stands in them by its name:
// look(ground.dry).
#pragma once
#include <string>

#include "Platform/scene/world/Material.h"

namespace Korrin::Platform::Shaders {

struct Source {
    std::string vertex, fragment;
};

Source Of(Look look);
Source OfQuads();       // what lies on the screen: pieces of a texture
Source OfStillLayer();  // these two put it over the screen
Source OfSmoothLayer();
Source OfGround(bool isDetail);  // makes the two textures that the terrain is mixed from

// What each begins with: version, precision, and the block "View" that all of a picture share.
const std::string& Beginning();
inline constexpr unsigned ViewBinding = 0;

// How far the two textures reach in the world before they begin again.
inline constexpr float GroundLength = 3600, GroundDetailLength = 150;

}  // namespace Korrin::Platform::Shaders

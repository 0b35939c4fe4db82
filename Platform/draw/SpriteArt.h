// How a sprite looks, as Assets/sprites.json tells it under "draw", and its picture at any size.
//
//     "panel": { "size": [48, 48], "draw": { "border": 16, "shapes": [
//         { "corner": 14, "colors": ["panel"] }, { "corner": 14, "line": 2, "colors": ["panel.line"] } ] } }
//
// Shapes are painted one over the other. Lengths are in the units of the sprite's size, from its lower left.
#pragma once
#include <string>
#include <vector>

#include "Base/Enum.h"
#include "Platform/draw/Picture.h"
#include "Platform/scene/Description.h"
#include "Platform/scene/values/Rect.h"

namespace Korrin::Platform {

class Fonts;

KORRIN_ENUM(SpriteForm,
            Box,      // with "corner" a round one; that of half its height gives a pill
            Ellipse,  //
            Polygon,  // of "points", rounded by "corner"
            Icon)     // the icon of that name, as large as fits

struct SpriteShape {
    SpriteForm form = SpriteForm::Box;
    Rect area;  // without one: the whole sprite
    std::vector<Vector2> points;
    std::string icon;
    float corner = 0;
    float line = 0;             // only its edge, so wide; 0 = all of it
    float soft = 0;             // how far its edge fades, half of it outside
    std::vector<Color> colors;  // from its top to its foot; none: white
    float alpha = 1;

    static void Describe(Description<SpriteShape>& is);
};

struct SpriteArt {
    float border = 0;  // this much of each side keeps its size when the sprite is stretched; 0 = all is stretched alike
    float outset = 0;  // how far the picture reaches beyond the sprite's size, for shadows and glows
    std::vector<SpriteShape> shapes;

    static void Describe(Description<SpriteArt>& is);

    struct Painted {
        Picture picture;  // colours are multiplied by their alpha
        int margin;       // around the sprite itself: room for the outset, and for edges to be smooth
    };
    // The sprite of that size in so many pixels a unit. It begins and ends with a whole pixel.
    Painted Paint(Fonts& fonts, Vector2 size, Vector2 scale) const;
};

}  // namespace Korrin::Platform

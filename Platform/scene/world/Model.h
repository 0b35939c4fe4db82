// A mesh put together from plain shapes, as the files of Assets/ describe it:
//
//     { "parts": [ { "shape": "Box", "size": [14, 8, 10], "color": "stone" },
//                  { "shape": "Box", "at": [0, 8, 0], "size": [16, 6, 12], "taper": [1, 0], "color": "own" } ] }
//
// Solid shapes are shaded towards the ground, as if light had a hard time to get there.
#pragma once
#include <vector>

#include "Base/Enum.h"
#include "Platform/scene/Description.h"
#include "Platform/scene/world/Mesh.h"

namespace Korrin::Platform {

KORRIN_ENUM(Shape,
            Quad,   // flat on the ground; uv from 0 to 1
            Hex,    // the outline of a hex, flat; uv: how far inwards from each of two edges
            Box,    // with "taper" a roof or a pyramid
            Prism,  // of "sides"; with "taper" a tower or a cone
            Ball,   // with "rough" a rock or the crown of a tree
            Dome)   // half a ball

struct ModelPart {
    Platform::Shape shape = Shape::Box;
    Vector3 at;             // the middle of its foot
    Vector3 size{1, 1, 1};  // across, up, deep
    float turn = 0;         // about the upright axis, in degrees
    Vector2 taper{1, 1};    // how much of its width and depth is left at the top
    std::int32_t sides = 8;
    float rough = 0;      // how far its corners stray, as a part of its size
    bool smooth = false;  // of a ball: without facets
    Color color;
    float dye = 0;            // how much of the material's colour it takes
    std::int32_t copies = 1;  // evenly around the model's middle

    static void Describe(Description<ModelPart>& is);
};

struct Model {
    std::vector<ModelPart> parts;

    static void Describe(Description<Model>& is);
    MeshData Build() const;
};

}  // namespace Korrin::Platform

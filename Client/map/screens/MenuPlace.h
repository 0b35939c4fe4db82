// Where the menu of a hex stands on the screen: beside it with a pointer towards it, or above or below it where there
// is no room. All in pixels, from the lower left.
#pragma once
#include <vector>

#include "Client/core/Names.h"
#include "Engine/Core/values/HexPos.h"
#include "Platform/scene/values/Rect.h"

namespace Korrin::Platform {
class Camera;
}

namespace Korrin::Client {

struct MenuPlace {
    enum class Pointer { Left, Right, Up, Down };  // the edge of the menu at which it is

    struct Hex {
        Vector2 center;
        float right = 0;  // x of its right corner
        float top = 0;    // y of its upper edge

        static Hex SeenBy(const Platform::Camera& camera, Rules::HexPos position);
    };

    Vector2 center;
    Pointer pointer = Pointer::Left;
    float pointerHeight = 0.5f;  // of one at a side: 0 is the menu's lower end, 1 the upper one

    // What the HUD shows in the upper part of the screen, over all menus.
    using Rects = std::vector<Platform::Rect>;
    static Rects TakenByHud();

    // `isRightOfHex` is the side where it stands when it stands beside the hex.
    static MenuPlace For(const Hex& hex, Vector2 menuSize, Vector2 screen, bool isRightOfHex, const Rects& taken = {});
    // For a small one without a pointer: above its hex, or below it where there is no room.
    static Vector2 Above(const Hex& hex, Vector2 menuSize, Vector2 screen, const Rects& taken = {});
};

}  // namespace Korrin::Client

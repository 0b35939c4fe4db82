// Where the menu of a hex stands on the screen: beside it with a pointer towards it, or above or below it where there
// is no room. All in pixels, from the lower left.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Client {

struct MenuPlace {
    enum class Pointer { Left, Right, Up, Down };  // the edge of the menu at which it is

    struct Hex {
        Vector2 center;
        float right = 0;  // x of its right corner
        float top = 0;    // y of its upper edge
    };

    Vector2 center;
    Pointer pointer = Pointer::Left;
    float pointerHeight = 0.5f;  // of one at a side: 0 is the menu's lower end, 1 the upper one

    // `isRightOfHex` is the side where it stands when it stands beside the hex.
    static MenuPlace For(const Hex& hex, Vector2 menuSize, Vector2 screen, bool isRightOfHex);
};

}  // namespace Korrin::Client

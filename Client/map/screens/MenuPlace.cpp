/*
 * Works out where a hex's menu goes, from the hex as the camera sees it, the sizes of menu and
 * screen, and the rectangles the HUD takes. For first asks Usual, which puts the menu beside the
 * hex, or above or below it near the middle of the upper and lower edges. If that place overlaps
 * the HUD, the menu is lowered, or moved below the hex when its pointer would sit too high.
 * Nothing is stored between calls.
 */
#include "Client/map/screens/MenuPlace.h"

#include <algorithm>
#include <optional>

#include "Client/map/Map3D.h"
#include "Client/screens/HUD.h"
#include "Platform/scene/world/Camera.h"

namespace Korrin::Client {

using Platform::Rect;

namespace {

constexpr float Margin = 90;     // that stays free at the edges of the screen
constexpr float HudHeight = 40;  // and more of it below
// As a share of the menu's height; it keeps the pointer off the upper corner.
constexpr float HighestPointer = 0.9f;
constexpr float Overlap = 25;  // by which a menu that is moved up or down still reaches beyond the hex

struct Height {
    float y = 0;
    float pointer = 0.5f;
    bool reachesHex = true;
};

// Finds the height of a menu beside its hex. With a hex at 200, half 200 and a screen of 1080,
// least is 330. As 175 lies above the free 130, the menu rises to 375 and its lower end reaches 25
// below the hex's centre. A hex at 60 cannot be reached that way: the menu stops at 330 and
// reachesHex is false.
Height HeightOf(float hex, float half, float screen, bool isAtLeftEdge) {
    const float least = half + Margin + HudHeight;
    if (hex < least) {
        if (hex - Overlap > Margin + HudHeight) return {hex + half - Overlap, 0.1f};
        return {least, 0.1f, false};
    }
    const float most = screen - half - (isAtLeftEdge ? Margin : Margin - 20);
    if (hex > most) {
        if (half + most > hex + Overlap) return {hex - half + Overlap, HighestPointer};
        return {most, HighestPointer, false};
    }
    return {hex};
}

// In proportion to the screen's height: 65 at 1080, 32.5 at 540.
float Gap(Vector2 screen) { return screen.y / 1080 * 65; }  // for the pointer

// From the middle of the hex to that of a menu above or below it.
float AwayFrom(const MenuPlace::Hex& hex, Vector2 menuSize, Vector2 screen) {
    // For a menu 400 high on a screen of 1080 and a hex 23 high above its centre: 200 + 65 + 23 =
    // 288.
    return menuSize.y / 2 + Gap(screen) + hex.top - hex.center.y;
}

MenuPlace Usual(const MenuPlace::Hex& hex, Vector2 menuSize, Vector2 screen, bool isRightOfHex) {
    using enum MenuPlace::Pointer;
    const auto [x, y] = hex.center;
    // For a hex 27 wide right of its centre and a menu of 500: 27 + 65 + 250 = 342 between the two
    // centres.
    const float beside = hex.right - x + Gap(screen) + menuSize.x / 2;
    const float sideX = isRightOfHex ? x + beside : x - beside;
    const Height height = HeightOf(y, menuSize.y / 2, screen.y, sideX < menuSize.x / 2 + Margin);
    const bool isInTheMiddle = std::abs(x - screen.x / 2) < 0.35f * menuSize.x;
    // Away from the middle the menu stays at the side even if it misses the hex's height, since
    // centred on the hex it might not fit the screen's width.
    if (height.reachesHex || !isInTheMiddle) return {{sideX, height.y}, isRightOfHex ? Left : Right, height.pointer};
    const float away = AwayFrom(hex, menuSize, screen);
    return y > screen.y / 2 ? MenuPlace{{x, y - away}, Up} : MenuPlace{{x, y + away}, Down};
}

// How far down a menu there would have to go to share no place with these. None when it shares none.
std::optional<float> LowerEdge(const MenuPlace::Rects& taken, Vector2 center, Vector2 menuSize) {
    const Vector2 corner = center - menuSize / 2;
    std::optional<float> edge;
    for (const Rect& rect : taken) {
        // Rectangles that merely touch share no area and do not count.
        const Rect common = rect.Intersection({corner.x, corner.y, menuSize.x, menuSize.y});
        if (common.width > 0 && common.height > 0) edge = std::min(edge.value_or(rect.y), rect.y);
    }
    return edge;
}

}  // namespace

MenuPlace::Hex MenuPlace::Hex::SeenBy(const Platform::Camera& camera, Rules::HexPos position) {
    // The corner and edge are projected from the ground, so the hex's size on the screen follows
    // zoom and tilt.
    const Vector3 ground = Map3D::HexPosToWorldPos(position);
    return {.center = camera.WorldToScreen(ground).XY(),
            .right = camera.WorldToScreen(ground + Vector3(27, 0, 0)).x,
            .top = camera.WorldToScreen(ground + Vector3(0, 0, 23)).y};
}

MenuPlace::Rects MenuPlace::TakenByHud() {
    if (!HUD::Created()) return {};
    const HUD& hud = *HUD::Instance();
    Rects taken{hud.GetAlertRect()};
    // One rectangle spans all icons, from the lower left of the last to the upper right of the
    // first. Without armies there is no last icon to ask for.
    if (const int armies = hud.GetArmyIconCount(); armies > 0)
        taken.push_back(Rect::Between(hud.GetArmyIconRect(armies - 1).Min(), hud.GetArmyIconRect(0).Max()));
    return taken;
}

MenuPlace MenuPlace::For(const Hex& hex, Vector2 menuSize, Vector2 screen, bool isRightOfHex, const Rects& taken) {
    const MenuPlace usual = Usual(hex, menuSize, screen, isRightOfHex);
    const auto edge = LowerEdge(taken, usual.center, menuSize);
    if (!edge) return usual;

    // An overlapping rectangle begins below the menu's upper end, so this moves the menu down.
    // With the edge at 904 and a height of 400 it goes to 704, and for a hex at 800 the pointer is
    // at 96 / 400 + 0.5 = 0.74.
    const float y = *edge - menuSize.y / 2;
    const float pointer = (hex.center.y - y) / menuSize.y + 0.5f;
    const bool fitsBelowHex = std::abs(hex.center.x - screen.x / 2) <= (screen.x - menuSize.x) / 2;
    if (pointer > HighestPointer && fitsBelowHex)
        return {{hex.center.x, hex.center.y - AwayFrom(hex, menuSize, screen)}, Pointer::Up};
    return {{usual.center.x, y}, usual.pointer, std::min(pointer, HighestPointer)};
}

Vector2 MenuPlace::Above(const Hex& hex, Vector2 menuSize, Vector2 screen, const Rects& taken) {
    const float away = AwayFrom(hex, menuSize, screen), least = menuSize.x / 2 + Margin;
    // The inner max keeps the upper limit from falling below the lower one on a narrow screen,
    // which std::clamp does not allow.
    const float x = std::clamp(hex.center.x, least, std::max(screen.x - least, least));
    const Vector2 above{x, hex.center.y + away};
    const bool hasRoom = above.y + menuSize.y / 2 <= screen.y - Margin && !LowerEdge(taken, above, menuSize);
    return hasRoom ? above : Vector2{x, hex.center.y - away};
}

}  // namespace Korrin::Client

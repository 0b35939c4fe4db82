#include "Client/map/screens/MenuPlace.h"

#include <algorithm>

#include "Client/map/Map3D.h"
#include "Platform/scene/world/Camera.h"

namespace Korrin::Client {

using Platform::Rect;

namespace {

constexpr float Margin = 90;     // that stays free at the edges of the screen
constexpr float HudHeight = 40;  // and more of it below
constexpr float Overlap = 25;    // by which a menu that is moved up or down still reaches beyond the hex

struct Height {
    float y = 0;
    float pointer = 0.5f;
    bool reachesHex = true;
};

Height HeightOf(float hex, float half, float screen, bool isAtLeftEdge) {
    const float least = half + Margin + HudHeight;
    if (hex < least) {
        if (hex - Overlap > Margin + HudHeight) return {hex + half - Overlap, 0.1f};
        return {least, 0.1f, false};
    }
    const float most = screen - half - (isAtLeftEdge ? Margin : Margin - 20);
    if (hex > most) {
        if (half + most > hex + Overlap) return {hex - half + Overlap, 0.9f};
        return {most, 0.9f, false};
    }
    return {hex};
}

float Gap(Vector2 screen) { return screen.y / 1080 * 65; }  // for the pointer

// From the middle of the hex to that of a menu above or below it.
float AwayFrom(const MenuPlace::Hex& hex, Vector2 menuSize, Vector2 screen) {
    return menuSize.y / 2 + Gap(screen) + hex.top - hex.center.y;
}

MenuPlace Usual(const MenuPlace::Hex& hex, Vector2 menuSize, Vector2 screen, bool isRightOfHex) {
    using enum MenuPlace::Pointer;
    const auto [x, y] = hex.center;
    const float beside = hex.right - x + Gap(screen) + menuSize.x / 2;
    const float sideX = isRightOfHex ? x + beside : x - beside;
    const Height height = HeightOf(y, menuSize.y / 2, screen.y, sideX < menuSize.x / 2 + Margin);
    const bool isInTheMiddle = std::abs(x - screen.x / 2) < 0.35f * menuSize.x;
    if (height.reachesHex || !isInTheMiddle) return {{sideX, height.y}, isRightOfHex ? Left : Right, height.pointer};
    const float away = AwayFrom(hex, menuSize, screen);
    return y > screen.y / 2 ? MenuPlace{{x, y - away}, Up} : MenuPlace{{x, y + away}, Down};
}

}  // namespace

MenuPlace::Hex MenuPlace::Hex::SeenBy(const Platform::Camera& camera, Rules::HexPos position) {
    const Vector3 ground = Map3D::HexPosToWorldPos(position);
    return {.center = camera.WorldToScreen(ground).XY(),
            .right = camera.WorldToScreen(ground + Vector3(27, 0, 0)).x,
            .top = camera.WorldToScreen(ground + Vector3(0, 0, 23)).y};
}

MenuPlace MenuPlace::For(const Hex& hex, Vector2 menuSize, Vector2 screen, bool isRightOfHex, const Rect& taken) {
    const auto isFree = [&](const MenuPlace& place) {
        const Vector2 corner = place.center - menuSize / 2;
        const Rect common = taken.Intersection({corner.x, corner.y, menuSize.x, menuSize.y});
        return common.width <= 0 || common.height <= 0;
    };
    const auto isOnScreen = [&](const MenuPlace& place) {
        return place.center.x >= menuSize.x / 2 && place.center.x + menuSize.x / 2 <= screen.x;
    };
    const MenuPlace usual = Usual(hex, menuSize, screen, isRightOfHex);
    if (isFree(usual)) return usual;
    const MenuPlace others[] = {Usual(hex, menuSize, screen, !isRightOfHex),
                                {{hex.center.x, hex.center.y - AwayFrom(hex, menuSize, screen)}, Pointer::Up}};
    for (const MenuPlace& other : others)
        if (isFree(other) && isOnScreen(other)) return other;
    const float y = taken.y - menuSize.y / 2;
    const float pointer = (hex.center.y - y) / menuSize.y + 0.5f;
    return {{usual.center.x, y}, usual.pointer, std::clamp(pointer, 0.1f, 0.9f)};
}

Vector2 MenuPlace::Above(const Hex& hex, Vector2 menuSize, Vector2 screen) {
    const float away = AwayFrom(hex, menuSize, screen), half = menuSize.x / 2;
    const bool hasRoom = hex.center.y + away + menuSize.y / 2 <= screen.y - Margin;
    return {std::clamp(hex.center.x, half + Margin, std::max(screen.x - half - Margin, half + Margin)),
            hex.center.y + (hasRoom ? away : -away)};
}

}  // namespace Korrin::Client

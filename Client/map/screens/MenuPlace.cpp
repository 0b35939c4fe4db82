#include "Client/map/screens/MenuPlace.h"

namespace Korrin::Client {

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

}  // namespace

MenuPlace MenuPlace::For(const Hex& hex, Vector2 menuSize, Vector2 screen, bool isRightOfHex) {
    const auto [x, y] = hex.center;
    const float half = menuSize.y / 2;
    const float gap = screen.y / 1080 * 65;  // for the pointer
    const float beside = hex.right - x + gap + menuSize.x / 2;
    const float sideX = isRightOfHex ? x + beside : x - beside;
    const Height height = HeightOf(y, half, screen.y, sideX < menuSize.x / 2 + Margin);
    const bool isInTheMiddle = std::abs(x - screen.x / 2) < 0.35f * menuSize.x;
    if (height.reachesHex || !isInTheMiddle)
        return {{sideX, height.y}, isRightOfHex ? Pointer::Left : Pointer::Right, height.pointer};
    const float away = half + gap + hex.top - y;
    return y > screen.y / 2 ? MenuPlace{{x, y - away}, Pointer::Up} : MenuPlace{{x, y + away}, Pointer::Down};
}

}  // namespace Korrin::Client

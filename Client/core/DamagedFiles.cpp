/*
 * Builds a black band with one centred line of text along the upper edge of the screen, out of
 * plain objects made in code. Tell creates a canvas of its own, AddBand hangs the band into it and
 * AddText fills the band.
 */
#include "Client/core/DamagedFiles.h"

#include "Client/core/Names.h"
#include "Platform/scene/Object.h"
#include "Platform/scene/canvas/Canvas.h"
#include "Platform/scene/canvas/CanvasScaler.h"
#include "Platform/scene/canvas/Image.h"
#include "Platform/scene/canvas/Label.h"
#include "Platform/scene/canvas/UiRect.h"

namespace Korrin::Client::DamagedFiles {

namespace {

constexpr float Height = 88;

Object& AddBand(Object& canvas) {
    Object& band = *Object::Create("Band", &canvas);
    auto& rect = *band.Add<Platform::UiRect>();
    // Both anchors lie on the upper edge, from left to right, so the width follows the canvas and
    // the size adds only the height of 88.
    rect.SetAnchorMin({0, 1});
    rect.SetAnchorMax({1, 1});
    rect.SetPivot({0.5f, 1});
    rect.SetAnchoredPosition({});
    rect.SetSizeDelta({0, Height});
    auto& ground = *band.Add<Platform::Image>();
    ground.SetTint({0, 0, 0, 1});
    ground.SetTakesTouches(false);
    return band;
}

void AddText(Object& band) {
    Object& text = *Object::Create("Text", &band);
    text.Add<Platform::UiRect>()->Stretch();
    auto& label = *text.Add<Platform::Label>();
    label.SetStyle({.size = Height / 3, .alignment = Platform::TextAlignment::Center});
    label.SetText("The game's files are damaged. Please install the game again.");
    label.SetTakesTouches(false);
}

}  // namespace

void Tell() {
    // Kept between calls, so that a repeated call replaces the band instead of adding another.
    static Ref<Object> told;
    if (told) told->Destroy();  // of several canvases the newest lies above
    told = Object::Create("DamagedFiles");
    told->SurviveSceneLoads();
    told->Add<Platform::Canvas>();
    told->Add<Platform::CanvasScaler>();
    AddText(AddBand(*told));
}

}  // namespace Korrin::Client::DamagedFiles

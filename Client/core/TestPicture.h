// For tests of screens that play without a display: what a player would see, kept as build/pictures/NAME.png for a
// person to judge.
//
//     ShowSprites();             // once, before the screens fill themselves; a TestGame does it
//     ShowPicture(stage, "DefenceScreen");
#pragma once
#include <string>

#include "Client/core/Names.h"
#include "Platform/draw/TestScreen.h"
#include "Platform/scene/TestStage.h"
#include "Platform/scene/canvas/CanvasScaler.h"
#include "Platform/scene/canvas/Label.h"
#include "Utils/scenes/SceneSearch.h"

namespace Korrin::Client {

inline void ShowSprites() {
    Object::Create(Platform::TestScreen::Read(
        R"({ "name": "Sprites", "with": [{ "is": "SpriteManager", "m_tight": "tight" }] })"));
}

// From now on texts are as wide as on the picture, also those that have been measured.
inline void MeasureTexts(Platform::TestStage& stage) {
    stage.renderer.MeasureBy(&Platform::TestScreen::TheScreen());
    for (auto* const label : Brellow::Utils::FindAllInScenes<Platform::Label>()) {
        const std::string text = label->Text();
        label->SetText("");
        label->SetText(text);
    }
}

// The stage has the size of the picture meanwhile. Canvases keep their units.
inline Platform::Picture ShowPicture(Platform::TestStage& stage, const std::string& name) {
    Platform::Screen& screen = Platform::TestScreen::TheScreen();
    const Vector2 size = stage.renderer.ScreenSize();
    for (auto* canvas : stage.stage.Running<Platform::Canvas>())
        if (canvas->IsTop() && !canvas->Owner().Find<Platform::CanvasScaler>())
            canvas->Owner().Add<Platform::CanvasScaler>();
    stage.renderer.SetScreenSize(screen.ScreenSize());
    MeasureTexts(stage);
    stage.StepSeconds(0.5f);  // popups have come by then
    const Platform::Picture picture = Platform::TestScreen::Keep(stage.stage, name);
    stage.renderer.SetScreenSize(size);
    stage.Step();
    return picture;
}

}  // namespace Korrin::Client

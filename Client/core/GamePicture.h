// For tests: what a player of a TestGame would see. The picture is kept in build/pictures/, for a person to judge.
#pragma once
#include <filesystem>
#include <string>

#include "Client/core/TestGame.h"
#include "Client/core/TestPicture.h"

namespace Korrin::Client {

inline Platform::Picture TakePicture(Platform::TestStage& stage, const std::string& name) {
    static Platform::Screen& screen = Platform::TestScreen::TheScreen();
    stage.renderer.SetScreenSize(screen.ScreenSize());
    MeasureTexts(stage);
    Platform::Resources::SetFolder("Assets");
    stage.StepSeconds(0.5f);  // popups have come by then
    const Platform::Picture picture = screen.TakePicture(stage.stage);
    std::filesystem::create_directories("build/pictures");
    picture.SavePng("build/pictures/" + name + ".png");
    return picture;
}

}  // namespace Korrin::Client

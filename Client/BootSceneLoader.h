// Whichever scene a program starts with, the game begins in "Boot".
#pragma once
#include "Platform/scene/Component.h"

namespace Korrin::Client {

class BootSceneLoader : public Platform::Component {
public:
    void OnWake() override;
};

}  // namespace Korrin::Client

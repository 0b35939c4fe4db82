// What the player sees until the game is there.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Platform {
class Image;
}

namespace Korrin::Client {

class LoadingScreen : public BLWScreen {
public:
    static void Describe(Description<LoadingScreen>& is);

    // Opens it, when it has a template.
    static void Open(float progress);
    void SetProgress(float progress);  // from 0 to 1

private:
    Ref<Platform::Image> m_progress;
};

}  // namespace Korrin::Client

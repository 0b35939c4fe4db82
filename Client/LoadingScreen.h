// What the player sees until the game is there, and how far that is.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Platform {
class Image;
}

namespace Korrin::Client {

class LoadingScreen : public BLWScreen {
public:
    static void Describe(Description<LoadingScreen>& is);

    // What is being waited for.
    enum class Step { Start, Login, Connection, Load, Download, Game };
    static void Open();            // when it has a template
    static void Reach(Step step);  // the bar moves there; a new login begins anew

private:
    static inline Step s_step = Step::Start;
    Ref<Platform::Image> m_progress;
};

}  // namespace Korrin::Client

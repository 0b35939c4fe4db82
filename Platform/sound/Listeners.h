// From where the player hears.
#pragma once
#include "Platform/scene/Component.h"

namespace Korrin::Platform {

// The scene's own listener, which templates put on cameras. The sound engine does not use it: whoever sets up its
// listener removes this one.
class AudioListener : public Component {};

class SoundEngineListener : public Component {
public:
    void SetEnvironmentAware(bool) {}  // no place here sounds other than the next
};

}  // namespace Korrin::Platform

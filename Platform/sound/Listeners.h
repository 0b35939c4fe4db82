// From where the player hears.
#pragma once
#include "Platform/scene/Component.h"

namespace Korrin::Platform {

// The scene's own listener, which templates put on cameras. The sound engine does not use it: whoever sets up its
// listener removes this one.
class AudioListener : public Component {};

class SoundEngineListener : public Component {
public:
    bool IsEnvironmentAware() const { return m_environmentAware; }
    void SetEnvironmentAware(bool aware) { m_environmentAware = aware; }

private:
    bool m_environmentAware = true;
};

}  // namespace Korrin::Platform

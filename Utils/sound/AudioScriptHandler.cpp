#include "Utils/sound/AudioScriptHandler.h"

#include "Platform/scene/Registry.h"
#include "Utils/sound/AudioScript.h"

namespace Brellow::Utils {

void AudioScriptHandler::Init() {
    for (const auto* type : Korrin::Platform::Registry::AllOf<AudioScript>())
        static_cast<AudioScript*>(Owner().Add(*type))->Init(*this);
}

}  // namespace Brellow::Utils

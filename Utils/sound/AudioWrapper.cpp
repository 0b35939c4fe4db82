#include "Utils/sound/AudioWrapper.h"

namespace Brellow::Utils::AudioWrapper {

namespace {
Ref<IAudioWrapper> s_instance;
}

Ref<IAudioWrapper> Instance() { return s_instance; }
void SetInstance(Ref<IAudioWrapper> wrapper) { s_instance = wrapper; }

}  // namespace Brellow::Utils::AudioWrapper

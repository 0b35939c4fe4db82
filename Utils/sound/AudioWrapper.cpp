#include "Utils/sound/AudioWrapper.h"

namespace Brellow::Utils::AudioWrapper {

namespace {
Ref<IAudioWrapper> s_instance;
}

Ref<IAudioWrapper> Instance() { return s_instance; }
void PostEvent(std::string_view event) {
    if (s_instance) s_instance->PostEvent(event);
}
void SetInstance(Ref<IAudioWrapper> wrapper) { s_instance = wrapper; }

}  // namespace Brellow::Utils::AudioWrapper

// Where game code finds the sound.
#pragma once
#include "Utils/sound/IAudioWrapper.h"

namespace Brellow::Utils::AudioWrapper {

// None until the audio manager has woken, and when it is gone.
Ref<IAudioWrapper> Instance();
// Where there is no sound, nothing happens.
void PostEvent(std::string_view event);
void SetInstance(Ref<IAudioWrapper> wrapper);  // the audio manager does

}  // namespace Brellow::Utils::AudioWrapper

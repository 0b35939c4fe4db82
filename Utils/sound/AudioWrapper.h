// Where game code finds the sound.
#pragma once
#include "Utils/sound/IAudioWrapper.h"

namespace Brellow::Utils::AudioWrapper {

// None until the audio manager has woken, and when it is gone.
Ref<IAudioWrapper> Instance();
void SetInstance(Ref<IAudioWrapper> wrapper);  // the audio manager does

}  // namespace Brellow::Utils::AudioWrapper

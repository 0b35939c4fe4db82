// How a value animation gets from its start to its end. The numbers are stored in templates.
#pragma once
#include "Base/Enum.h"

namespace Korrin::Platform {

KORRIN_ENUM(Ease, None = 0, Linear = 1, OutQuad = 2, InQuad = 3, InOutQuad = 4, InCubic = 5, OutCubic = 6,
            InOutCubic = 7, InQuart = 8, OutQuart = 9, InOutQuart = 10, InQuint = 11, OutQuint = 12, InOutQuint = 13,
            InSine = 14, OutSine = 15, InOutSine = 16, InExpo = 17, OutExpo = 18, InOutExpo = 19, InCirc = 20,
            OutCirc = 21, InOutCirc = 22, InBounce = 23, OutBounce = 24, InOutBounce = 25, InBack = 26, OutBack = 27,
            InOutBack = 28, InElastic = 29, OutElastic = 30, InOutElastic = 31, Spring = 32, Shake = 33, Punch = 34,
            Once = 35, Clamp = 36, PingPong = 37, Custom = 38)

// `t` goes from 0 to 1, and so does the result for most; Shake and Punch swing about the start and return to it. Custom
// is the animation's own curve, and linear here.
float Eased(Ease ease, float t);

}  // namespace Korrin::Platform

// One playing of a BLWTweenParams on an object, with all its repeats.
#pragma once
#include <functional>

#include "Utils/motion/BLWTweenParams.h"

namespace Brellow::Utils {

class BLWTween;

struct TweenRun {
    BLWTweenParams record{};  // a copy: the run may outlive whoever holds the record
    Ref<Object> object{};
    Ref<Component> player{};    // who ends it when it is disabled
    Ref<BLWTween> component{};  // the same, if it is one; a repeat or an end needs it to be active still
    bool swapFromTo = false;
    float timeMultiplier = 1;  // divides the time
    float additionalDelay = 0;
    std::function<void()> end{};  // after the last run; not when it is cancelled
};

// False when there is nothing to animate: the kind None, or a text kind on an object without a text. Then no end is
// called.
bool StartTween(const TweenRun& run);

}  // namespace Brellow::Utils

#include "Utils/motion/BLWTweenParams.h"

namespace Brellow::Utils {

void BLWTweenParams::Describe(Description<BLWTweenParams>& is) {
    is.Field("Type", &BLWTweenParams::Type);
    is.Field("Time", &BLWTweenParams::Time);
    is.Field("Units", &BLWTweenParams::Units);
    is.Field("RootRectTransform", &BLWTweenParams::RootRectTransform);
    is.Field("SetFrom", &BLWTweenParams::SetFrom);
    is.Field("From", &BLWTweenParams::From);
    is.Field("To", &BLWTweenParams::To);
    is.Field("RandomFromRange", &BLWTweenParams::RandomFromRange);
    is.Field("RandomFromMin", &BLWTweenParams::RandomFromMin);
    is.Field("RandomFromMax", &BLWTweenParams::RandomFromMax);
    is.Field("RandomToRange", &BLWTweenParams::RandomToRange);
    is.Field("RandomToMin", &BLWTweenParams::RandomToMin);
    is.Field("RandomToMax", &BLWTweenParams::RandomToMax);
    is.Field("EaseType", &BLWTweenParams::EaseType);
    is.Field("AnimationCurve", &BLWTweenParams::AnimationCurve);
    is.Field("InitialDelay", &BLWTweenParams::InitialDelay);
    is.Field("LoopType", &BLWTweenParams::LoopType);
    is.Field("LoopCount", &BLWTweenParams::LoopCount);
    is.Field("LoopDelay", &BLWTweenParams::LoopDelay);
    is.Field("IgnoreTimescale", &BLWTweenParams::IgnoreTimescale);
}

}  // namespace Brellow::Utils

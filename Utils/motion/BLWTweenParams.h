// What an animation changes, between which values and in which manner: a record that templates hold. Any number of runs
// may play one at a time; what belongs to a run is kept there.
#pragma once
#include "Base/Enum.h"
#include "Platform/scene/values/Ease.h"
#include "Utils/Engine.h"

namespace Brellow::Utils {

// A place on one axis, an alpha and a factor are the first part of From and To. The others use the part of their axis,
// or all.
KORRIN_ENUM(BLWTweenType, None = 0, ScaleFactor = 1,
            Alpha = 2,                          // of the object's CanvasGroup, else of what it draws
            TextAlpha = 3, TextLabelAlpha = 4,  // of the first text on it or below
            Color = 5,                          // of what it draws
            MoveX = 6, MoveY = 7, MoveZ = 8,    // of a UI object against its anchors, of others in the world
            MoveLocalX = 9, MoveLocalY = 10, MoveLocalZ = 11, ScaleX = 12, ScaleY = 13, ScaleZ = 14, MoveXYZ = 15,
            MoveLocalXYZ = 16, ScaleXYZ = 17,
            // Of the first one on the object or below
            AlphaCanvasGroup = 18, AlphaImage = 19, ColorImage = 20,
            // By so many degrees; the parts of From are the angles at which it begins
            RotateAroundZ = 21)

// How MoveX, MoveY and MoveXYZ read their values: as they are, or as parts of a rectangle from its lower left corner.
KORRIN_ENUM(BLWTweenUnits, Pixels = 0, PercentageFromParent = 1, PercentageFromScreen = 2,
            PercentageFromRectTransform = 3)

// The delayed kinds wait for LoopDelay between two runs, of which LoopPingPong… go there and back.
KORRIN_ENUM(BLWTweenLoopType, Disable = 0, Loop = 1, LoopPingPong = 2, LoopPingPongDelay = 3,
            LoopPingPongDelayDelay = 4, LoopDelay = 5)

struct BLWTweenParams {
    BLWTweenType Type = BLWTweenType::None;
    float Time = 1;  // of one run, in seconds
    BLWTweenUnits Units = BLWTweenUnits::Pixels;
    Ref<UiRect> RootRectTransform;  // of the last of these units
    bool SetFrom = true;            // else it starts from what is there; a fade starts from From in any case
    Vector4 From;
    Vector4 To{1, 1, 1, 1};
    bool RandomFromRange = false;  // draws each part of From between these
    Vector4 RandomFromMin, RandomFromMax{1, 1, 1, 1};
    bool RandomToRange = false;
    Vector4 RandomToMin, RandomToMax{1, 1, 1, 1};
    Korrin::Platform::Ease EaseType = Korrin::Platform::Ease::Linear;
    Korrin::Platform::Curve AnimationCurve;  // for Ease::Custom
    float InitialDelay = 0;
    BLWTweenLoopType LoopType = BLWTweenLoopType::Disable;
    int LoopCount = -1;  // runs in all; -1 = for ever
    float LoopDelay = 0;
    bool IgnoreTimescale = true;

    static void Describe(Description<BLWTweenParams>& is);
};

}  // namespace Brellow::Utils

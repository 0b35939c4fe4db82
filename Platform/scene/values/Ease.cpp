/*
 * Maps the progress of an animation to how much of its way is done. Each family has one shape that
 * starts slowly, and Eased picks it as it is, turned round by Out, or split in two halves by
 * InOut. Spring, Shake and Punch have formulas of their own. Nothing is stored between calls, and
 * Eased doesn't clamp the progress, so keeping it within 0 to 1 is up to the caller.
 */
#include "Platform/scene/values/Ease.h"

#include <cmath>
#include <numbers>

namespace Korrin::Platform {

namespace {

constexpr float Pi = std::numbers::pi_v<float>;
using Shape = float (*)(float);

float Quad(float t) { return t * t; }
float Cubic(float t) { return t * t * t; }
float Quart(float t) { return t * t * t * t; }
float Quint(float t) { return t * t * t * t * t; }
float Sine(float t) { return 1 - std::cos(t * Pi / 2); }
// The power alone would give 2^-10, about 0.001, at the start, so 0 is set by hand.
float Expo(float t) { return t <= 0 ? 0 : std::exp2(10 * (t - 1)); }
// A quarter of a circle. Beyond 1 the root would be of a negative number.
float Circ(float t) { return 1 - std::sqrt(1 - t * t); }
float Back(float t) { return t * t * (2.70158f * t - 1.70158f); }  // goes a tenth below the start
float Elastic(float t) {
    // The formula is about -0.0005 at 0, so the ends are returned exactly.
    if (t <= 0 || t >= 1) return t;
    return -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * Pi / 0.3f);
}
float Bounce(float t) {  // four arcs, seen backwards from the end
    const float u = 1 - t;
    // An upside-down parabola around x = 0 with its top at 1 - height. As 7.5625 is 2.75 squared,
    // the arcs meet at 0: the second is half of 1/2.75 wide to each side, falls by 0.25 there, and
    // its top is 1 - 0.75 = 0.25.
    const auto arc = [](float x, float height) { return 1 - 7.5625f * x * x - height; };
    if (u < 1 / 2.75f) return 1 - 7.5625f * u * u;
    if (u < 2 / 2.75f) return arc(u - 1.5f / 2.75f, 0.75f);
    if (u < 2.5f / 2.75f) return arc(u - 2.25f / 2.75f, 0.9375f);
    return arc(u - 2.625f / 2.75f, 0.984375f);
}

// Each shape above leaves its start slowly. Turned round it reaches its end slowly; both together do both.
float Out(Shape shape, float t) { return 1 - shape(1 - t); }
// The halves meet at 0.5 because each shape ends at 1. With Quad, 0.25 gives 0.25 / 2 = 0.125 and
// 0.75 gives 1 - 0.125 = 0.875.
float InOut(Shape shape, float t) { return t < 0.5f ? shape(2 * t) / 2 : 1 - shape(2 - 2 * t) / 2; }

// Makes `times` full swings, and the squared factor fades them to 0 at the end.
float Swing(float t, float times) { return std::sin(t * times * 2 * Pi) * (1 - t) * (1 - t); }

}  // namespace

float Eased(Ease ease, float t) {
    switch (ease) {
        case Ease::InQuad:
            return Quad(t);
        case Ease::OutQuad:
            return Out(Quad, t);
        case Ease::InOutQuad:
            return InOut(Quad, t);
        case Ease::InCubic:
            return Cubic(t);
        case Ease::OutCubic:
            return Out(Cubic, t);
        case Ease::InOutCubic:
            return InOut(Cubic, t);
        case Ease::InQuart:
            return Quart(t);
        case Ease::OutQuart:
            return Out(Quart, t);
        case Ease::InOutQuart:
            return InOut(Quart, t);
        case Ease::InQuint:
            return Quint(t);
        case Ease::OutQuint:
            return Out(Quint, t);
        case Ease::InOutQuint:
            return InOut(Quint, t);
        case Ease::InSine:
            return Sine(t);
        case Ease::OutSine:
            return Out(Sine, t);
        case Ease::InOutSine:
            return InOut(Sine, t);
        case Ease::InExpo:
            return Expo(t);
        case Ease::OutExpo:
            return Out(Expo, t);
        case Ease::InOutExpo:
            return InOut(Expo, t);
        case Ease::InCirc:
            return Circ(t);
        case Ease::OutCirc:
            return Out(Circ, t);
        case Ease::InOutCirc:
            return InOut(Circ, t);
        case Ease::InBounce:
            return Bounce(t);
        case Ease::OutBounce:
            return Out(Bounce, t);
        case Ease::InOutBounce:
            return InOut(Bounce, t);
        case Ease::InBack:
            return Back(t);
        case Ease::OutBack:
            return Out(Back, t);
        case Ease::InOutBack:
            return InOut(Back, t);
        case Ease::InElastic:
            return Elastic(t);
        case Ease::OutElastic:
            return Out(Elastic, t);
        case Ease::InOutElastic:
            return InOut(Elastic, t);
        case Ease::Spring:
            // A fading cosine around the end value: it first passes 1 at t = 1/9 and overshoots to
            // about 1.6 at 2/9.
            return 1 - std::cos(t * 4.5f * Pi) * (1 - t) * (1 - t);
        case Ease::Shake:
            return Swing(t, 5);
        case Ease::Punch:
            return Swing(t, 2);
        // Also takes None, Once, Clamp, PingPong and numbers outside the enum, so those run
        // linearly.
        default:
            return t;
    }
}

}  // namespace Korrin::Platform

/*
 * Keeps keys sorted by time and blends between the two around the time asked for, holding the end
 * values outside them.
 */
#include "Platform/scene/values/Curve.h"

#include <algorithm>

namespace Korrin::Platform {

// Stable, so keys of equal time keep their given order and make a step.
Curve::Curve(std::vector<Key> keys) : m_keys(std::move(keys)) { std::ranges::stable_sort(m_keys, {}, &Key::time); }

Curve Curve::Linear(float fromTime, float fromValue, float toTime, float toValue) {
    const float slope = toTime == fromTime ? 0 : (toValue - fromValue) / (toTime - fromTime);
    return Curve({{fromTime, fromValue, slope, slope}, {toTime, toValue, slope, slope}});
}

float Curve::Evaluate(float time) const {
    if (m_keys.empty()) return 0;
    if (!(time > m_keys.front().time)) return m_keys.front().value;
    // The first key strictly later than the time, so the span below is above 0 even where keys
    // share a time.
    const auto next = std::ranges::upper_bound(m_keys, time, {}, &Key::time);
    if (next == m_keys.end()) return m_keys.back().value;
    const Key& a = *(next - 1);
    const Key& b = *next;
    // The cubic through both points with the slopes that face each other.
    const float span = b.time - a.time;
    const float t = (time - a.time) / span, u = 1 - t;
    // Slopes are per unit of time, hence the span. Linear(0, 0, 2, 4) at 0.5 has t = 0.25 and
    // gives 0.5625 + 0.4375 = 1.
    return u * u * ((1 + 2 * t) * a.value + t * span * a.slopeOut) +
           t * t * ((1 + 2 * u) * b.value - u * span * b.slopeIn);
}

}  // namespace Korrin::Platform

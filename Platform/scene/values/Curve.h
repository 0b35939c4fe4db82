// A smooth function of one number through given points.
#pragma once
#include <vector>

namespace Korrin::Platform {

class Curve {
public:
    struct Key {
        float time = 0;
        float value = 0;
        float slopeIn = 0;   // towards the key before
        float slopeOut = 0;  // towards the key behind
        bool operator==(const Key&) const = default;
    };

    Curve() = default;
    explicit Curve(std::vector<Key> keys);  // in any order
    static Curve Linear(float fromTime, float fromValue, float toTime, float toValue);

    // Before the first key its value, behind the last key that one's; 0 for an empty curve.
    float Evaluate(float time) const;

    const std::vector<Key>& Keys() const { return m_keys; }
    bool Empty() const { return m_keys.empty(); }
    bool operator==(const Curve&) const = default;

private:
    std::vector<Key> m_keys;  // by rising time
};

}  // namespace Korrin::Platform

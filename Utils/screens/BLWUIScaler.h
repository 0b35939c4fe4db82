// Shrinks its canvas on screens that are less than the reference height high.
#pragma once
#include "Utils/Engine.h"

namespace Brellow::Utils {

class BLWUIScaler : public Component {
public:
    static void Describe(Description<BLWUIScaler>& is);

    float ScaleFactor() const { return m_scaleFactor; }  // a setting: not what OnEnable works out
    void OnEnable() override;

private:
    float m_referenceHeight = 1125;  // in pixels
    float m_scaleFactor = 1;
};

}  // namespace Brellow::Utils

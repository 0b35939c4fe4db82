// Gives its object back the size that a BLWUIScaler above has taken from it.
#pragma once
#include "Utils/Engine.h"

namespace Brellow::Utils {

class BLWUIReverseScaler : public Component {
public:
    static void Describe(Description<BLWUIReverseScaler>& is);

    void OnEnable() override;
    void OnDisable() override { Restore(); }

private:
    void Restore();

    float m_scaleFactor = 1;  // over that
    Vector3 m_originalScale;  // zero: not known yet
};

}  // namespace Brellow::Utils

// Fades its object and all below it as one.
#pragma once
#include "Platform/scene/Component.h"

namespace Korrin::Platform {

class CanvasGroup : public Component {
public:
    static void Describe(Description<CanvasGroup>& is) { is.Field("alpha", &CanvasGroup::m_alpha); }

    float Alpha() const { return m_alpha; }
    void SetAlpha(float alpha);

    void OnCanvas(CanvasWalk& walk) override;

private:
    float m_alpha = 1;
};

}  // namespace Korrin::Platform

// Fades its object and all below it as one, and can make them deaf to touches.
#pragma once
#include "Platform/scene/Component.h"

namespace Korrin::Platform {

class CanvasGroup : public Component {
public:
    static void Describe(Description<CanvasGroup>& is) {
        is.Field("alpha", &CanvasGroup::m_alpha);
        is.Field("takesTouches", &CanvasGroup::m_takesTouches);
    }

    float Alpha() const { return m_alpha; }
    void SetAlpha(float alpha);
    void SetTakesTouches(bool takes);

    void OnCanvas(CanvasWalk& walk) override;

private:
    float m_alpha = 1;
    bool m_takesTouches = true;
};

}  // namespace Korrin::Platform

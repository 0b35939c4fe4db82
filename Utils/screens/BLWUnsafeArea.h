// Stretches its rectangle from inside a safe panel out to the screen's edges: for backgrounds.
#pragma once
#include "Platform/scene/canvas/Canvas.h"
#include "Utils/Engine.h"

namespace Brellow::Utils {

class BLWUnsafeArea : public Component {
public:
    void OnStart() override;
    void OnDestroy() override;

private:
    void UpdateSize();

    Ref<Korrin::Platform::Canvas> m_canvas;
    Ref<UiRect> m_rectTransform;
};

}  // namespace Brellow::Utils

// Masks what it stands for only on screens whose safe area is smaller than the screen.
#pragma once
#include "Platform/scene/canvas/Image.h"
#include "Platform/scene/canvas/Mask.h"
#include "Utils/Engine.h"

namespace Brellow::Utils {

class BLWSafeAreaMasker : public Component {
public:
    static void Describe(Description<BLWSafeAreaMasker>& is);
    void OnFrame() override;

private:
    Ref<Korrin::Platform::Mask> m_mask;
    Ref<Korrin::Platform::Image> m_image;
};

}  // namespace Brellow::Utils

// Marks an image of a button's look as the place of one of its icons.
#pragma once
#include "Platform/scene/canvas/Image.h"
#include "Utils/Engine.h"

namespace Brellow::Utils {

class BLWButtonIcon : public Component {
public:
    static void Describe(Description<BLWButtonIcon>& is) { is.Field("m_iconNumber", &BLWButtonIcon::m_iconNumber); }

    // Only for its own number. Without a sprite the image is not drawn.
    void SetIcon(const std::shared_ptr<const Korrin::Platform::Sprite>& sprite, int iconNumber) {
        auto* const image = Owner().Find<Korrin::Platform::Image>();
        if (iconNumber != m_iconNumber || !image) return;
        image->SetSprite(sprite);
        image->SetEnabled(sprite != nullptr);
    }

private:
    int m_iconNumber = 0;
};

}  // namespace Brellow::Utils

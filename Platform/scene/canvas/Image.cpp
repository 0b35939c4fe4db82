/*
 * Holds what an image shows and raises the picture revision when that changes; a value equal to
 * the present one is dropped, and sprites are compared by pointer, not by content.
 */
#include "Platform/scene/canvas/Image.h"

#include <algorithm>

#include "Platform/scene/templates/Resources.h"

namespace Korrin::Platform {

void Image::Describe(Description<Image>& is) {
    is.Inherits<Graphic>();
    is.Field("sprite", &Image::m_sprite);
    is.Field("fill", &Image::m_fill);
    is.Field("amount", &Image::m_fillAmount);
    is.Field("keepAspect", &Image::m_keepAspect);
}

void Image::SetSprite(std::shared_ptr<const Sprite> sprite) {
    if (m_sprite == sprite) return;
    m_sprite = std::move(sprite);
    Changed();
}

void Image::SetFillAmount(float amount) {
    // Limited before the comparison, so that 1.5 on a full image changes nothing.
    amount = amount > 0 ? std::min(amount, 1.0f) : 0;  // also for what is no number
    if (m_fillAmount == amount) return;
    m_fillAmount = amount;
    Changed();
}

}  // namespace Korrin::Platform

// A sprite or a plain area on a UI rectangle.
#pragma once
#include <memory>

#include "Base/Enum.h"
#include "Platform/scene/canvas/Graphic.h"

namespace Korrin::Platform {

struct Sprite;

KORRIN_ENUM(ImageFill, None, Horizontal, Vertical, Radial)  // from the left, from below, clockwise from the top

class Image : public Graphic {
public:
    static void Describe(Description<Image>& is);

    const std::shared_ptr<const Sprite>& Shown() const { return m_sprite; }  // none: the whole rectangle in its colour
    void SetSprite(std::shared_ptr<const Sprite> sprite);
    float FillAmount() const { return m_fillAmount; }  // 0 to 1: the part that is drawn, when Fill() says how
    void SetFillAmount(float amount);
    ImageFill Fill() const { return m_fill; }
    // Whether the sprite is drawn as large as fits, and not stretched.
    bool KeepsAspect() const { return m_keepAspect; }

private:
    std::shared_ptr<const Sprite> m_sprite;
    ImageFill m_fill = ImageFill::None;
    float m_fillAmount = 1;
    bool m_keepAspect = false;
};

}  // namespace Korrin::Platform

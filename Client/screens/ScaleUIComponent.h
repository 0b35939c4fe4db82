// Scales its object with the rectangle around it, so that it looks the same in proportion on every screen.
#pragma once
#include <optional>

#include "Base/Enum.h"
#include "Client/core/Names.h"

namespace Korrin::Client {

class ScaleUIComponent : public Component {
public:
    KORRIN_MEMBER_ENUM(ScaleUIComponentType, Width = 0, Height = 1)

    static void Describe(Description<ScaleUIComponent>& is);
    void OnLateFrame() override;

private:
    ScaleUIComponentType m_type = ScaleUIComponentType::Width;
    float m_referenceScreenWidth = 1920, m_referenceScreenHeight = 1080;
    float m_scale = 1;
    bool m_adjustPosition = false;
    std::optional<Vector2> m_origPosition;  // as it was at first
};

}  // namespace Korrin::Client

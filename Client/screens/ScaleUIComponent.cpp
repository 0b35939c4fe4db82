/*
 * Measures the parent against a reference size in each late frame and applies the ratio to the
 * scale and, if wanted, to the position.
 */
#include "Client/screens/ScaleUIComponent.h"

#include "Platform/scene/canvas/UiRect.h"

namespace Korrin::Client {

void ScaleUIComponent::Describe(Description<ScaleUIComponent>& is) {
    is.Field("m_type", &ScaleUIComponent::m_type);
    is.Field("m_referenceScreenWidth", &ScaleUIComponent::m_referenceScreenWidth);
    is.Field("m_referenceScreenHeight", &ScaleUIComponent::m_referenceScreenHeight);
    is.Field("m_scale", &ScaleUIComponent::m_scale);
    is.Field("m_adjustPosition", &ScaleUIComponent::m_adjustPosition);
}

void ScaleUIComponent::OnLateFrame() {
    const UiRect* const around = Owner().Parent() ? Owner().Parent()->Rect() : nullptr;
    UiRect* const rect = Owner().Rect();
    if (!around || !rect) return;
    // A parent 960 wide against 1920 gives 0.5. m_scale then changes the size but not the
    // position.
    const float factor = m_type == ScaleUIComponentType::Width ? around->Width() / m_referenceScreenWidth
                                                               : around->Height() / m_referenceScreenHeight;
    Owner().SetLocalScale({factor * m_scale, factor * m_scale, 0});
    if (!m_adjustPosition) return;
    // The first position stays the base. Scaling the current one would add up over the frames: at
    // 0.5, 30 would become 15, then 7.5.
    if (!m_origPosition) m_origPosition = rect->AnchoredPosition();
    rect->SetAnchoredPosition(*m_origPosition * factor);
}

}  // namespace Korrin::Client

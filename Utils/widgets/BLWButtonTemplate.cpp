#include "Utils/widgets/BLWButtonTemplate.h"

#include <algorithm>
#include <utility>

#include "Utils/widgets/BLWLayout.h"

namespace Brellow::Utils {

void BLWButtonTemplate::Collect() {
    if (std::exchange(m_collected, true)) return;
    for (BLWText* label : Owner().FindAllBelow<BLWText>(Among::All)) m_labels.emplace_back(label);
    for (BLWButtonIcon* icon : Owner().FindAllBelow<BLWButtonIcon>(Among::All)) m_icons.emplace_back(icon);
}

void BLWButtonTemplate::SetLabel(const std::string& label, BLWText::BLWTextFieldID fieldID) {
    Collect();
    for (const auto& text : m_labels)
        if (text) text->SetLabel(label, fieldID);
}

void BLWButtonTemplate::SetColor(const Color& color, BLWText::BLWTextFieldID fieldID) {
    Collect();
    for (const auto& text : m_labels)
        if (text) text->SetColor(color, fieldID);
}

void BLWButtonTemplate::SetIcon(const std::shared_ptr<const Korrin::Platform::Sprite>& sprite, int iconNumber) {
    Collect();
    for (const auto& icon : m_icons)
        if (icon) icon->SetIcon(sprite, iconNumber);
}

void BLWButtonTemplate::SetPressed(bool pressed) {
    constexpr float Shrunk = 0.95f;
    const auto* const layout = Owner().Find<BLWLayout>();
    if (pressed == m_scaleAtRest.has_value()) return;
    if (!pressed) {
        Owner().SetLocalScale(*std::exchange(m_scaleAtRest, std::nullopt));
    } else if (!layout || std::ranges::count(layout->LayoutNames(), "pressed") == 0) {
        m_scaleAtRest = Owner().LocalScale();
        Owner().SetLocalScale(*m_scaleAtRest * Shrunk);
    }
}

}  // namespace Brellow::Utils

#include "Utils/widgets/BLWLayout.h"

#include <algorithm>

#include "Base/Text.h"
#include "Platform/scene/canvas/LayoutGroup.h"
#include "Utils/widgets/BLWLayoutPiece.h"

namespace Brellow::Utils {

void BLWLayout::Describe(Description<BLWLayout>& is) { is.Field("m_layoutNames", &BLWLayout::m_layoutNames); }

void BLWLayout::OnWake() {
    if (!IsChosen()) UpdateLayouts(Owner());
}

void BLWLayout::ActivateLayout(std::string_view name) {
    if (name != m_enabledLayoutID) {
        const auto known = std::ranges::find_if(
            m_layoutNames, [name](const std::string& own) { return Korrin::EqualsIgnoreCase(own, name); });
        if (known != m_layoutNames.end()) {
            m_enabledLayout = static_cast<int>(known - m_layoutNames.begin());
            m_enabledLayoutID = name;
            UpdateLayouts(Owner());
        }
    }
    for (auto* group : Owner().FindAllBelow<Korrin::Platform::LayoutGroup>()) {
        group->ArrangeVertically();
        group->ArrangeHorizontally();
    }
}

void BLWLayout::UpdateLayouts(const Object& root) const {
    std::vector<Ref<Object>> children;  // pieces wake here, and may add or remove some
    for (const auto& child : root.Children()) children.emplace_back(child.get());
    for (const auto& child : children) {
        if (!child) continue;
        if (auto* piece = child->Find<BLWLayoutPiece>()) piece->ActivateLayout(m_enabledLayout, m_layoutNames);
        if (child && !child->Find<BLWLayout>()) UpdateLayouts(*child);
    }
}

}  // namespace Brellow::Utils

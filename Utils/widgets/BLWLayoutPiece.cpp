#include "Utils/widgets/BLWLayoutPiece.h"

#include <algorithm>

#include "Platform/scene/templates/TemplateFaults.h"

namespace Brellow::Utils {

void BLWLayoutPiece::BLWLayoutPieceAnchors::Describe(Description<BLWLayoutPieceAnchors>& is) {
    is.Field("anchorMax", &BLWLayoutPieceAnchors::anchorMax);
    is.Field("anchorMin", &BLWLayoutPieceAnchors::anchorMin);
    is.Field("pivot", &BLWLayoutPieceAnchors::pivot);
}

void BLWLayoutPiece::Describe(Description<BLWLayoutPiece>& is) {
    is.Field("m_shownIn", &BLWLayoutPiece::m_shownIn);
    is.Field("m_positions", &BLWLayoutPiece::m_positions);
    is.Field("m_sizes", &BLWLayoutPiece::m_sizes);
    is.Field("m_anchors", &BLWLayoutPiece::m_anchors);
    is.Field("m_enabled", &BLWLayoutPiece::m_enabled);
    is.Field("m_enableSize", &BLWLayoutPiece::m_enableSize);
    is.Field("m_enableAnchors", &BLWLayoutPiece::m_enableAnchors);
}

void BLWLayoutPiece::ActivateLayout(int index, const std::vector<std::string>& names) {
    const auto place = static_cast<std::size_t>(index);
    if (UiRect* rect = Owner().Rect()) Place(*rect, place);
    Owner().SetActive(IsShownIn(place, names));
}

bool BLWLayoutPiece::IsShownIn(std::size_t index, const std::vector<std::string>& names) const {
    if (m_shownIn.empty()) return index >= m_positions.size() || index >= m_enabled.size() || m_enabled[index];
    for (const std::string& name : m_shownIn)
        if (std::ranges::count(names, name) == 0)
            Korrin::Platform::ReportTemplateFault(Owner().Path(), "", "m_shownIn", "names no layout: " + name);
    return index < names.size() && std::ranges::count(m_shownIn, names[index]) > 0;
}

void BLWLayoutPiece::Place(UiRect& rect, std::size_t index) const {
    const auto counts = [index](const auto& values, const std::vector<bool>& enabled) {
        return index < values.size() && index < enabled.size() && enabled[index];
    };
    if (index < m_positions.size()) rect.SetAnchoredPosition(m_positions[index]);
    if (counts(m_anchors, m_enableAnchors)) {
        rect.SetAnchorMax(m_anchors[index].anchorMax);
        rect.SetAnchorMin(m_anchors[index].anchorMin);
        rect.SetPivot(m_anchors[index].pivot);
    }
    if (counts(m_sizes, m_enableSize)) rect.SetSize(m_sizes[index]);
}

}  // namespace Brellow::Utils

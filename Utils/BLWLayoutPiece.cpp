/*
 * Puts an object into one of several prepared layouts, chosen by index. The values lie in parallel
 * lists, described by name, which may differ in length: where an entry is missing, that part of
 * the rect stays as it was. ActivateLayout leaves the geometry to Place and then settles whether
 * the object is active.
 */
#include "Utils/BLWLayoutPiece.h"

namespace Brellow::Utils {

void BLWLayoutPiece::BLWLayoutPieceAnchors::Describe(Description<BLWLayoutPieceAnchors>& is) {
    is.Field("anchorMax", &BLWLayoutPieceAnchors::anchorMax);
    is.Field("anchorMin", &BLWLayoutPieceAnchors::anchorMin);
    is.Field("pivot", &BLWLayoutPieceAnchors::pivot);
}

void BLWLayoutPiece::Describe(Description<BLWLayoutPiece>& is) {
    is.Field("m_positions", &BLWLayoutPiece::m_positions);
    is.Field("m_sizes", &BLWLayoutPiece::m_sizes);
    is.Field("m_anchors", &BLWLayoutPiece::m_anchors);
    is.Field("m_enabled", &BLWLayoutPiece::m_enabled);
    is.Field("m_enableSize", &BLWLayoutPiece::m_enableSize);
    is.Field("m_enableAnchors", &BLWLayoutPiece::m_enableAnchors);
}

void BLWLayoutPiece::ActivateLayout(int index) {
    // A negative index becomes a huge one, beyond the end of each list, so nothing is moved and
    // the object is shown.
    const auto place = static_cast<std::size_t>(index);
    if (UiRect* rect = Owner().Rect()) Place(*rect, place);
    // Hiding takes both a position and a false entry at this index; a list that is too short
    // leaves the object visible.
    const bool isHidden = place < m_positions.size() && place < m_enabled.size() && !m_enabled[place];
    Owner().SetActive(!isHidden);
}

void BLWLayoutPiece::Place(UiRect& rect, std::size_t index) const {
    // Anchors and sizes apply only with a true flag at the same index, whereas a position needs no
    // flag.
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

// How its object looks in each layout of the nearest BLWLayout above it. Mostly only whether it is seen:
//
//     { "is": "BLWLayoutPiece", "m_shownIn": ["Enemy Base", "Outpost Open"] }
//
// The other lists go by the layouts' places; where one is too short, nothing changes. Without m_shownIn the object is
// seen in every layout for which it has no position, and else in those in which it is enabled.
#pragma once
#include <string>
#include <vector>

#include "Utils/Engine.h"

namespace Brellow::Utils {

class BLWLayoutPiece : public Component {
public:
    struct BLWLayoutPieceAnchors {
        Vector2 anchorMax, anchorMin, pivot;
        static void Describe(Description<BLWLayoutPieceAnchors>& is);
    };

    static void Describe(Description<BLWLayoutPiece>& is);

    // `names` are those of all layouts.
    void ActivateLayout(int index, const std::vector<std::string>& names);

private:
    void Place(UiRect& rect, std::size_t index) const;
    bool IsShownIn(std::size_t index, const std::vector<std::string>& names) const;

    std::vector<std::string> m_shownIn;
    std::vector<Vector2> m_positions;
    std::vector<Vector2> m_sizes;
    std::vector<BLWLayoutPieceAnchors> m_anchors;
    std::vector<bool> m_enabled;
    // Whether the size and the anchors above count.
    std::vector<bool> m_enableSize;
    std::vector<bool> m_enableAnchors;
};

}  // namespace Brellow::Utils

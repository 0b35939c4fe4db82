// Where the border of a piece of land runs: a walk from hex to hex along its edge, and the line that follows from it.
//
//     const std::vector<Vector3> line = OutlineOf(WalkBorder(land, land.InOrder().front()), 7);
//
// Plain values, no scene. Directions are numbers from 0 to 5: one more turns to the right.
#pragma once
#include <span>
#include <vector>

#include "Client/core/Names.h"
#include "Engine/Core/values/HexPos.h"

namespace Korrin::Client {

class Land {
public:
    void Clear();
    void Add(std::span<const Rules::HexPos> hexes);
    bool Contains(Rules::HexPos hex) const;
    const std::vector<Rules::HexPos>& InOrder() const { return m_inOrder; }  // as they were added

private:
    std::vector<Rules::HexPos> m_inOrder;
    std::vector<Rules::HexPos> m_sorted;
};

struct BorderStep {
    Rules::HexPos hex;
    int direction;  // in which the walk came to the hex

    bool operator==(const BorderStep&) const = default;
};

// Once around, with the outside on the left, from a hex at the edge. A hex that is all that joins two parts is passed
// once for each. Nothing for a start outside the land.
std::vector<BorderStep> WalkBorder(const Land& land, Rules::HexPos start);

// The corners that face the outside, moved so far inwards. The line is closed: after its last point comes the first.
std::vector<Vector3> OutlineOf(std::span<const BorderStep> walk, float offset);

}  // namespace Korrin::Client

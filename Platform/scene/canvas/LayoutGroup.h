// Arranges the children of its object by itself. Whoever changed a text or showed a row need do nothing: all groups are
// arranged before the drawing, when anything has changed. To have it right at once, arrange a group by hand: first
// vertically, then horizontally.
//
// Sizes are asked from below and given from above: see LayoutItem.h.
#pragma once
#include <vector>

#include "Platform/scene/Component.h"
#include "Platform/scene/values/Vector.h"

namespace Korrin::Platform {

class Stage;

enum class Axis { Horizontal, Vertical };

// What lies between the group's rectangle and its children.
struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;

    float Before(Axis axis) const { return axis == Axis::Horizontal ? left : top; }
    float Along(Axis axis) const { return axis == Axis::Horizontal ? left + right : top + bottom; }
};
void ReadField(const FieldValue& value, Padding& padding);  // one number for all sides, or [left, right, top, bottom]

class LayoutGroup : public Component {
public:
    using Listed = LayoutGroup;

    void ArrangeHorizontally() { Arrange(Axis::Horizontal); }
    void ArrangeVertically() { Arrange(Axis::Vertical); }
    // What its children need, with the padding.
    virtual float ContentSize(Axis axis) const = 0;
    // Whether its object takes that size itself.
    virtual bool FitsContent(Axis axis) const = 0;

protected:
    virtual void Arrange(Axis axis) = 0;

    std::vector<Object*> Arranged() const;                // the active children with a rectangle that take part
    static float SizeOf(const Object& child, Axis axis);  // what a child would like to have
    // Puts a child at this distance from the group's left or upper edge.
    static void Put(const Object& child, Axis axis, float from, float size);
    void FitContent(Axis axis);
};

// Arranges all running groups, those above before those below, when the picture has changed.
class Layout {
public:
    void Arrange(Stage& stage);

private:
    std::uint64_t m_arranged = 0;
};

}  // namespace Korrin::Platform

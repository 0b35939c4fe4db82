// What an object tells the layout group that arranges it. Without one it gets the size that its own group or label
// needs, else it keeps the size it has.
#pragma once
#include "Platform/scene/Component.h"
#include "Platform/scene/values/Vector.h"

namespace Korrin::Platform {

class LayoutItem : public Component {
public:
    static void Describe(Description<LayoutItem>& is) {
        is.Field("size", &LayoutItem::m_size);
        is.Field("share", &LayoutItem::m_share);
        is.Field("ignored", &LayoutItem::m_ignored);
    }

    Vector2 Size() const { return m_size; }       // below 0: as without a LayoutItem
    float Share() const { return m_share; }       // of the room that a list has left; 0 = none
    bool IsIgnored() const { return m_ignored; }  // stays where it is

private:
    Vector2 m_size{-1, -1};
    float m_share = 0;
    bool m_ignored = false;
};

}  // namespace Korrin::Platform

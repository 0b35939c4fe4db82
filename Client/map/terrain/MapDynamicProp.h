// A decoration of the land, such as a tree, that makes room for what is built on the map.
#pragma once
#include "Client/core/Names.h"
#include "Platform/scene/world/SpatialIndex.h"

namespace Korrin::Client {

class MapDynamicProp : public Component {
public:
    static void Describe(Description<MapDynamicProp>& is) { is.Field("m_radius", &MapDynamicProp::m_radius); }

    Platform::GroundArea Area() const;  // the square that it covers

private:
    float m_radius = 1;  // half of the square's side
};

}  // namespace Korrin::Client

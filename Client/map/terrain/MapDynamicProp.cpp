#include "Client/map/terrain/MapDynamicProp.h"

#include "Platform/scene/Object.h"

namespace Korrin::Client {

Platform::GroundArea MapDynamicProp::Area() const {
    const Vector3 place = Owner().Position();
    return {place.x - m_radius, place.z - m_radius, place.x + m_radius, place.z + m_radius};
}

}  // namespace Korrin::Client

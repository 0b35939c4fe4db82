// The marker that stands for a point of the map when the thing itself would be too small.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Platform {
class MeshRenderer;
}

namespace Korrin::Client {

class POIMini3D : public Component {
public:
    static void Describe(Description<POIMini3D>& is);

    void UpdatePOI(const Rules::POI& poi);

private:
    Ref<Platform::MeshRenderer> m_meshRenderer;
    float m_unitLength = 0.54f;  // in the world, of a unit of the sprite's size
};

}  // namespace Korrin::Client

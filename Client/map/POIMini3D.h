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
    float m_size = 52;
    float m_homeSize = 86;  // of the own base: it is what one finds first
};

}  // namespace Korrin::Client

// A building that the next level of another one unlocks.
#pragma once
#include "Client/core/Names.h"
#include "Platform/scene/canvas/Image.h"

namespace Korrin::Engine::Core {
struct ConfigStructure;
}

namespace Korrin::Client {

class UnlockedBuilding : public Component {
public:
    static void Describe(Description<UnlockedBuilding>& is) { is.Field("m_image", &UnlockedBuilding::m_image); }

    void Init(const Rules::ConfigStructure& cs);

private:
    Ref<Platform::Image> m_image;
};

}  // namespace Korrin::Client

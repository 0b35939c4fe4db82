// A building that the next level of another one unlocks, or a unit.
#pragma once
#include "Client/core/Names.h"
#include "Platform/scene/canvas/Image.h"

namespace Korrin::Engine::Core {
struct ConfigArmyUnit;
struct ConfigStructure;
}

namespace Korrin::Client {

class UnlockedBuilding : public Component {
public:
    static void Describe(Description<UnlockedBuilding>& is);

    void Init(const Rules::ConfigStructure& cs);
    void Init(const Rules::ConfigArmyUnit& unit);

private:
    Ref<Platform::Image> m_image;
    Ref<BLWText> m_tier;  // of a unit, on a badge
};

}  // namespace Korrin::Client

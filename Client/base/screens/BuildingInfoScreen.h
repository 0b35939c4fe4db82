// What a building is for, and its figures at its level; or what unlocks it.
#pragma once
#include <vector>

#include "Client/core/Names.h"

namespace Korrin::Platform {
class Image;
}

namespace Korrin::Client {

class BaseStructure;
class StructureBarracks;

class BuildingInfoScreen : public BLWScreen {
public:
    static void Open(const BaseStructure& baseStructure);
    static void Describe(Description<BuildingInfoScreen>& is);

private:
    void Fill(const BaseStructure& baseStructure);
    void ShowFigures(const BaseStructure& baseStructure);
    void ShowUnits(const StructureBarracks& barracks);
    void ShowUnbuilt(const Rules::Structure& structure);

    Ref<BLWText> m_title, m_level, m_description;
    std::vector<Ref<Platform::Image>> m_resourceIcon;
    Ref<Platform::Image> m_building;
    Ref<BLWLayout> m_layout;
    Ref<BLWText> m_capacity, m_queueSize, m_productionSpeed, m_woundedCapacity, m_buildingRequirement;
    Ref<BLWCollection> m_units;
};

}  // namespace Korrin::Client

// What a building is for.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Client {

class BaseStructure;

class BuildingInfoScreen : public BLWScreen {
public:
    static void Describe(Description<BuildingInfoScreen>& is);

    void Init(const BaseStructure& baseStructure);

private:
    Ref<BLWText> m_title, m_level, m_description;
};

}  // namespace Korrin::Client

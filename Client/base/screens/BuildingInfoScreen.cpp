#include "Client/base/screens/BuildingInfoScreen.h"

#include "Client/base/BaseStructure.h"
#include "Client/core/LS.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

void BuildingInfoScreen::Describe(Description<BuildingInfoScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_title", &BuildingInfoScreen::m_title);
    is.Field("m_level", &BuildingInfoScreen::m_level);
    is.Field("m_description", &BuildingInfoScreen::m_description);
}

void BuildingInfoScreen::Init(const BaseStructure& baseStructure) {
    const Rules::ConfigStructure& config = baseStructure.ConfigStructure();
    m_title->SetLabel(LS::Get(config.Name));
    m_level->SetLabel(config.Level() ? LS::Format("ui.building_info.level", config.Level())
                                     : LS::Get("ui.building_info.unlocked"));
    m_description->SetLabel(LS::Get(config.Description));
}

}  // namespace Korrin::Client

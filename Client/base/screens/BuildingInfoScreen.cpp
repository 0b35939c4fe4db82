#include "Client/base/screens/BuildingInfoScreen.h"

#include "Client/base/buildings/StructureBarracks.h"
#include "Client/base/screens/Requirements.h"
#include "Client/core/AssetCache.h"
#include "Client/core/Core.h"
#include "Client/core/LS.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/economy/StructureOps.h"
#include "Engine/Core/economy/UnitOps.h"
#include "Engine/Core/economy/UpgradeOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Structure.h"
#include "Platform/scene/canvas/Image.h"
#include "Utils/widgets/BLWButton.h"
#include "Utils/widgets/BLWCollection.h"
#include "Utils/widgets/BLWLayout.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

namespace StructureOps = Rules::StructureOps;

void BuildingInfoScreen::Describe(Description<BuildingInfoScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_title", &BuildingInfoScreen::m_title);
    is.Field("m_level", &BuildingInfoScreen::m_level);
    is.Field("m_description", &BuildingInfoScreen::m_description);
    is.Field("m_resourceIcon", &BuildingInfoScreen::m_resourceIcon);
    is.Field("m_building", &BuildingInfoScreen::m_building);
    is.Field("m_layout", &BuildingInfoScreen::m_layout);
    is.Field("m_capacity", &BuildingInfoScreen::m_capacity);
    is.Field("m_queueSize", &BuildingInfoScreen::m_queueSize);
    is.Field("m_productionSpeed", &BuildingInfoScreen::m_productionSpeed);
    is.Field("m_woundedCapacity", &BuildingInfoScreen::m_woundedCapacity);
    is.Field("m_buildingRequirement", &BuildingInfoScreen::m_buildingRequirement);
    is.Field("m_units", &BuildingInfoScreen::m_units);
}

void BuildingInfoScreen::Open(const BaseStructure& baseStructure) {
    if (auto* const screen = BLWScreenManager::Show<BuildingInfoScreen>(ScreenID::BuildingInfoScreen))
        screen->Fill(baseStructure);
}

void BuildingInfoScreen::Fill(const BaseStructure& baseStructure) {
    const Rules::ConfigStructure& config = baseStructure.ConfigStructure();
    m_title->SetLabel(LS::Get(config.Name));
    m_description->SetLabel(LS::Get(config.Description));
    AssetCache::SetLargeStructureIcon(*m_building, config.StructureIcon);
    if (config.Level() != 0)
        ShowFigures(baseStructure);
    else
        ShowUnbuilt(baseStructure.Structure());
}

void BuildingInfoScreen::ShowFigures(const BaseStructure& baseStructure) {
    const Rules::Structure& structure = baseStructure.Structure();
    const Rules::ConfigStructure& config = baseStructure.ConfigStructure();
    m_level->SetLabel(LS::Format("ui.building_info.level", config.Level()));
    if (baseStructure.ProducesResources()) {
        for (const auto& icon : m_resourceIcon) icon->SetSprite(AssetCache::GetSmallResourceIcon(config.ProducedType));
        m_capacity->SetLabel(NumberToText(StructureOps::GetProductionLimit(Core::Config(), Core::Player(), structure)));
        m_productionSpeed->SetLabel(LS::Format(
            "ui.building_info.speed", StructureOps::ProductionSpeed(Core::Config(), Core::Player(), structure)));
        m_layout->ActivateLayout("Resource");
    } else if (!baseStructure.ProducesUnits()) {
        m_layout->ActivateLayout("Research");
    } else if (baseStructure.IsHospital()) {
        m_woundedCapacity->SetLabel(
            NumberToText(StructureOps::GetHospitalLimit(Core::Config(), Core::Player(), structure)));
        m_layout->ActivateLayout("Hospital");
    } else {
        m_queueSize->SetLabel(NumberToText(StructureOps::GetUnitBuildLimit(Core::Config(), Core::Player(), structure)));
        m_layout->ActivateLayout("Unit production");
    }
    if (const auto* const barracks = dynamic_cast<const StructureBarracks*>(&baseStructure)) ShowUnits(*barracks);
}

// At which of its levels each of them is unlocked.
void BuildingInfoScreen::ShowUnits(const StructureBarracks& barracks) {
    const auto units = barracks.Units();
    const auto tiles = m_units->Create<BLWButton>(static_cast<int>(units.size()));
    for (std::size_t i = 0; i < tiles.size(); ++i) {
        const Rules::ConfigArmyUnit& unit = *units[i];
        const bool isUnlocked = Rules::UnitOps::IsUnitUnlocked(unit, Core::Player().ArmyUnitSkills());
        tiles[i]->SetIcon(AssetCache::GetArmyUnitIcon(unit.Icon));
        tiles[i]->SetLabel(NumberToText(i + 1));
        tiles[i]->SetLabel(LS::Format("ui.level", Rules::ConfigUtils::GetLevel(unit.Prereqs)),
                           BLWText::BLWTextFieldID::Amount);
        tiles[i]->Owner().Get<BLWLayout>().ActivateLayout(isUnlocked ? "amount" : "locked");
    }
}

void BuildingInfoScreen::ShowUnbuilt(const Rules::Structure& structure) {
    if (Rules::UpgradeOps::CanTheoreticallyUpgrade(structure, Core::Player())) {
        m_level->SetLabel(LS::Get("ui.building_info.unlocked"));
        m_layout->ActivateLayout("Research");
        return;
    }
    m_level->SetLabel(LS::Get("ui.building_info.locked"));
    m_layout->ActivateLayout("Locked");
    m_buildingRequirement->SetLabel("");
    const std::vector<std::string> prereqs = Rules::UpgradeOps::GetPrereqs(structure);
    if (prereqs.size() == 1) m_buildingRequirement->SetLabel(TellPrereq(prereqs[0]));
}

}  // namespace Korrin::Client

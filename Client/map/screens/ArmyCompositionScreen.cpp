#include "Client/map/screens/ArmyCompositionScreen.h"

#include "Platform/scene/canvas/Image.h"
#include "Utils/widgets/BLWCollection.h"

namespace Korrin::Client {

void ArmyCompositionScreen::Describe(Description<ArmyCompositionScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_heroNameLabel", &ArmyCompositionScreen::m_heroNameLabel);
    is.Field("m_heroPowerLabel", &ArmyCompositionScreen::m_heroPowerLabel);
    is.Field("m_totalPowerLabel", &ArmyCompositionScreen::m_totalPowerLabel);
    is.Field("m_unitsLabel", &ArmyCompositionScreen::m_unitsLabel);
    is.Field("m_loadLabel", &ArmyCompositionScreen::m_loadLabel);
    is.Field("m_heroImage", &ArmyCompositionScreen::m_heroImage);
    is.Field("m_heroIcon", &ArmyCompositionScreen::m_heroIcon);
    is.Field("m_heroStars", &ArmyCompositionScreen::m_heroStars);
    is.Field("m_skillIconContainers", &ArmyCompositionScreen::m_skillIconContainers);
    is.Field("m_skillIcons", &ArmyCompositionScreen::m_skillIcons);
    is.Field("m_sliderCollection", &ArmyCompositionScreen::m_sliderCollection);
    is.Field("m_heroesPopupCollection", &ArmyCompositionScreen::m_heroesPopupCollection);
    is.Field("m_marchButton", &ArmyCompositionScreen::m_marchButton);
    is.Field("m_heroesPopup", &ArmyCompositionScreen::m_heroesPopup);
    is.Field("m_hero", &ArmyCompositionScreen::m_hero);
    is.Field("m_presets", &ArmyCompositionScreen::m_presets);
    is.Field("m_armyControls", &ArmyCompositionScreen::m_armyControls);
    is.Operation("OnMarchButtonClicked", &ArmyCompositionScreen::OnMarchButtonClicked);
    is.Operation("OnMaximizeButtonClicked", &ArmyCompositionScreen::OnMaximizeButtonClicked);
    is.Operation("OnClearButtonClicked", &ArmyCompositionScreen::OnClearButtonClicked);
    is.Operation("OnCloseButtonClicked", &ArmyCompositionScreen::OnCloseButtonClicked);
    is.Operation("OnButtonChangeLeftHeroClicked", &ArmyCompositionScreen::OnButtonChangeLeftHeroClicked);
    is.Operation("OnButtonChangeRightHeroClicked", &ArmyCompositionScreen::OnButtonChangeRightHeroClicked);
    is.Operation("OnSavePresetClicked", &ArmyCompositionScreen::OnSavePresetClicked);
    is.Operation("OnCancelHeroSelectionButtonClicked", &ArmyCompositionScreen::OnCancelHeroSelectionButtonClicked);
}

bool ArmyCompositionScreen::TestSendArmy(Rules::HexPos, const Rules::UnitList&, const Rules::HeroList&) {
    return false;
}
void ArmyCompositionScreen::Init(Rules::HexPos hexPos, const Rules::UnitList&, const Rules::HeroList&, bool) {
    m_hexPos = hexPos;
}
void ArmyCompositionScreen::PresetButtonClicked(int) {}

int ArmyCompositionScreen::AdjustUnitAmount(const Rules::ArmyUnits&, int newAmount) { return newAmount; }
void ArmyCompositionScreen::UpdateArmyTotals() {}
void ArmyCompositionScreen::SelectHero(int) {}

void ArmyCompositionScreen::OnMarchButtonClicked() {}
void ArmyCompositionScreen::OnMaximizeButtonClicked() {}
void ArmyCompositionScreen::OnClearButtonClicked() {}
void ArmyCompositionScreen::OnCloseButtonClicked() { HideMe(); }
void ArmyCompositionScreen::OnButtonChangeLeftHeroClicked() {}
void ArmyCompositionScreen::OnCancelHeroSelectionButtonClicked() {}

}  // namespace Korrin::Client

// Puts an army together and sends it: a slider for each kind of unit at home, the hero who leads, and what comes of it:
// size, load, power and travel time. The sliders never promise more than the rules allow.
#pragma once
#include <memory>
#include <vector>

#include "Base/Event.h"
#include "Client/core/Names.h"
#include "Client/screens/ArmyCompositionSlider.h"
#include "Client/screens/HeroSelectionButton.h"
#include "Engine/Core/army/UnitList.h"
#include "Engine/Core/values/HexPos.h"

namespace Korrin::Platform {
class Image;
}

namespace Korrin::Client {

class ArmyCompositionScreen : public BLWScreen,
                              public ArmyCompositionSlider::IArmyCompositionSlider,
                              public HeroSelectionButton::IHeroSelectionButtonCallback {
public:
    static constexpr int NumPresets = 6;
    // Begins with these units, and with the first of the heroes. Whether they reinforce changes nothing here.
    static void Open(Rules::HexPos hexPos, const Rules::UnitList& initialUnits, const Rules::HeroList& initialHeroes,
                     bool reinforce);
    static void Describe(Description<ArmyCompositionScreen>& is);

    // Whether such an army may go there. Tells the player when it may not.
    static bool TestSendArmy(Rules::HexPos hexPos, const Rules::UnitList& units, const Rules::HeroList& heroes);
    void PresetButtonClicked(int index);

    int AdjustUnitAmount(const Rules::ArmyUnits& unitToAdjust, int newAmount) override;
    void UpdateArmyTotals() override;
    void SelectHero(int index) override;

    // ---- buttons ----
    void OnMarchButtonClicked();
    void OnMaximizeButtonClicked();
    void OnClearButtonClicked();
    void OnCloseButtonClicked() { HideMe(); }
    void OnButtonChangeLeftHeroClicked();
    void OnButtonChangeRightHeroClicked() {}
    void OnSavePresetClicked() {}
    void OnCancelHeroSelectionButtonClicked();

    void OnEnable() override;
    void OnDisable() override { m_changes.End(); }

private:
    void FollowThoseAtHome();  // some may fall while the player still thinks
    void Init(Rules::HexPos hexPos, const Rules::UnitList& initialUnits, const Rules::HeroList& initialHeroes);
    void SetData(const Rules::UnitList& units, const Rules::HeroList& heroes);
    void ChooseHero(const Rules::HeroList& wanted);  // the first of them, if that one is at home
    void UpdateHeroInfo();
    void ShowHero(const Rules::Hero& hero);
    void UpdatePresets();
    void ShowHeroList(bool isShown);  // in place of the sliders

    Ref<BLWText> m_heroNameLabel, m_heroPowerLabel, m_totalPowerLabel, m_unitsLabel, m_loadLabel;
    Ref<Platform::Image> m_heroImage, m_heroIcon;
    std::vector<Ref<Object>> m_heroStars;
    std::vector<Ref<Object>> m_skillIconContainers;
    std::vector<Ref<Platform::Image>> m_skillIcons;
    Ref<BLWCollection> m_sliderCollection, m_heroesPopupCollection;
    Ref<BLWButton> m_marchButton;
    Ref<Object> m_heroesPopup, m_hero;
    Ref<BLWCollection> m_presets;
    Ref<Object> m_armyControls;

    Rules::HexPos m_hexPos = Rules::HexPos::Bad;
    Rules::UnitList m_units;                                          // as the sliders stand
    Rules::HeroList m_heroes;                                         // who marches: the current one, or nobody
    std::shared_ptr<const Rules::Hero> m_currentHero;                 // none when no hero is at home
    std::vector<std::shared_ptr<const Rules::Hero>> m_heroSelection;  // as the list shows them
    int m_selectedPreset = -1;
    Subscription m_changes;
};

}  // namespace Korrin::Client

// Trains units in a barracks: which ones, how many, and what they need. While some are trained it shows those.
#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "Base/Event.h"
#include "Client/core/Names.h"
#include "Engine/Core/army/UnitList.h"

namespace Brellow::Utils {
class BLWKeyboardEditable;
}
namespace Korrin::Engine::Core {
struct ConfigArmyUnit;
}
namespace Korrin::Platform {
class Image;
}

namespace Korrin::Client {

class RequirementsUI;
class StructureBarracks;

class UnitProductionScreen : public BLWScreen {
public:
    static void Open(StructureBarracks& structure);
    static void Describe(Description<UnitProductionScreen>& is);

    // ---- its buttons ----
    void OnUnitClicked(int index);
    void OnSliderAmountChanged();
    void InfoClicked();
    void CloseInfoClicked();
    void OnProduceButtonClicked();
    void TellWhyNot();  // the button is greyed
    void OnGetNowButtonClicked();
    void SpeedupClicked();
    void FinishClicked();
    void OnCloseButtonClicked() { HideMe(); }

    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

private:
    using Unit = std::shared_ptr<const Rules::ConfigArmyUnit>;

    // With `initSliders` the choice begins anew: the last unlocked unit, and as many as may be trained at once.
    void Init(StructureBarracks& structure, bool initSliders);

    // ---- the units ----
    Unit DefaultUnit() const;  // none when there are no units at all
    static bool IsUnlocked(const Rules::ConfigArmyUnit& unit);
    void Select(const Unit& unit);
    void UpdateSelected();
    void UpdateUnitButtons();
    void CreateUnitButtons(int count);

    // ---- the order ----
    int Value() const;
    Rules::UnitList OrderedUnits() const;
    void SetRange(bool toMost);
    int GetNowPrice() const;
    Rules::Status Test(std::optional<int> getNowMaxHC) const;
    bool MayOrder() const;  // there is something to order, and the last order has been answered

    // ---- what is below ----
    const Rules::PlayerArmy* Batch() const;
    void ShowControls();
    void SetDefaultLayout();
    void ShowBatch(const Rules::PlayerArmy& batch);

    Ref<RequirementsUI> m_requirementsUi;
    Ref<BLWSlider> m_slider;
    Ref<BLWText> m_amountText;
    Ref<BLWCollection> m_unitButtons;
    Ref<BLWText> m_unitName, m_unitTierAndClass;
    Ref<Platform::Image> m_unitImage;
    Ref<BLWButton> m_getNowButton, m_produceButton;
    Ref<BLWLayout> m_controlsLayout;
    Ref<Brellow::Utils::BLWKeyboardEditable> m_keyboard;
    Ref<BLWText> m_needs;  // what unlocks it
    Ref<BLWButton> m_infoButton;
    Ref<BLWText> m_description, m_power, m_damage, m_health, m_speed, m_cargo;
    Ref<BLWButton> m_skipMinuteButton, m_finishNowButton, m_producedUnitButton;
    Ref<Platform::Image> m_producedProgress;
    Ref<BLWText> m_producedTimer, m_producedAmount, m_notPossibleDescription;

    Ref<StructureBarracks> m_structure;
    std::vector<Unit> m_units;  // as the buttons show them
    Unit m_selected;            // one of them
    bool m_showsInfo = false;
    Subscription m_changes;
};

}  // namespace Korrin::Client

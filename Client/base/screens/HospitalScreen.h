// Heals the wounded, or dismisses units: a slider for each kind says how many. While some are healed it shows those.
#pragma once
#include <optional>

#include "Base/Event.h"
#include "Client/core/Names.h"
#include "Client/screens/ArmyCompositionSlider.h"
#include "Engine/Core/army/UnitList.h"

namespace Korrin::Platform {
class Image;
class ScrollArea;
}  // namespace Korrin::Platform

namespace Korrin::Client {

class RequirementsUI;
class StructureHospital;

class HospitalScreen : public BLWScreen, public ArmyCompositionSlider::IArmyCompositionSlider {
public:
    static void OpenToHeal(StructureHospital& structure);
    static void OpenToDismiss();
    static void Describe(Description<HospitalScreen>& is);

    // ---- its buttons ----
    void HealClicked();
    void TellWhyNot();  // the button is greyed: that for healing, or for dismissing
    void GetNowClicked();
    void SpeedupClicked();
    void FinishNowClicked();
    void DismissClicked();

    int AdjustUnitAmount(const Rules::ArmyUnits& unitToAdjust, int newAmount) override;
    void UpdateArmyTotals() override { Fill(); }

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

private:
    void InitHospital(StructureHospital& structure);
    void InitDismiss();

    // ---- the units ----
    void Begin(std::string_view title, std::string_view description);
    void Follow();
    Rules::UnitList UnitsThere() const;
    void Offer(Rules::UnitList units);
    void ShowHealed(const Rules::PlayerArmy& batch);
    Rules::UnitList Chosen() const;

    // ---- what comes of the choice ----
    void Fill();
    void FillDismiss();
    void FillHospital();
    void ShowCapacity(std::string_view text, int count, int limit);
    int GetNowPrice() const;
    static Rules::Status TestHeal(const Rules::UnitList& units, std::optional<int> getNowMaxHC);
    bool MayHeal() const;  // somebody is chosen, and the last order has been answered
    void DismissConfirmed();

    Ref<BLWLayout> m_layout;
    Ref<RequirementsUI> m_requirementsUi;
    Ref<BLWText> m_capacity;
    Ref<Platform::Image> m_capacityFill;
    Ref<BLWText> m_title, m_description;
    Ref<BLWCollection> m_units;
    Ref<BLWButton> m_getNowButton, m_healButton, m_dismissButton;
    Ref<Platform::ScrollArea> m_scrollRect;
    Ref<BLWCollection> m_healedUnits;
    Ref<Platform::Image> m_progress;
    Ref<BLWText> m_timer, m_healedAmount;
    Ref<BLWButton> m_skipMinuteButton, m_finishNowButton;
    Ref<BLWText> m_refundA, m_refundB, m_refundC, m_refundD;

    bool m_isDismissing = false;
    Ref<StructureHospital> m_structure;  // while it heals
    Rules::UnitList m_offeredUnits;      // as many as can be chosen
    Rules::UnitList m_selectedUnits;     // of each of them as many as its slider says
    Subscription m_changes;
};

}  // namespace Korrin::Client

#include "Client/base/screens/StructureUI.h"

#include <algorithm>

#include "Client/base/Base3D.h"
#include "Client/base/BaseStructure.h"
#include "Client/base/screens/BaseScreen.h"
#include "Client/base/screens/OverBuilding.h"
#include "Client/core/AssetCache.h"
#include "Client/core/Core.h"
#include "Client/core/LS.h"
#include "Client/core/state/GameStateNotification.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Engine/Core/economy/UpgradeOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Structure.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/motion/BLWTween.h"
#include "Utils/sound/AudioWrapper.h"
#include "Utils/widgets/BLWButton.h"
#include "Utils/widgets/BLWLayout.h"

namespace Korrin::Client {

using namespace Rules::UpgradeOps;
using BLWTextFieldID = BLWText::BLWTextFieldID;

void StructureUI::Describe(Description<StructureUI>& is) {
    is.Field("m_layout", &StructureUI::m_layout);
    is.Field("m_fillLayout", &StructureUI::m_fillLayout);
    is.Field("m_time", &StructureUI::m_time);
    is.Field("m_timeOnly", &StructureUI::m_timeOnly);
    is.Field("m_amount", &StructureUI::m_amount);
    is.Field("m_upgradeAvailable", &StructureUI::m_upgradeAvailable);
    is.Field("m_canBeBuilt", &StructureUI::m_canBeBuilt);
    is.Field("m_levelDisplay", &StructureUI::m_levelDisplay);
    is.Field("m_idleIndicator", &StructureUI::m_idleIndicator);
    is.Field("m_level", &StructureUI::m_level);
    is.Field("m_timer", &StructureUI::m_timer);
    is.Field("m_progress", &StructureUI::m_progress);
    is.Field("m_resourceIcons", &StructureUI::m_resourceIcons);
    is.Field("m_unitButton", &StructureUI::m_unitButton);
    is.Field("m_collectUnitButton", &StructureUI::m_collectUnitButton);
    is.Field("m_collectHealedUnitsButton", &StructureUI::m_collectHealedUnitsButton);
    is.Field("m_size", &StructureUI::m_size);
    is.Operation("OnCollectClicked", &StructureUI::OnCollectClicked);
    is.Operation("OnCollectUnitsClicked", &StructureUI::OnCollectUnitsClicked);
}

void StructureUI::OnEnable() {
    using enum NotificationType;
    m_changes = GameStateNotification::When(Player | PlayerInventory | PlayerStructures, [this] {
        m_previousTime = 0;
        Refresh();
    });
    Brellow::Utils::BLWTween::StartTweensInChildren(m_timer.Get());
    m_previousTime = 0;
    Refresh();  // it is in its place at once: icons may begin to fly there
}
void StructureUI::OnDisable() {
    m_changes.End();
    Brellow::Utils::BLWTween::StopTweensInChildren(m_timer.Get());
}

void StructureUI::Init(BaseStructure& bs) {
    m_bs = &bs;
    m_previousTime = 0;
    const int level = bs.Structure().Level();
    m_level->SetLabel(level > 0 ? NumberToText(level) : "");
    if (bs.ProducesResources())
        for (const auto& icon : m_resourceIcons)
            icon->SetSprite(AssetCache::GetSmallResourceIcon(bs.ConfigStructure().ProducedType));
    SetIdleState();
    Refresh();
}

// ---- what it shows ----

void StructureUI::Refresh() {
    if (!Core::Ready() || !Base3D::Instance() || !m_bs) return;
    Place();
    if (Core::Now() == m_previousTime) return;
    m_previousTime = Core::Now();
    if (m_bs->IsUpgrading())
        ShowUpgrade();
    else if (m_bs->Structure().Level() > 0 && m_bs->IsWorking())
        ShowWork();
    else
        SetIdleState();
    ShowBadges();
}

void StructureUI::Place() {
    ScaleWithZoom(Owner(), m_size);
    PlaceAt(Owner(), m_bs->Owner().Position(), Height());
    const Object* const indicator = m_bs->LevelIndicator();
    if (!indicator) return;
    for (const auto& badge : {m_levelDisplay, m_canBeBuilt})
        if (badge->IsActive()) PlaceAt(*badge, indicator->Position());
}

float StructureUI::Height() const {
    float top = 0;
    for (const auto& part : Owner().Children())
        if (part->IsActive()) top = std::max(top, part->Rect()->ScreenBounds().Max().y - Owner().Position().y);
    return top;
}

void StructureUI::SetIdleState() {
    m_fillLayout->ActivateLayout("amount");
    m_layout->ActivateLayout(m_bs->Structure().Level() == 0          ? "not built"
                             : m_bs->IsIdle() && !m_bs->IsHospital() ? "idle"
                                                                     : "not working");
}

void StructureUI::SetTime(const std::string& time) {
    m_time->SetLabel(time);
    m_timeOnly->SetLabel(time);
}

void StructureUI::ShowUpgrade() {
    const Rules::Structure& structure = m_bs->Structure();
    m_fillLayout->ActivateLayout("time only");
    m_layout->ActivateLayout(m_bs->IsUpgradeFinished() ? "collect upgrade" : "upgrade progress");
    m_progress->SetFillAmount(UpgradeProgressRatio(structure, Core::Now()));
    SetTime(
        Brellow::Utils::BLWFormattingUtils::DurationToString(ClampToInt32(UpgradeTimeLeft(structure, Core::Now()))));
}

void StructureUI::ShowWork() {
    const bool canCollect = m_bs->CanCollectWork();
    const auto layout = [&] {
        if (m_bs->ProducesResources()) {
            if (!canCollect) return "not working";
            return m_bs->IsWorkFinished() ? "resource full" : "collect resource";
        }
        if (m_bs->IsHospital()) return canCollect ? "collect hospital" : "hospital progress";
        return canCollect ? "collect unit" : "work progress";
    };
    m_fillLayout->ActivateLayout("amount");
    m_layout->ActivateLayout(layout());
    m_progress->SetFillAmount(m_bs->GetProgress());
    SetTime(m_bs->GetWorkTimer());
    ShowUnits();
}

// Those that it works on, if any.
void StructureUI::ShowUnits() {
    const auto* const army = Core::Player().GetArmyOperatedByStructure(m_bs->Structure().Id());
    if (!army) {
        m_amount->SetLabel("", BLWTextFieldID::Amount);
        m_collectUnitButton->SetLabel("");
        return;
    }
    const int count = Rules::ArmyExt::CountUnits(army->Units());
    int tier = 0;
    for (const Rules::ArmyUnits& units : army->Units()) tier = std::max(tier, units.Config()->Tier);
    m_unitButton->SetLabel(NumberToText(tier));
    for (const auto& button : {m_collectUnitButton, m_collectHealedUnitsButton}) {
        button->SetLabel(NumberToText(tier));
        button->SetLabel(NumberToText(count), BLWTextFieldID::Amount);
    }
    if (m_bs->IsHospital())
        m_amount->SetLabel(LS::Format("ui.structures.unit_amount_healed", count), BLWTextFieldID::Amount);
    if (count == 0) return;

    const Rules::ConfigArmyUnit& first = *army->Units().begin()->Config();
    if (!m_bs->IsHospital())
        m_amount->SetLabel(LS::Format("ui.structures.unit_amount_built", count, LS::Get(first.Name)),
                           BLWTextFieldID::Amount);
    for (const auto& button : {m_unitButton, m_collectUnitButton, m_collectHealedUnitsButton})
        button->SetIcon(AssetCache::GetArmyUnitIcon(first.Icon));
}

void StructureUI::ShowBadges() {
    const Rules::Structure& structure = m_bs->Structure();
    const Rules::Player& player = Core::Player();
    const bool canBeUpgraded =
        !m_bs->IsUpgrading() && m_bs->CanBeUpgraded() && !m_bs->WorkInTheWay() &&
        NumStructureUpgradesInProgress(player) < MaxSimultaneousStructureUpgrades(Core::Config(), player);
    m_upgradeAvailable->SetActive(canBeUpgraded && CanAffordUpgrade(structure, player));
    m_canBeBuilt->SetActive(canBeUpgraded && structure.Level() == 0);
    m_levelDisplay->SetActive(structure.Level() != 0);
    m_idleIndicator->SetActive(structure.Level() > 0 && m_bs->ProducesUnits() && m_bs->CanProduce());
    Place();
}

// ---- what a finger does. While the buttons of a building are shown, it closes them ----

void StructureUI::OnCollectClicked() {
    if (m_bs->IsUpgrading()) {
        if (HidesButtons()) return;
        Brellow::Utils::AudioWrapper::PostEvent("gamebase_build_complete");
        m_bs->CollectBuilding();
        return Refresh();
    }
    OnCollectUnitsClicked();
}

void StructureUI::OnCollectUnitsClicked() {
    if (HidesButtons()) return;
    m_bs->CollectWork();
    Refresh();
}

bool StructureUI::HidesButtons() const {
    BaseScreen* const screen = BaseScreen::Opened();
    if (!screen || !screen->StructureButtonsActive()) return false;
    screen->HideStructureButtons();
    return true;
}

}  // namespace Korrin::Client

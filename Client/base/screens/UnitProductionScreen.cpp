#include "Client/base/screens/UnitProductionScreen.h"

#include <algorithm>
#include <cmath>

#include "Client/base/buildings/StructureBarracks.h"
#include "Client/base/screens/RequirementsUI.h"
#include "Client/base/screens/UnitWork.h"
#include "Client/core/AssetCache.h"
#include "Client/core/Core.h"
#include "Client/core/GenericPopup.h"
#include "Client/core/LS.h"
#include "Client/core/server/ServerCmds.h"
#include "Client/core/state/GameStateNotification.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/economy/UnitOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/player/Structure.h"
#include "Platform/scene/canvas/Image.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/sound/AudioWrapper.h"
#include "Utils/widgets/BLWButton.h"
#include "Utils/widgets/BLWCollection.h"
#include "Utils/widgets/BLWKeyboardEditable.h"
#include "Utils/widgets/BLWLayout.h"
#include "Utils/widgets/BLWSlider.h"

namespace Korrin::Client {

using namespace Brellow::Utils::BLWFormattingUtils;
using Brellow::Utils::AudioWrapper::PostEvent;
using BLWTextFieldID = BLWText::BLWTextFieldID;
namespace ArmyOps = Rules::ArmyOps;
namespace UnitOps = Rules::UnitOps;

void UnitProductionScreen::Describe(Description<UnitProductionScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_requirementsUi", &UnitProductionScreen::m_requirementsUi);
    is.Field("m_slider", &UnitProductionScreen::m_slider);
    is.Field("m_amountText", &UnitProductionScreen::m_amountText);
    is.Field("m_unitButtons", &UnitProductionScreen::m_unitButtons);
    is.Field("m_unitName", &UnitProductionScreen::m_unitName);
    is.Field("m_unitTierAndClass", &UnitProductionScreen::m_unitTierAndClass);
    is.Field("m_unitImage", &UnitProductionScreen::m_unitImage);
    is.Field("m_getNowButton", &UnitProductionScreen::m_getNowButton);
    is.Field("m_produceButton", &UnitProductionScreen::m_produceButton);
    is.Field("m_controlsLayout", &UnitProductionScreen::m_controlsLayout);
    is.Field("m_keyboard", &UnitProductionScreen::m_keyboard);
    is.Field("m_description", &UnitProductionScreen::m_description);
    is.Field("m_needs", &UnitProductionScreen::m_needs);
    is.Field("m_infoButton", &UnitProductionScreen::m_infoButton);
    is.Field("m_power", &UnitProductionScreen::m_power);
    is.Field("m_damage", &UnitProductionScreen::m_damage);
    is.Field("m_health", &UnitProductionScreen::m_health);
    is.Field("m_speed", &UnitProductionScreen::m_speed);
    is.Field("m_cargo", &UnitProductionScreen::m_cargo);
    is.Field("m_skipMinuteButton", &UnitProductionScreen::m_skipMinuteButton);
    is.Field("m_finishNowButton", &UnitProductionScreen::m_finishNowButton);
    is.Field("m_producedUnitButton", &UnitProductionScreen::m_producedUnitButton);
    is.Field("m_producedProgress", &UnitProductionScreen::m_producedProgress);
    is.Field("m_producedTimer", &UnitProductionScreen::m_producedTimer);
    is.Field("m_producedAmount", &UnitProductionScreen::m_producedAmount);
    is.Field("m_notPossibleDescription", &UnitProductionScreen::m_notPossibleDescription);
    is.Operation("OnSliderAmountChanged", &UnitProductionScreen::OnSliderAmountChanged);
    is.Operation("InfoClicked", &UnitProductionScreen::InfoClicked);
    is.Operation("CloseInfoClicked", &UnitProductionScreen::CloseInfoClicked);
    is.Operation("OnProduceButtonClicked", &UnitProductionScreen::OnProduceButtonClicked);
    is.Operation("TellWhyNot", &UnitProductionScreen::TellWhyNot);
    is.Operation("OnGetNowButtonClicked", &UnitProductionScreen::OnGetNowButtonClicked);
    is.Operation("SpeedupClicked", &UnitProductionScreen::SpeedupClicked);
    is.Operation("FinishClicked", &UnitProductionScreen::FinishClicked);
    is.Operation("OnCloseButtonClicked", &UnitProductionScreen::OnCloseButtonClicked);
}

// ---- showing ----

void UnitProductionScreen::Open(StructureBarracks& structure) {
    if (auto* const screen = BLWScreenManager::Show<UnitProductionScreen>(ScreenID::UnitProduction))
        screen->Init(structure, true);
}

void UnitProductionScreen::OnWake() {
    m_keyboard->OnGetValue = [this] { return Value(); };
    m_keyboard->OnValueEntered = [this](int value) { m_slider->SetValue(static_cast<float>(value)); };
}

void UnitProductionScreen::OnEnable() {
    m_requirementsUi->Reset();
    m_changes = GameStateNotification::When(NotificationType::PlayerInventory | NotificationType::PlayerArmy, [this] {
        if (m_structure) Init(*m_structure, false);
    });
}
void UnitProductionScreen::OnDisable() { m_changes.End(); }

void UnitProductionScreen::Init(StructureBarracks& structure, bool initSliders) {
    m_structure = &structure;
    m_units = structure.Units();
    const auto same = [this](const Unit& unit) { return m_selected && unit->ID == m_selected->ID; };
    const auto chosen = std::ranges::find_if(m_units, same);
    if (initSliders || chosen == m_units.end()) {
        m_selected = DefaultUnit();
        m_showsInfo = m_selected && !IsUnlocked(*m_selected);
    } else {
        m_selected = *chosen;  // of a newer configuration
    }
    UpdateSelected();
    UpdateUnitButtons();
    SetRange(initSliders);
    ShowControls();
}

// A frame may still come while the screen fades out.
void UnitProductionScreen::OnFrame() {
    if (BLWScreenManager::GetOpenScreen(ScreenID()) != this) return;
    if (!Core::Ready()) return SetDefaultLayout();
    if (!m_structure) return HideMe();
    const Rules::PlayerArmy* const batch = Batch();
    if (!batch) return;
    if (UnitWork::IsFinished(*batch)) return HideMe();
    UnitWork::ShowProgress(*batch, *m_producedProgress, *m_producedTimer, *m_skipMinuteButton, *m_finishNowButton);
}

// ---- the units ----

bool UnitProductionScreen::IsUnlocked(const Rules::ConfigArmyUnit& unit) {
    return UnitOps::IsUnitUnlocked(unit, Core::Player().ArmyUnitSkills());
}

UnitProductionScreen::Unit UnitProductionScreen::DefaultUnit() const {
    const auto last =
        std::find_if(m_units.rbegin(), m_units.rend(), [](const Unit& unit) { return IsUnlocked(*unit); });
    if (last != m_units.rend()) return *last;
    return m_units.empty() ? nullptr : m_units.front();
}

void UnitProductionScreen::OnUnitClicked(int index) { Select(m_units.at(static_cast<std::size_t>(index))); }

void UnitProductionScreen::Select(const Unit& unit) {
    m_selected = unit;
    m_showsInfo = !IsUnlocked(*unit);
    UpdateSelected();
    UpdateUnitButtons();
    OnSliderAmountChanged();
    ShowControls();
}

void UnitProductionScreen::UpdateSelected() {
    if (!m_selected) return;
    const Rules::ConfigArmyUnit& unit = *m_selected;
    AssetCache::SetLargeArmyUnitIcon(*m_unitImage, unit.LargeIcon);
    m_unitName->SetLabel(LS::Get(unit.Name));
    m_unitTierAndClass->SetLabel(LS::Format("ui.unit_production.tier_class", unit.Tier, LS::Get(unit.GetClassKey())));
    m_description->SetLabel(LS::Get(unit.Description));
    m_needs->SetLabel(IsUnlocked(unit) || unit.Prereqs.empty() ? "" : TellPrereq(unit.Prereqs));
    m_power->SetLabel(FormatLargeValue(unit.Power));
    m_damage->SetLabel(FormatLargeValue(unit.BaseDamage));
    m_health->SetLabel(FormatLargeValue(unit.Health));
    m_speed->SetLabel(FormatLargeValue(ToInt32(std::floor(unit.Speed))));
    m_cargo->SetLabel(FormatLargeValue(unit.Load));
}

void UnitProductionScreen::UpdateUnitButtons() {
    const auto count = static_cast<int>(m_units.size());
    if (m_unitButtons->GetCount() != count) CreateUnitButtons(count);
    const Rules::UnitList held = ArmyOps::GetCombinedPlayerArmies(Core::GameState(), Core::Player());
    for (int i = 0; i < count; ++i) {
        const Rules::ConfigArmyUnit& unit = *m_units[static_cast<std::size_t>(i)];
        const bool isUnlocked = IsUnlocked(unit);
        BLWButton& button = *m_unitButtons->GetItem<BLWButton>(i);
        button.SetActive(isUnlocked);
        button.SetIcon(AssetCache::GetArmyUnitIcon(unit.Icon));
        button.SetLabel(NumberToText(i + 1));
        button.SetLabel(isUnlocked ? FormatLargeValue(Rules::ArmyExt::CountUnits(held, unit.ID))
                                   : LS::Get("ui.unit_production.locked_amount"),
                        BLWTextFieldID::Amount);
        if (auto* const layout = button.Owner().Find<BLWLayout>())
            layout->ActivateLayout(std::string(isUnlocked ? "amount" : "locked") +
                                   (unit.ID == m_selected->ID ? " highlight" : ""));
    }
}

void UnitProductionScreen::CreateUnitButtons(int count) {
    m_unitButtons->Create(count);
    for (int i = 0; i < count; ++i) {
        BLWButton& button = *m_unitButtons->GetItem<BLWButton>(i);
        button.SetListener([this, i](BLWButton&) { OnUnitClicked(i); });
        button.OnDisabledClick.RemoveAll();
        button.OnDisabledClick.Add([this, i] { OnUnitClicked(i); });
    }
}

// ---- the order ----

int UnitProductionScreen::Value() const { return ToInt32(m_slider->Value()); }

Rules::UnitList UnitProductionScreen::OrderedUnits() const {
    Rules::UnitList order;
    if (m_selected) order.Add(ArmyOps::CreateArmyUnit(m_selected, Value()));
    return order;
}

void UnitProductionScreen::SetRange(bool toMost) {
    const Rules::Player& player = Core::Player();
    const int room =
        Rules::PlayerOps::MaxUnits(Core::Config(), player) - ArmyOps::TotalPlayerArmySize(Core::GameState(), player);
    const int most = std::clamp(
        room, 0, std::max(0, UnitOps::UnitBuildLimit(Core::Config(), player, m_structure->Structure().Id())));
    const int least = std::min(most, 1), amount = toMost ? most : std::clamp(Value(), least, most);
    m_slider->SetValueDontNotify(0);
    m_slider->SetMin(0);
    m_slider->SetMax(static_cast<float>(most));
    m_slider->SetValueDontNotify(static_cast<float>(amount));
    m_slider->SetMin(most < 2 ? 0 : 1);
    m_slider->SetInteractable(most >= 2);
    OnSliderAmountChanged();
}

void UnitProductionScreen::OnSliderAmountChanged() {
    if (!m_structure) return;
    const Rules::Config& config = Core::Config();
    const Rules::Player& player = Core::Player();
    const Guid& structureId = m_structure->Structure().Id();
    const Rules::UnitList order = OrderedUnits();
    m_amountText->SetLabel(NumberToText(Value()), BLWTextFieldID::Amount);

    Requirements needed;
    needed.AddItemCollection(UnitOps::UnitsBuildCost(config, player, order, structureId));
    if (m_structure->IsUpgrading()) needed.AddUpgradableInProgress(m_structure->SharedStructure());
    m_requirementsUi->Init(needed, "layout1");

    m_getNowButton->SetLabel(FormatLargeValue(GetNowPrice()), BLWTextFieldID::Amount);
    const auto time = UnitOps::UnitsEffortComplete(config, player, Rules::CapabilityEffect::UnitBuildSpeed, structureId,
                                                   UnitOps::UnitsBuildTime(order), Core::TimeNow());
    m_produceButton->SetLabel(TimeToHoursMinsSecs(ClampToInt32(static_cast<std::int64_t>(time.Value))),
                              BLWTextFieldID::Timer);
    m_produceButton->SetActive(Test({}) == Rules::Status::OK);
}

int UnitProductionScreen::GetNowPrice() const {
    return UnitOps::UnitsBuildGetNowCost(Core::Config(), Core::Player(), OrderedUnits(), m_structure->Structure().Id())
        .FirstItem()
        .second;
}

Rules::Status UnitProductionScreen::Test(std::optional<int> getNowMaxHC) const {
    return UnitOps::TestBuildUnits(Core::GameState(), Core::Config(), Core::Player(), OrderedUnits(),
                                   m_structure->Structure().Id(), getNowMaxHC);
}

bool UnitProductionScreen::MayOrder() const {
    return Value() > 0 && !ServerCmds::IsBuildUnitsPending() && !ServerCmds::IsGetNowBuildUnitsPending();
}

void UnitProductionScreen::OnProduceButtonClicked() {
    if (!m_structure) return HideMe();
    if (!MayOrder()) return;
    HideMe();
    if (GenericPopup::TellRefusal(Test({}))) return;
    PostEvent("gameplay_base_troop_build");
    ServerCmds::BuildUnits(OrderedUnits(), m_structure->Structure().Id());
}

void UnitProductionScreen::TellWhyNot() {
    if (m_structure) GenericPopup::TellRefusal(Test({}));
}

void UnitProductionScreen::OnGetNowButtonClicked() {
    if (!m_structure) return HideMe();
    if (!MayOrder()) return;
    const int price = GetNowPrice();
    HideMe();
    if (GenericPopup::TellRefusal(Test(price))) return;
    PostEvent("gameplay_base_troop_build");
    PostEvent("gameplay_base_hardcurrency_use");
    ServerCmds::GetNowBuildUnits(OrderedUnits(), price, m_structure->Structure().Id());
}

// ---- what is below the units: the order, what is known of the unit, or the units that are trained ----

const Rules::PlayerArmy* UnitProductionScreen::Batch() const {
    const auto* const batch = m_structure->Army();
    return batch && !batch->Units().Empty() ? batch : nullptr;
}

void UnitProductionScreen::ShowControls() {
    m_infoButton->Owner().SetActive(!m_showsInfo);
    if (m_showsInfo) return m_controlsLayout->ActivateLayout("info");
    if (const auto* const batch = Batch()) return ShowBatch(*batch);
    SetDefaultLayout();
}

void UnitProductionScreen::SetDefaultLayout() {
    const Rules::Player& player = Core::Player();
    const bool isFull =
        ArmyOps::TotalPlayerArmySize(Core::GameState(), player) >= Rules::PlayerOps::MaxUnits(Core::Config(), player);
    if (isFull) m_notPossibleDescription->SetLabel(LS::Get("ui.unit_production.maximum_units"));
    m_controlsLayout->ActivateLayout(isFull ? "cant produce" : "controls");
}

void UnitProductionScreen::InfoClicked() {
    m_showsInfo = true;
    ShowControls();
}

void UnitProductionScreen::CloseInfoClicked() {
    if (m_selected && !IsUnlocked(*m_selected))
        if (const Unit unit = DefaultUnit(); IsUnlocked(*unit)) return Select(unit);
    m_showsInfo = false;
    ShowControls();
}

void UnitProductionScreen::ShowBatch(const Rules::PlayerArmy& batch) {
    m_controlsLayout->ActivateLayout("producing");
    const Rules::ConfigArmyUnit& first = *batch.Units()[0].Config();
    m_producedUnitButton->SetIcon(AssetCache::GetArmyUnitIcon(first.Icon));
    m_producedUnitButton->SetLabel(NumberToText(first.Tier));
    m_producedAmount->SetLabel("x" + FormatLargeValue(Rules::ArmyExt::CountUnits(batch.Units())));
    UnitWork::ShowProgress(batch, *m_producedProgress, *m_producedTimer, *m_skipMinuteButton, *m_finishNowButton);
}

void UnitProductionScreen::SpeedupClicked() {
    if (!m_structure) return HideMe();
    if (const auto* const batch = Batch()) UnitWork::SkipMinute(*batch, "gameplay_base_troop_build_speed");
    Init(*m_structure, true);
}

void UnitProductionScreen::FinishClicked() {
    if (!m_structure) return HideMe();
    const auto* const batch = Batch();
    if (!batch) return Init(*m_structure, true);
    HideMe();
    UnitWork::Finish(*batch, "gameplay_base_troop_collect");
}

}  // namespace Korrin::Client

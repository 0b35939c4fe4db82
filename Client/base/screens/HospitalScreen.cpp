#include "Client/base/screens/HospitalScreen.h"

#include <algorithm>

#include "Client/base/buildings/StructureHospital.h"
#include "Client/base/screens/DismissUnitsConfirmation.h"
#include "Client/base/screens/RequirementsUI.h"
#include "Client/base/screens/UnitWork.h"
#include "Client/core/Core.h"
#include "Client/core/GenericPopup.h"
#include "Client/core/LS.h"
#include "Client/core/server/ServerCmds.h"
#include "Client/core/state/GameStateNotification.h"
#include "Engine/Core/army/ArmyExt.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/UnitOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/world/GameState.h"
#include "Platform/scene/canvas/Image.h"
#include "Platform/scene/canvas/ScrollArea.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/sound/AudioWrapper.h"
#include "Utils/widgets/BLWButton.h"
#include "Utils/widgets/BLWCollection.h"
#include "Utils/widgets/BLWLayout.h"

namespace Korrin::Client {

using namespace Brellow::Utils::BLWFormattingUtils;
using Brellow::Utils::AudioWrapper::PostEvent;
using BLWTextFieldID = BLWText::BLWTextFieldID;
using Rules::ArmyExt::CountUnits;
namespace ArmyOps = Rules::ArmyOps;
namespace Strings = Rules::Strings;
namespace UnitOps = Rules::UnitOps;

void HospitalScreen::Describe(Description<HospitalScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_layout", &HospitalScreen::m_layout);
    is.Field("m_requirementsUi", &HospitalScreen::m_requirementsUi);
    is.Field("m_capacity", &HospitalScreen::m_capacity);
    is.Field("m_capacityFill", &HospitalScreen::m_capacityFill);
    is.Field("m_title", &HospitalScreen::m_title);
    is.Field("m_description", &HospitalScreen::m_description);
    is.Field("m_units", &HospitalScreen::m_units);
    is.Field("m_getNowButton", &HospitalScreen::m_getNowButton);
    is.Field("m_healButton", &HospitalScreen::m_healButton);
    is.Field("m_dismissButton", &HospitalScreen::m_dismissButton);
    is.Field("m_scrollRect", &HospitalScreen::m_scrollRect);
    is.Field("m_healedUnits", &HospitalScreen::m_healedUnits);
    is.Field("m_progress", &HospitalScreen::m_progress);
    is.Field("m_timer", &HospitalScreen::m_timer);
    is.Field("m_healedAmount", &HospitalScreen::m_healedAmount);
    is.Field("m_skipMinuteButton", &HospitalScreen::m_skipMinuteButton);
    is.Field("m_finishNowButton", &HospitalScreen::m_finishNowButton);
    is.Field("m_refundA", &HospitalScreen::m_refundA);
    is.Field("m_refundB", &HospitalScreen::m_refundB);
    is.Field("m_refundC", &HospitalScreen::m_refundC);
    is.Field("m_refundD", &HospitalScreen::m_refundD);
    is.Operation("HealClicked", &HospitalScreen::HealClicked);
    is.Operation("TellWhyNot", &HospitalScreen::TellWhyNot);
    is.Operation("GetNowClicked", &HospitalScreen::GetNowClicked);
    is.Operation("SpeedupClicked", &HospitalScreen::SpeedupClicked);
    is.Operation("FinishNowClicked", &HospitalScreen::FinishNowClicked);
    is.Operation("DismissClicked", &HospitalScreen::DismissClicked);
}

void HospitalScreen::OpenToHeal(StructureHospital& structure) {
    if (auto* const screen = BLWScreenManager::Show<HospitalScreen>(ScreenID::HospitalScreen))
        screen->InitHospital(structure);
}
void HospitalScreen::OpenToDismiss() {
    if (auto* const screen = BLWScreenManager::Show<HospitalScreen>(ScreenID::HospitalScreen)) screen->InitDismiss();
}

void HospitalScreen::OnEnable() {
    m_changes = GameStateNotification::When(NotificationType::PlayerInventory | NotificationType::PlayerArmy,
                                            [this] { Follow(); });
}
void HospitalScreen::OnDisable() { m_changes.End(); }

// ---- the units ----

void HospitalScreen::InitHospital(StructureHospital& structure) {
    m_isDismissing = false;
    m_structure = &structure;
    Begin("ui.hospital.title", "ui.hospital.description");
}

void HospitalScreen::InitDismiss() {
    m_isDismissing = true;
    m_structure = nullptr;
    Begin("ui.hospital.dismiss.title", "ui.hospital.dismiss.description");
}

void HospitalScreen::Begin(std::string_view title, std::string_view description) {
    m_scrollRect->SetVerticalPosition(1);
    m_requirementsUi->Reset();
    m_title->SetLabel(LS::Get(title));
    m_description->SetLabel(LS::Get(description));
    m_offeredUnits.Clear();
    m_selectedUnits.Clear();
    Follow();
}

void HospitalScreen::Follow() {
    if (!m_isDismissing && !m_structure) return;
    const auto* const batch = m_isDismissing ? nullptr : Core::Player().GetHealedArmy();
    if (batch) ShowHealed(*batch);
    Offer(batch ? Rules::UnitList() : UnitsThere());
    const auto layout = [&] {
        if (batch) return "Healing";
        if (m_offeredUnits.Empty()) return m_isDismissing ? "Nobody home" : "Empty";
        return m_isDismissing ? "Dismiss" : "Heal";
    };
    m_layout->ActivateLayout(layout());
    Fill();
}

// Those who can be chosen, the best of the wounded first, and the least of those to dismiss.
Rules::UnitList HospitalScreen::UnitsThere() const {
    const Rules::Player& player = Core::Player();
    Rules::UnitList units;
    const auto* const home = player.GetBaseArmy();
    if (m_isDismissing && home) Rules::ArmyUnits::CombineInPlace(units, home->Units());
    if (const auto* const wounded = player.GetHospitalizedArmy())
        Rules::ArmyUnits::CombineInPlace(units, wounded->Units());
    if (const auto* const batch = player.GetHealedArmy()) Rules::ArmyUnits::SubtractInPlace(units, batch->Units());
    ArmyOps::CleanupZeros(units);
    ArmyOps::SortUnits(units, m_isDismissing);
    return units;
}

// What was chosen stays while units come and go. At first all the wounded are chosen.
void HospitalScreen::Offer(Rules::UnitList units) {
    const auto isSame = [](const Rules::ArmyUnits& a, const Rules::ArmyUnits& b) {
        return a.ConfigId() == b.ConfigId() && a.Amount() == b.Amount();
    };
    if (std::ranges::equal(units, m_offeredUnits, isSame)) return;  // a finger may be on a slider
    const bool areAllChosen = !m_isDismissing && m_offeredUnits.Empty();
    Rules::UnitList chosen = Rules::ArmyUnits::DeepClone(units);
    for (Rules::ArmyUnits& stack : chosen)
        if (!areAllChosen) stack.SetAmount(std::min(stack.Amount(), CountUnits(m_selectedUnits, stack.ConfigId())));
    m_offeredUnits.TakeFrom(units);
    m_selectedUnits.TakeFrom(chosen);
    const auto rows = m_units->Resize<ArmyCompositionSlider>(static_cast<std::size_t>(m_offeredUnits.Count()));
    for (std::int32_t i = 0; i < m_offeredUnits.Count(); ++i)
        rows[static_cast<std::size_t>(i)]->Init(this, m_offeredUnits[i], m_selectedUnits[i].Amount());
}

void HospitalScreen::ShowHealed(const Rules::PlayerArmy& batch) {
    m_healedUnits->Clear();
    for (const Rules::ArmyUnits* stack : ArmyOps::GetSortedUnits(batch))
        UnitWork::ShowUnits(*m_healedUnits->GetNewObject<BLWButton>(), *stack);
    m_healedAmount->SetLabel("x" + FormatLargeValue(CountUnits(batch.Units())));
    UnitWork::ShowProgress(batch, *m_progress, *m_timer, *m_skipMinuteButton, *m_finishNowButton);
}

int HospitalScreen::AdjustUnitAmount(const Rules::ArmyUnits& unitToAdjust, int newAmount) {
    const auto isSame = [&](const Rules::ArmyUnits& stack) { return stack.ConfigId() == unitToAdjust.ConfigId(); };
    if (Rules::ArmyUnits* const stack = m_selectedUnits.Find(isSame)) stack->SetAmount(newAmount);
    return newAmount;
}

Rules::UnitList HospitalScreen::Chosen() const {
    Rules::UnitList chosen = Rules::ArmyUnits::DeepClone(m_selectedUnits);
    ArmyOps::CleanupZeros(chosen);
    return chosen;
}

// A frame may still come while the screen fades out.
void HospitalScreen::OnFrame() {
    if (m_isDismissing || !Core::Ready() || BLWScreenManager::GetOpenScreen(ScreenID()) != this) return;
    if (!m_structure) return HideMe();
    const auto* const batch = Core::Player().GetHealedArmy();
    if (!batch) return;
    if (UnitWork::IsFinished(*batch)) return HideMe();
    UnitWork::ShowProgress(*batch, *m_progress, *m_timer, *m_skipMinuteButton, *m_finishNowButton);
}

// ---- what comes of the choice ----

void HospitalScreen::Fill() {
    if (m_isDismissing) return FillDismiss();
    if (m_structure) FillHospital();
}

void HospitalScreen::ShowCapacity(std::string_view text, int count, int limit) {
    m_capacity->SetLabel(LS::Format(text, FormatLargeValue(count), FormatLargeValue(limit)));
    m_capacityFill->SetFillAmount(limit > 0 ? static_cast<float>(count) / static_cast<float>(limit) : 0);
}

void HospitalScreen::FillDismiss() {
    ShowCapacity("ui.hospital.dismiss.capacity",
                 CountUnits(ArmyOps::GetCombinedPlayerArmies(Core::GameState(), Core::Player())),
                 Rules::PlayerOps::MaxUnits(Core::Config(), Core::Player()));
    m_dismissButton->SetActive(CountUnits(m_selectedUnits) > 0);
    const auto refund = UnitOps::UnitsRefund(m_selectedUnits);
    m_refundA->SetLabel(FormatLargeValue(refund.Num(Strings::ITEM_RSSA)));
    m_refundB->SetLabel(FormatLargeValue(refund.Num(Strings::ITEM_RSSB)));
    m_refundC->SetLabel(FormatLargeValue(refund.Num(Strings::ITEM_RSSC)));
    m_refundD->SetLabel(FormatLargeValue(refund.Num(Strings::ITEM_RSSD)));
}

void HospitalScreen::FillHospital() {
    const Rules::Config& config = Core::Config();
    const Rules::Player& player = Core::Player();
    const auto* const wounded = player.GetHospitalizedArmy();
    ShowCapacity("ui.hospital.capacity", wounded ? CountUnits(wounded->Units()) : 0,
                 UnitOps::HospitalLimit(config, player));

    Requirements needed;
    needed.AddItemCollection(UnitOps::UnitsHealCost(config, player, m_selectedUnits));
    if (!UnitOps::IsAnyHospitalAvailable(player)) needed.AddUpgradableInProgress(m_structure->SharedStructure());
    m_requirementsUi->Init(needed, "layout1");

    const Rules::UnitList chosen = Chosen();
    m_getNowButton->SetLabel(FormatLargeValue(GetNowPrice()), BLWTextFieldID::Amount);
    m_getNowButton->Layout()->ActivateLayout(MayHeal() ? "cost" : "disabled_cost");
    // Whichever hospital was opened, the highest one heals.
    const auto* const hospital = player.GetHighestLevelStructureWithRootId(Strings::STRUCTURE_HOSPITAL_ROOT_ID);
    const auto time = UnitOps::UnitsEffortComplete(config, player, Rules::CapabilityEffect::UnitHealSpeed,
                                                   hospital ? std::optional(hospital->Id()) : std::nullopt,
                                                   UnitOps::UnitsHealTime(chosen), Core::TimeNow());
    m_healButton->SetLabel(TimeToHoursMinsSecs(ClampToInt32(static_cast<std::int64_t>(time.Value))),
                           BLWTextFieldID::Timer);
    m_healButton->SetActive(MayHeal() && TestHeal(chosen, {}) == Rules::Status::OK);
}

int HospitalScreen::GetNowPrice() const {
    return UnitOps::UnitsHealGetNowCost(Core::Config(), Core::Player(), m_selectedUnits).FirstItem().second;
}

Rules::Status HospitalScreen::TestHeal(const Rules::UnitList& units, std::optional<int> getNowMaxHC) {
    return UnitOps::TestHealUnits(Core::GameState(), Core::Config(), Core::Player(), units, getNowMaxHC);
}

// ---- healing ----

bool HospitalScreen::MayHeal() const {
    return CountUnits(m_selectedUnits) > 0 && !ServerCmds::IsHealUnitsPending() &&
           !ServerCmds::IsGetNowHealUnitsPending();
}

void HospitalScreen::HealClicked() {
    if (!MayHeal()) return;
    const Rules::UnitList chosen = Chosen();
    HideMe();
    if (GenericPopup::TellRefusal(TestHeal(chosen, {}))) return;
    PostEvent("gameplay_base_hospital_heal");
    ServerCmds::HealUnits(chosen);
}

void HospitalScreen::TellWhyNot() {
    const Rules::UnitList chosen = Chosen();
    GenericPopup::TellRefusal(m_isDismissing ? UnitOps::TestDismissUnits(Core::Player(), chosen, Core::Map(), false)
                                             : TestHeal(chosen, {}));
}

void HospitalScreen::GetNowClicked() {
    if (!MayHeal()) return;
    const Rules::UnitList chosen = Chosen();
    const int price = GetNowPrice();
    HideMe();
    if (GenericPopup::TellRefusal(TestHeal(chosen, price))) return;
    PostEvent("gameplay_base_hospital_heal");
    PostEvent("gameplay_base_hardcurrency_use");
    ServerCmds::GetNowHealUnits(chosen, price);
}

void HospitalScreen::SpeedupClicked() {
    if (!m_structure) return HideMe();
    if (const auto* const batch = Core::Player().GetHealedArmy())
        UnitWork::SkipMinute(*batch, "gameplay_base_hospital_heal_speed");
    InitHospital(*m_structure);
}

void HospitalScreen::FinishNowClicked() {
    if (!m_structure) return HideMe();
    const auto* const batch = Core::Player().GetHealedArmy();
    if (!batch) return InitHospital(*m_structure);
    HideMe();
    UnitWork::Finish(*batch, "gameplay_base_hospital_heal_hard_complete");
}

// ---- dismissing ----

void HospitalScreen::DismissClicked() {
    if (CountUnits(m_selectedUnits) == 0) return;
    DismissUnitsConfirmation::Open("ui.hospital.dismiss.confirm_title", "ui.hospital.dismiss.confirm_description",
                                   m_selectedUnits, [self = Ref<HospitalScreen>(this)] {
                                       if (self) self->DismissConfirmed();
                                   });
}

void HospitalScreen::DismissConfirmed() {
    if (ServerCmds::IsDismissUnitsPending()) return;
    const Rules::UnitList chosen = Chosen();
    HideMe();
    if (GenericPopup::TellRefusal(UnitOps::TestDismissUnits(Core::Player(), chosen, Core::Map(), false))) return;
    PostEvent("gameplay_base_hospital_troop_dismiss");
    ServerCmds::DismissUnits(chosen, false);
}

}  // namespace Korrin::Client

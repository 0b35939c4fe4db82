#include "Client/base/screens/StructureButtons.h"

#include "Base/Log.h"
#include "Client/base/Base3D.h"
#include "Client/base/BaseStructure.h"
#include "Client/base/screens/BaseScreen.h"
#include "Client/base/screens/OverBuilding.h"
#include "Client/core/AssetCache.h"
#include "Client/core/Core.h"
#include "Client/core/GenericPopup.h"
#include "Client/core/LS.h"
#include "Client/core/server/ServerCmds.h"
#include "Client/core/state/GameStateNotification.h"
#include "Client/screens/UseItemPopup.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/TimeSkip.h"
#include "Engine/Core/economy/UnitOps.h"
#include "Engine/Core/economy/UpgradeOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Structure.h"
#include "Utils/sound/AudioWrapper.h"
#include "Utils/widgets/BLWButton.h"
#include "Utils/widgets/BLWLayout.h"

namespace Korrin::Client {

using Brellow::Utils::AudioWrapper::PostEvent;
using Rules::ItemType;

void StructureButtons::Describe(Description<StructureButtons>& is) {
    is.Field("m_name", &StructureButtons::m_name);
    is.Field("m_level", &StructureButtons::m_level);
    is.Field("m_layout", &StructureButtons::m_layout);
    is.Field("m_buttonAction", &StructureButtons::m_buttonAction);
    is.Field("m_size", &StructureButtons::m_size);
    is.Operation("OnInfoClicked", &StructureButtons::OnInfoClicked);
    is.Operation("OnUpgradeInfoClicked", &StructureButtons::OnUpgradeInfoClicked);
    is.Operation("OnUpgradeClicked", &StructureButtons::OnUpgradeClicked);
    is.Operation("OnActionClicked", &StructureButtons::OnActionClicked);
    is.Operation("OnAction2Clicked", &StructureButtons::OnAction2Clicked);
    is.Operation("OnSpeedupClicked", &StructureButtons::OnSpeedupClicked);
    is.Operation("OnUpgradeSpeedupClicked", &StructureButtons::OnUpgradeSpeedupClicked);
}

// ---- what it shows ----

// The answer to an order may come while they are shown.
void StructureButtons::OnEnable() {
    m_changes = GameStateNotification::When(NotificationType::PlayerStructures | NotificationType::PlayerArmy, [this] {
        if (m_bs) Init(*m_bs);
    });
}

void StructureButtons::Init(BaseStructure& bs) {
    m_bs = &bs;
    SetLayout();
    const Rules::ConfigStructure& config = bs.ConfigStructure();
    const int level = config.Level();
    m_name->SetLabel(LS::Get(config.Name));
    m_level->SetLabel(level ? LS::Format("ui.level", level) : LS::Get("ui.building_info.unlocked"));
    m_buttonAction->SetLabel(LS::Get(bs.GetWorkName()));
    m_buttonAction->SetIcon(AssetCache::GetStructureActionIcon(config.WorkIcon));
    Refresh();
}

void StructureButtons::SetLayout() {
    const bool hasAction = m_bs->GetWorkName() != "undefined" &&
                           m_bs->ConfigStructure().RootID != Rules::Strings::STRUCTURE_TOWN_HALL_ROOT_ID;
    const auto layout = [&] {
        if (m_bs->IsUpgrading() && !m_bs->IsUpgradeFinished()) return "upgrading";
        if (!m_bs->ProducesResources() && m_bs->IsWorking()) return "producing";
        if (m_bs->Structure().Level() == 0) return "not built";
        if (!hasAction) return "idle no action";
        return m_bs->ComesLater() ? "idle action later" : "idle";
    };
    m_layout->ActivateLayout(layout());
}

void StructureButtons::Refresh() {
    if (!Core::Ready() || !m_bs) return;
    PlaceAt(Owner(), m_bs->Owner().Position());
    ScaleWithZoom(Owner(), m_size);
    if (m_bs->IsUpgradeFinished() || (m_bs->ProducesUnits() && m_bs->CanCollectWork())) Hide();
}

void StructureButtons::Hide() const {
    if (auto* screen = BaseScreen::Opened()) screen->HideStructureButtons();
}

// ---- what its buttons do ----

void StructureButtons::OnInfoClicked() {
    Hide();
    m_bs->InfoClicked();
}
void StructureButtons::OnUpgradeClicked() {
    Hide();
    m_bs->UpgradeBuilding();
}
void StructureButtons::OnActionClicked() {
    Hide();
    m_bs->ActionClicked();
}
void StructureButtons::OnAction2Clicked() {
    Hide();
    m_bs->Action2Clicked();
}

namespace {

std::vector<std::string> TimeSkips(std::optional<ItemType> ownType) {
    std::vector<std::string> items;
    if (ownType) items = Core::Config().GetItemsOfType(*ownType);
    for (std::string& item : Core::Config().GetItemsOfType(ItemType::TimeSkip)) items.push_back(std::move(item));
    return items;
}

Rules::TimeSkip Skip(const std::string& item, bool purchase, int amount) {
    return {.TimeSkipItem = item, .Amount = static_cast<std::uint64_t>(std::max(amount, 0)), .Purchase = purchase};
}

// True when the player has been told why not.
bool IsRefused(Rules::Status status, bool purchase) {
    if (GenericPopup::TellRefusal(status)) return true;
    if (purchase) PostEvent("gameplay_base_hardcurrency_use");
    PostEvent("gameplay_base_troop_build_speed");
    return false;
}

}  // namespace

void StructureButtons::OnSpeedupClicked() {
    Hide();
    std::optional<ItemType> ownType;
    if (m_bs->ProducesUnits())
        ownType = m_bs->IsHospital() ? ItemType::HealUnitsTimeSkip : ItemType::BuildUnitsTimeSkip;
    auto* const army = Core::Player().GetArmyOperatedByStructure(m_bs->Structure().Id());
    UseItemPopup::Open({.title = "ui.use_item.time_skip_title",
                        .layout = "time skip",
                        .items = TimeSkips(ownType),
                        .itemType = ItemType::TimeSkip,
                        .ok =
                            [self = Ref<StructureButtons>(this)](const std::string& item, bool purchase, int amount) {
                                if (self) self->SkipWorkTime(item, purchase, amount);
                            },
                        .cancel = [] { Log(LogLevel::Error, "Use time skip item cancel"); },
                        .structure = m_bs->SharedStructure(),
                        .army = army ? Share(*army) : nullptr});
}

void StructureButtons::SkipWorkTime(const std::string& item, bool purchase, int amount) {
    // It may have been collected since the popup was opened.
    const auto* const army = m_bs ? Core::Player().GetArmyOperatedByStructure(m_bs->Structure().Id()) : nullptr;
    if (!army || ServerCmds::IsSkipTimeUnitsPending()) return;
    const Rules::TimeSkip skip = Skip(item, purchase, amount);
    if (IsRefused(Rules::UnitOps::TestSkipTime(Core::Config(), Core::Player(), *army, skip, Core::TimeNow()), purchase))
        return;
    ServerCmds::SkipTimeUnits(army->Id(), skip);
    Init(*m_bs);
}

void StructureButtons::OnUpgradeSpeedupClicked() {
    Hide();
    UseItemPopup::Open({.title = "ui.use_item.time_skip_title",
                        .layout = "time skip",
                        .items = TimeSkips(ItemType::StructureUpgradeTimeSkip),
                        .itemType = ItemType::TimeSkip,
                        .ok =
                            [self = Ref<StructureButtons>(this)](const std::string& item, bool purchase, int amount) {
                                if (self) self->SkipUpgradeTime(item, purchase, amount);
                            },
                        .finished =
                            [building = m_bs] {
                                if (building && Base3D::Instance())
                                    Base3D::Instance()->PlayStructureCollectedEffect(*building);
                            },
                        .structure = m_bs->SharedStructure()});
}

void StructureButtons::SkipUpgradeTime(const std::string& item, bool purchase, int amount) {
    if (!m_bs || ServerCmds::IsSkipTimePending()) return;
    const Rules::TimeSkip skip = Skip(item, purchase, amount);
    if (IsRefused(Rules::UpgradeOps::TestSkipTime(m_bs->Structure(), Core::Config(), Core::Player(), skip, Core::Now()),
                  purchase))
        return;
    ServerCmds::SkipTime(m_bs->Structure(), skip);
    Init(*m_bs);
}

}  // namespace Korrin::Client

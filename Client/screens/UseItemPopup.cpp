/*
 * Offers the items that fit one use, such as shortening a building's work or calling an army, and
 * hands the chosen one to the caller. Open stores the use, and Fill turns its items into rows,
 * again whenever the inventory changes. A choice goes from Clicked through OnTimeCheckAccepted to
 * OnConfirmClicked, with a question in between if time would be wasted or something is bought;
 * meanwhile it waits in m_item, m_purchase and m_amount. OnLateFrame watches the work or the army
 * and closes the popup once there is nothing left to do.
 */
#include "Client/screens/UseItemPopup.h"

#include <algorithm>

#include "Base/Log.h"
#include "Base/Numbers.h"
#include "Client/core/Core.h"
#include "Client/core/GenericPopup.h"
#include "Client/core/LS.h"
#include "Client/core/state/GameStateNotification.h"
#include "Client/screens/UseItemRow.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/ItemOps.h"
#include "Engine/Core/economy/UnitOps.h"
#include "Engine/Core/economy/UpgradeOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/world/GameState.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/widgets/BLWCollection.h"
#include "Utils/widgets/BLWLayout.h"
#include "Utils/widgets/BLWSlider.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

using namespace Brellow::Utils::BLWFormattingUtils;
using Rules::ConfigItem;
using Rules::ItemType;

namespace {

constexpr std::string_view LayoutWithTime = "time skip";

// A value that is no whole number becomes -1, which the callers treat like zero: no use for the
// item.
int SecondsOf(const ConfigItem& item) { return ParseNumber<std::int32_t>(item.Value).value_or(-1); }

}  // namespace

void UseItemPopup::Describe(Description<UseItemPopup>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_title", &UseItemPopup::m_title);
    is.Field("m_collection", &UseItemPopup::m_collection);
    is.Field("m_barLayout", &UseItemPopup::m_barLayout);
    is.Field("m_upgradeLayout", &UseItemPopup::m_upgradeLayout);
    is.Field("m_timerLabel", &UseItemPopup::m_timerLabel);
    is.Field("m_timeSkipSlider", &UseItemPopup::m_timeSkipSlider);
}

void UseItemPopup::Open(Use use) {
    auto* const popup = BLWScreenManager::Show<UseItemPopup>(ScreenID::ItemsPointOfUse);
    // If the screen isn't shown, the use is dropped, and none of its callbacks is called.
    if (!popup) return;
    // Done before the use is stored, so that no row is made for an item that the config can't
    // describe.
    std::erase_if(use.items, [](const std::string& item) {
        const bool isUnknown = item != Rules::Strings::ITEM_RECALL_RETREAT_FREE && !Core::Config().Items.Find(item);
        if (isUnknown) Log(LogLevel::Warning, "Unknown item: {0}", item);
        return isUnknown;
    });
    popup->m_use = std::move(use);
    popup->m_amount = 0;
    // The popup may have served another use before, whose last item must not be marked in the new
    // list.
    popup->m_lastItemUsed.clear();
    popup->m_title->SetKey(popup->m_use.title);
    popup->m_barLayout->ActivateLayout(popup->m_use.layout);
    if (popup->m_use.layout == LayoutWithTime) popup->ShowWork();
    popup->Fill();
}

void UseItemPopup::OnEnable() {
    // Using or buying an item changes the inventory, and the amounts on offer are then worked out
    // anew from what is held and how much time is left.
    m_changes = GameStateNotification::When(NotificationType::PlayerInventory, [this] { Fill(); });
}

void UseItemPopup::Fill() {
    const auto rows = m_collection->Resize<UseItemRow>(m_use.items.size());
    for (std::size_t i = 0; i < rows.size(); ++i) {
        const std::string& item = m_use.items[i];
        rows[i]->Init(item, m_use.hexPos, AmountOfUse(item), item == m_lastItemUsed);
    }
}

std::string UseItemPopup::SkippedTime(const ConfigItem& item) {
    return TimerToString(SecondsOf(item), false, true, false);
}
std::string UseItemPopup::NameOf(const ConfigItem& item) { return LS::Format(item.GetNameKey(), SkippedTime(item)); }

// ---- the work that is shortened, and the army that is called ----

UseItemPopup::Work UseItemPopup::WorkNow() const {
    const auto& structure = m_use.structure;
    if (!structure) return {};
    const std::int64_t now = Core::Now();
    // A structure without an army stands for an upgrade. With one, the work is that of the units
    // which the structure operates.
    if (!m_use.army)
        return {Rules::UpgradeOps::UpgradeTimeLeft(*structure, now),
                Rules::UpgradeOps::UpgradeProgressRatio(*structure, now)};
    const auto* const units = std::as_const(Core::Player()).GetArmyOperatedByStructure(structure->Id());
    if (!units) return {};
    return {static_cast<std::int64_t>(Rules::UnitOps::EffortTimeLeft(*units, Core::TimeNow()).Value),
            Rules::UnitOps::ProgressRatio(*units, Core::TimeNow())};
}

void UseItemPopup::ShowWork() {
    const auto kind = [this] {
        if (!m_use.army) return "build";
        const bool isHospital = m_use.structure->Config()->RootID == Rules::Strings::STRUCTURE_HOSPITAL_ROOT_ID;
        return isHospital ? "heal" : "train";
    };
    if (m_use.structure) m_upgradeLayout->ActivateLayout(kind());
    const Work work = WorkNow();
    m_timerLabel->SetLabel(DurationToString(ClampToInt32(work.timeLeft)));
    // Written each frame to show progress, so it must not be reported as if the player had moved
    // the slider.
    m_timeSkipSlider->SetValueDontNotify(work.progress);
}

bool UseItemPopup::IsArmyStillThere() const {
    // Looked up by ID in the current state, because the use keeps its own pointer to the army even
    // after the state has dropped it.
    const auto* const army = std::as_const(Core::GameState()).Armies().Find(m_use.army->Id());
    if (!army) return false;
    // A retreat needs an army that is fighting right now, any other item one that is still on its
    // way out.
    if (m_use.itemType != ItemType::Retreat) return army->IsGoingOut();
    return Rules::ArmyOps::GetArmyStatus(*army, Core::GameState()) == Rules::ArmyOps::ArmyStatus::Fighting;
}

void UseItemPopup::OnLateFrame() {
    // Once another screen or none is open under this ID, the popup stops watching, so it doesn't
    // close or report the end a second time.
    if (!Core::Ready() || BLWScreenManager::GetOpenScreen(ScreenID()) != this) return;
    if (m_use.structure) {
        ShowWork();
        if (WorkNow().timeLeft > 0) return;
        CloseByItself();
        // Called after closing, so that it may open the next screen. It is for upgrades alone:
        // when training or healing ends, the popup just closes.
        if (const auto finished = m_use.finished; finished && !m_use.army) finished();
    } else if (m_use.army && !IsArmyStillThere()) {
        CloseByItself();
    }
}

// Takes a question with it, which makes no sense any more. A message stays.
void UseItemPopup::CloseByItself() {
    auto* const above = dynamic_cast<GenericPopup*>(BLWScreenManager::GetOpenScreen(ScreenID::GenericPopup));
    if (above && above->IsQuestion()) above->CloseClicked();
    HideMe();
}

void UseItemPopup::CloseClicked() {
    HideMe();
    // Told only when the player closes the popup. CloseByItself goes past this.
    if (const auto cancel = m_use.cancel) cancel();
}

// ---- a choice: is time wasted, can it be bought, does the player agree ----

int UseItemPopup::AmountOfUse(int held, std::int64_t timeLeft, int seconds) {
    if (seconds <= 0) return 0;
    // Rounds to the nearest number of items, and an exact half down. With items of 600 seconds,
    // 2100 left give 4799 / 1200 = 3, and 2101 left give 4801 / 1200 = 4. It is done in 64 bits so
    // that doubling a long time can't overflow.
    const std::int64_t nearest = (2 * timeLeft + seconds - 1) / (2 * std::int64_t{seconds});
    // At least one is offered while the player holds any, even for 10 seconds left and an item of
    // an hour. With none held the result is 0.
    return static_cast<int>(std::min<std::int64_t>(held, std::max<std::int64_t>(nearest, 1)));
}

int UseItemPopup::AmountOfUse(const std::string& item) const {
    const auto* const config = Core::Config().Items.Find(item);
    // Whatever doesn't shorten a structure's work is used one at a time, no matter how many are
    // held.
    if (!config || !m_use.structure || !Rules::ItemOps::IsTimeSkip((*config)->Type)) return 1;
    return AmountOfUse(Core::Player().Inventory().Num(item), WorkNow().timeLeft, SecondsOf(**config));
}

void UseItemPopup::Clicked(const std::string& item, bool purchase, int amount) {
    // Kept in members because the answers to the questions come later and carry no arguments.
    m_item = item;
    m_purchase = purchase;
    m_amount = amount;
    const auto* const config = Core::Config().Items.Find(item);  // the free retreat has none
    if (!config || !Rules::ItemOps::IsTimeSkip((*config)->Type)) return OnTimeCheckAccepted();

    const int seconds = SecondsOf(**config);
    if (seconds <= 0) return Log(LogLevel::Warning, "Trying to use time skip item without proper duration {0}", item);
    // Measured for a single item, whatever the amount: 300 seconds against 200 left waste 100, and
    // the player is asked. If the item fits, there is no question.
    const std::int64_t wasted = seconds - WorkNow().timeLeft;
    if (wasted <= 0) return OnTimeCheckAccepted();
    GenericPopup::Ask(
        "ui.generic_popup.time_skip_waste.title",
        LS::Format("ui.generic_popup.time_skip_waste.message", TimerToString(ClampToInt32(wasted), false, true, false)),
        [popup = Ref<UseItemPopup>(this)] {
            // The answer may come when the popup is gone, so it is checked at that moment.
            if (popup) popup->OnTimeCheckAccepted();
        });
}

void UseItemPopup::OnTimeCheckAccepted() {
    if (!m_purchase) return OnConfirmClicked();
    // The rules let nobody use a retreat but in a combat, which they are not asked about here.
    const Rules::Status status = m_use.itemType == ItemType::Retreat
                                     ? Rules::ItemOps::TestHasItem(Core::Config(), Core::Player(), m_item, true)
                                     : Rules::ItemOps::TestUseItem(Core::Config(), Core::Player(), m_item, 1, true);
    // A purchase that the rules refuse ends here with the reason, before the player is asked to
    // agree to it.
    if (GenericPopup::TellRefusal(status)) return;
    GenericPopup::Ask("ui.generic_popup.purchase_item.title",
                      LS::Format("ui.generic_popup.purchase_item.message", NameOf(*Core::Config().GetItem(m_item))),
                      [popup = Ref<UseItemPopup>(this)] {
                          if (popup) popup->OnConfirmClicked();
                      });
}

void UseItemPopup::OnConfirmClicked() {
    // Set before the call. The callback may open this popup for another use, which clears the
    // mark, and setting it afterwards would put the old item into the new list.
    m_lastItemUsed = m_item;
    if (const auto ok = m_use.ok) ok(m_item, m_purchase, m_amount);  // a copy: it may open this popup for another use
}

}  // namespace Korrin::Client

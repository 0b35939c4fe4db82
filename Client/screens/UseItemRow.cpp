/*
 * Fills one row of the popup with an item, and hands presses on its buttons to the UseItemPopup
 * above it. Init looks up the config, the stock and the shop price, shows them, and stores the
 * item, the amount, whether it must be bought first, and the status. The click handlers work from
 * these stored values, so a row has to be filled before its buttons mean anything. InitFreeRetreat
 * stores the same values for the one offer that stands for no item.
 */
#include "Client/screens/UseItemRow.h"

#include <algorithm>

#include "Client/core/Core.h"
#include "Client/core/GenericPopup.h"
#include "Client/core/LS.h"
#include "Client/screens/HUD.h"
#include "Client/screens/UseItemPopup.h"
#include "Engine/Core/config/Config.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/ItemOps.h"
#include "Engine/Core/economy/ShopOps.h"
#include "Engine/Core/player/Player.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/widgets/BLWButton.h"

namespace Korrin::Client {

using Brellow::Utils::BLWFormattingUtils::FormatLargeValue;
using Rules::Status;

void UseItemRow::Describe(Description<UseItemRow>& is) {
    is.Field("m_name", &UseItemRow::m_name);
    is.Field("m_description", &UseItemRow::m_description);
    is.Field("m_icon", &UseItemRow::m_icon);
    is.Field("m_layout", &UseItemRow::m_layout);
    is.Field("m_purchaseButton", &UseItemRow::m_purchaseButton);
    is.Field("m_purchaseButton2", &UseItemRow::m_purchaseButton2);
    is.Field("m_amountBubble", &UseItemRow::m_amountBubble);
    is.Field("m_bubble", &UseItemRow::m_bubble);
    is.Operation("Clicked", &UseItemRow::Clicked);
    is.Operation("MultiUseClicked", &UseItemRow::MultiUseClicked);
    is.Operation("OnDisableClicked", &UseItemRow::OnDisableClicked);
}

void UseItemRow::Init(const std::string& item, Rules::HexPos hexPos, int amount, bool showBubble) {
    // Branches off before the lookups, since this offer has fixed texts and neither stock nor
    // price.
    if (item == Rules::Strings::ITEM_RECALL_RETREAT_FREE) return InitFreeRetreat();
    const Rules::ConfigItem& config = *Core::Config().GetItem(item);
    const Rules::Player& player = Core::Player();
    m_item = item;
    m_amount = amount;
    m_purchase = !player.Inventory().HasItem(item);
    // StatusOf reads m_purchase, so the line above has to come first.
    m_status = StatusOf(config, hexPos);

    m_icon->Owner().SetActive(true);
    m_icon->Init(config, player.Inventory().Num(item));
    m_name->SetLabel(UseItemPopup::NameOf(config));
    m_description->SetLabel(LS::Format(config.GetDescriptionKey(), UseItemPopup::SkippedTime(config)));
    const auto price = Rules::ShopOps::ItemCost(Core::Config(), item, Rules::ConfigShopType::ItemShop);
    // An item that is neither owned nor sold gets the "Use" layout, but StatusOf has refused it,
    // so its button is inactive.
    m_layout->ActivateLayout(m_purchase && !price.IsEmpty() ? "Buy and use" : "Use");
    for (const auto& button : {m_purchaseButton, m_purchaseButton2}) button->SetActive(m_status == Status::OK);
    // The label has room for one number: a price of 500 in a single resource shows 500, while a
    // price in two resources, or none, leaves it blank.
    m_purchaseButton2->SetLabel(price.Count() == 1 ? FormatLargeValue(price.FirstItem().second) : "",
                                BLWText::BLWTextFieldID::Amount);
    m_amountBubble->SetLabel(FormatText("x{0}", amount));
    m_bubble->SetActive(!m_purchase && showBubble && amount > 1);
}

void UseItemRow::InitFreeRetreat() {
    // The handlers pass this empty name on to the popup as it is.
    m_item.clear();
    m_amount = 1;
    m_purchase = false;
    m_status = Status::OK;
    m_icon->Owner().SetActive(false);
    m_name->SetKey("ui.use_item.free_recall_title");
    m_description->SetKey("ui.use_item.free_recall_description");
    m_layout->ActivateLayout("Use");
    m_purchaseButton->SetActive(true);
    m_bubble->SetActive(false);
}

// Refuses what is neither owned nor sold before looking at the type. Of the rest only teleports
// are tested, against the game state and the target hex.
Status UseItemRow::StatusOf(const Rules::ConfigItem& item, Rules::HexPos hexPos) const {
    const Rules::Config& config = Core::Config();
    const bool isSold = !Rules::ShopOps::ItemCost(config, item.ID, Rules::ConfigShopType::ItemShop).IsEmpty();
    if (m_purchase && !isSold) return Status::ITEM_NOT_AVAILABLE;
    if (item.Type != Rules::ItemType::Teleport) return Status::OK;
    return Rules::ItemOps::TestUseTeleportItem(Core::GameState(), config, Core::Player(), item.ID, hexPos);
}

// ---- its buttons ----

void UseItemRow::Clicked() {
    // In a row that is not below such a popup, the click does nothing.
    if (auto* const popup = Owner().FindAbove<UseItemPopup>()) popup->Clicked(m_item, m_purchase, 1);
}
// The stored amount is an upper limit: filled with 5, it passes 3 if only 3 are of use by now, and
// still 5 if 8 are.
void UseItemRow::MultiUseClicked() {
    // Time has passed since it was filled.
    if (auto* const popup = Owner().FindAbove<UseItemPopup>())
        popup->Clicked(m_item, m_purchase, std::min(m_amount, popup->AmountOfUse(m_item)));
}
// Shows the status from the last filling, without testing again.
void UseItemRow::OnDisableClicked() { HUD::ShowNotification(GenericPopup::GetStatusString(m_status)); }

}  // namespace Korrin::Client

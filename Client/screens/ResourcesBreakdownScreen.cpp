/*
 * Splits the stock of each resource into what the vault covers and what lies beyond, and adds the
 * tokens to the sum. Fill reads all of it afresh from the player and keeps nothing, so it can run
 * at any time once the labels are bound. It runs when the screen is shown, and again on inventory
 * changes while the screen is enabled.
 */
#include "Client/screens/ResourcesBreakdownScreen.h"

#include <algorithm>

#include "Client/core/Core.h"
#include "Client/core/state/GameStateNotification.h"
#include "Client/screens/HUD.h"
#include "Engine/Core/config/ConfigRecords.h"
#include "Engine/Core/config/Strings.h"
#include "Engine/Core/economy/StructureOps.h"
#include "Engine/Core/player/Player.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

using Brellow::Utils::BLWFormattingUtils::FormatLargeValue;

// The quoted names are the keys by which data fills the fields, so a renamed member needs its key
// kept or the data changed with it.
void ResourcesBreakdownScreen::Describe(Description<ResourcesBreakdownScreen>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_storageA", &ResourcesBreakdownScreen::m_storageA);
    is.Field("m_storageB", &ResourcesBreakdownScreen::m_storageB);
    is.Field("m_storageC", &ResourcesBreakdownScreen::m_storageC);
    is.Field("m_storageD", &ResourcesBreakdownScreen::m_storageD);
    is.Field("m_tokensA", &ResourcesBreakdownScreen::m_tokensA);
    is.Field("m_tokensB", &ResourcesBreakdownScreen::m_tokensB);
    is.Field("m_tokensC", &ResourcesBreakdownScreen::m_tokensC);
    is.Field("m_tokensD", &ResourcesBreakdownScreen::m_tokensD);
    is.Field("m_totalA", &ResourcesBreakdownScreen::m_totalA);
    is.Field("m_totalB", &ResourcesBreakdownScreen::m_totalB);
    is.Field("m_totalC", &ResourcesBreakdownScreen::m_totalC);
    is.Field("m_totalD", &ResourcesBreakdownScreen::m_totalD);
    is.Field("m_vaultA", &ResourcesBreakdownScreen::m_vaultA);
    is.Field("m_vaultB", &ResourcesBreakdownScreen::m_vaultB);
    is.Field("m_vaultC", &ResourcesBreakdownScreen::m_vaultC);
    is.Field("m_vaultD", &ResourcesBreakdownScreen::m_vaultD);
    is.Operation("GetMoreClicked", &ResourcesBreakdownScreen::GetMoreClicked);
}

void ResourcesBreakdownScreen::OnEnable() {
    // The callback holds this screen, so the subscription has to end when the screen is disabled,
    // which OnDisable sees to.
    m_changes = GameStateNotification::When(NotificationType::PlayerInventory, [this] { Fill(); });
}

void ResourcesBreakdownScreen::Fill() {
    namespace Strings = Rules::Strings;
    using enum Rules::CapabilityEffect;
    struct Row {
        std::string_view resource, token;
        Rules::CapabilityEffect vaultLimit;
        // All four are of one type: two labels swapped in a row below would still compile and show
        // their numbers in each other's place.
        const Ref<BLWText>&vault, &storage, &tokens, &total;
    };
    const Row rows[] = {
        {Strings::ITEM_RSSA, Strings::ITEM_RSSA_TOKEN, VaultLimitA, m_vaultA, m_storageA, m_tokensA, m_totalA},
        {Strings::ITEM_RSSB, Strings::ITEM_RSSB_TOKEN, VaultLimitB, m_vaultB, m_storageB, m_tokensB, m_totalB},
        {Strings::ITEM_RSSC, Strings::ITEM_RSSC_TOKEN, VaultLimitC, m_vaultC, m_storageC, m_tokensC, m_totalC},
        {Strings::ITEM_RSSD, Strings::ITEM_RSSD_TOKEN, VaultLimitD, m_vaultD, m_storageD, m_tokensD, m_totalD},
    };
    const auto& stock = Core::Player().Inventory();
    for (const Row& row : rows) {
        const std::int64_t amount = stock.Num(row.resource), tokens = stock.Num(row.token);
        const std::int64_t limit = Rules::StructureOps::GetVaultLimit(Core::Config(), Core::Player(), row.vaultLimit);
        // With 5000 in stock and a limit of 3000, 3000 are safe and 2000 are not. With 1000 in
        // stock all of it is safe, and the min keeps the rest at 0 instead of -2000.
        const std::int64_t isSafe = std::min(amount, limit);
        row.vault->SetLabel(FormatLargeValue(isSafe));
        row.storage->SetLabel(FormatLargeValue(amount - isSafe));
        row.tokens->SetLabel(FormatLargeValue(tokens));
        // Tokens take no part in the split but count here: 5000 in stock and 200 tokens make 5200.
        row.total->SetLabel(FormatLargeValue(amount + tokens));
    }
}

void ResourcesBreakdownScreen::GetMoreClicked() { HUD::ShowFeatureNotImplemented(); }

}  // namespace Korrin::Client

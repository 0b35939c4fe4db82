/*
 * Buys items and uses them. Both orders first ask a test in ItemOps and change the player after
 * Require has let its answer pass. A used item either starts a boost or is exchanged for the items
 * that its token stands for; others are refused.
 */
#include <array>

#include "Engine/Core/config/Config.h"
#include "Engine/Core/economy/ItemOps.h"
#include "Engine/Core/economy/ShopOps.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Transport/PlayerExt.h"
#include "LocalServer/game/Commands.h"
#include "LocalServer/game/Turn.h"
#include "LocalServer/world/Speeds.h"

namespace Korrin::LocalServer::Commands {

using namespace Engine::Core;
using namespace Transport;

ReplyBuyItem Run(const Turn& turn, const CmdBuyItem& command) {
    const std::string_view item = TextOf(command.item);
    const auto shop = static_cast<ConfigShopType>(command.shop_type);
    if (command.amount < 1) throw KernelError(Status::INVALID_ARGUMENT);
    Require(ItemOps::TestBuyItem(turn.Config(), turn.Player, item, command.amount, shop));
    ShopOps::Purchase(turn.Config(), turn.Player, item, command.amount, false, shop);
    return {.inventory = turn.Inventory()};
}

ReplyUseItem Run(const Turn& turn, const CmdUseItem& command) {
    const std::string_view item = TextOf(command.item);
    Require(ItemOps::TestUseItem(turn.Config(), turn.Player, item, command.amount, command.purchase));
    const ConfigItem& record = *turn.Config().GetItem(item);
    const ImmutableItemCollection used(std::array{ItemAmount(item, command.amount)});
    if (record.Type == ItemType::Boost) {
        const auto& boost = turn.Config().GetBoost(record.Value);
        // Payment comes before the effect: if it throws, no boost is started.
        turn.Pay(used, command.purchase);
        // Several items make one longer boost: three of an hour each give three hours.
        Speeds::Boost(turn.World, turn.Player, boost, boost->Duration * command.amount);
    } else if (const auto conversion = ShopOps::ConvertRssTokenToShopItem(turn.Config(), item)) {
        turn.Pay(used, command.purchase);
        // The yield grows with the number used: if one token gives 100 of something, four give
        // 400.
        turn.Player.Inventory().Add(conversion->GetItems(turn.Config()) * command.amount);
    } else {
        // Whatever needs a target has a command of its own.
        throw KernelError(Status::ITEM_CANNOT_BE_USED);
    }
    return {.inventory = turn.Inventory(), .player = PlayerExt::ToTransportFull(turn.Player)};
}

}  // namespace Korrin::LocalServer::Commands

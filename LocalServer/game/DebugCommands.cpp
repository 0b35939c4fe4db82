#include "Engine/Core/config/Strings.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Transport/ItemCollectionExt.h"
#include "LocalServer/game/Commands.h"
#include "LocalServer/game/Turn.h"

namespace Korrin::LocalServer::Commands {

using namespace Engine::Core;
using namespace Transport;

// Clients send it with every connection. Silent ones are dropped here all the same.
void Run(const Turn&, const CmdHackConfigureTimeouts&) {}

ReplyHackInventory Run(const Turn& turn, const CmdHackInventory& command) {
    const auto added = command.items ? ItemCollectionExt::FromTransport(*command.items) : ItemCollection();
    Inventory& inventory = turn.Player.Inventory();
    if (command.clear_all) inventory.Clear();
    if (command.clear_hc) inventory.Remove(Strings::ITEM_HARD_CURRENCY);
    if (command.clear_rss)
        for (const std::string_view resource : Strings::ITEM_ALL_RESOURCES) inventory.Remove(resource);
    inventory.Add(added);
    return {.inventory = turn.Inventory()};
}

}  // namespace Korrin::LocalServer::Commands

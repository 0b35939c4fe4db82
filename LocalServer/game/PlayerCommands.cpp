#include <algorithm>

#include "Engine/Core/config/Strings.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Transport/PlayerExt.h"
#include "LocalServer/game/Commands.h"
#include "LocalServer/game/Turn.h"

namespace Korrin::LocalServer::Commands {

using namespace Engine::Core;
using namespace Transport;

ReplySetName Run(const Turn& turn, const CmdSetName& command) {
    const PlayerName name{.Name = std::string(TextOf(command.name)), .Discriminant = command.name_discriminant};
    if (name.Name.empty() || name.Name.size() > World::LongestName) throw KernelError(Status::INVALID_PLAYER_NAME);
    Require(PlayerOps::TestSetName(turn.Config(), turn.Player, name.Name, command.purchase));
    if (name.Discriminant && !turn.World.IsFree(name, turn.Player.Id())) throw KernelError(Status::PLAYER_NAME_IN_USE);
    turn.Use(Strings::ITEM_SET_NAME, command.purchase);
    turn.World.Rename(turn.Player, name);
    return {.inventory = turn.Inventory(), .player = PlayerExt::ToTransportFull(turn.Player)};
}

// Clients take their settings from the player, of whom the next news tell.
ReplySetSetting Run(const Turn& turn, const CmdSetSetting& command) {
    const auto known = EnumMembers<PlayerSetting>();
    if (std::ranges::find(known, command.setting, &EnumMember::number) == known.end())
        throw KernelError(Status::INVALID_ARGUMENT);
    turn.Player.Settings().Set(static_cast<PlayerSetting>(command.setting), command.value);
    return {};
}

}  // namespace Korrin::LocalServer::Commands

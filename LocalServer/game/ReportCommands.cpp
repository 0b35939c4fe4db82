#include <algorithm>

#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/combat/CombatReport.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/GameState.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Transport/ArmyExt.h"
#include "Engine/Transport/CombatExt.h"
#include "Engine/Transport/GuildExt.h"
#include "Engine/Transport/HexPosExt.h"
#include "Engine/Transport/ItemCollectionExt.h"
#include "Engine/Transport/MapExt.h"
#include "Engine/Transport/PlayerExt.h"
#include "Engine/Transport/ScoutReportExt.h"
#include "Engine/Transport/UpgradableExt.h"
#include "LocalServer/game/Commands.h"
#include "LocalServer/game/ConfigShelf.h"
#include "LocalServer/game/Turn.h"
#include "LocalServer/game/Views.h"

namespace Korrin::LocalServer::Commands {

using namespace Engine::Core;
using namespace Transport;

ReplyLoad Run(const Turn& turn, const CmdLoad& command) {
    Player& player = turn.Player;
    if (std::ranges::find(Config::SupportedLanguages, TextOf(command.language)) != Config::SupportedLanguages.end())
        player.SetLanguageCode(*command.language);

    auto reply = Views::Own<ReplyLoad>(player);
    reply.map = MapExt::ToTransport(turn.World.Map());
    reply.guilds = GuildExt::GuildsToTransport(turn.State());
    reply.server_timestamp = turn.World.NowSeconds();
    PlayerExt::FillFrom(reply.players, turn.State().Players(), player.Id());
    for (const auto [position, poi] : turn.World.Map().POIs()) reply.pois.push_back(Views::Of(poi));
    for (const auto [id, army] : turn.State().Armies()) reply.armies.push_back(Views::Of(turn.World, army, player));

    if (std::string address = turn.Configs.AddressFor(player.LanguageCode(), TextOf(command.config_hash));
        !address.empty())
        reply.config_url = std::move(address);
    return reply;
}

ReplyGetScoutReport Run(const Turn& turn, const CmdGetScoutReport& command) {
    ReplyGetScoutReport reply{.id = command.id};
    const Guid id = IdFrom(command.id);
    for (const ScoutReportInfo& info : turn.Player.ScoutReportInfos())
        if (info.Id == id) reply.scout_report = Transport::ScoutReportExt::ToTransport(*turn.World.FindScoutReport(id));
    return reply;
}

// There is none while the combat runs: it would tell of a result.
ReplyGetCombatReport Run(const Turn& turn, const CmdGetCombatReport& command) {
    ReplyGetCombatReport reply{.id = command.id};
    if (const auto report = turn.World.Map().TryGetCombatReport(IdFrom(command.id)))
        reply.report = CombatExt::ToTransport(*report);
    return reply;
}

// Only of the player's own guild.
ReplyGetReinforcements Run(const Turn& turn, const CmdGetReinforcements& command) {
    ReplyGetReinforcements reply{.hex_pos = command.hex_pos};
    const HexPos position = HexPosExt::FromTransport(Need(command.hex_pos, "hex_pos"));
    for (const ArmyBase* const army : ArmyOps::GetGuildArmiesInPOI(turn.State(), position, *turn.Player.GuildId()))
        reply.armies.push_back(Views::Of(turn.World, *army, turn.Player));
    return reply;
}

}  // namespace Korrin::LocalServer::Commands

#include "LocalServer/game/Views.h"

#include "Engine/Core/army/ArmyBase.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/world/POI.h"
#include "Engine/Transport/ArmyExt.h"
#include "Engine/Transport/POIExt.h"
#include "LocalServer/world/World.h"

namespace Korrin::LocalServer {

using namespace Transport::ArmyExt;

Objects::Army Views::Of(World& world, const Core::ArmyBase& army, const Core::Player& viewer) {
    if (army.PlayerId() == viewer.Id()) return ArmyToTransportFull(army);
    const bool isOfGuild = world.FindPlayer(army.PlayerId())->GuildId() == viewer.GuildId();
    return isOfGuild ? ArmyToTransportGuild(army) : ArmyToTransportPartial(army);
}

Objects::Poi Views::Of(const Core::POI& poi) {
    Objects::Poi contract = Transport::POIExt::ToTransport(poi);
    contract.creation_time = static_cast<std::int64_t>(poi.CreationTime().Value);
    return contract;
}

}  // namespace Korrin::LocalServer

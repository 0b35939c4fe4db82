// What a player gets to see of something.
#pragma once
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Transport/ArmyExt.h"
#include "Engine/Transport/ItemCollectionExt.h"
#include "Engine/Transport/PlayerExt.h"
#include "Engine/Transport/UpgradableExt.h"
#include "Engine/Transport/contracts/objects/World.h"

namespace Korrin::Engine::Core {
class POI;
}

namespace Korrin::LocalServer {

class World;

namespace Views {

// An owner sees all of an army, the owner's guild most of it, and others where it goes.
Objects::Army Of(World& world, const Engine::Core::ArmyBase& army, const Engine::Core::Player& viewer);
// With its age, which is otherwise told of mines only: a scout's report is about the base that stood there then.
Objects::Poi Of(const Engine::Core::POI& poi);

// All that is the player's own and at home, as far as this reply has a place for it.
template <class Reply>
Reply Own(const Engine::Core::Player& player) {
    using namespace Transport;
    Reply reply;
    if constexpr (requires { reply.player; }) reply.player = PlayerExt::ToTransportFull(player);
    if constexpr (requires { reply.inventory; }) reply.inventory = InventoryExt::ToTransport(player.Inventory());
    if constexpr (requires { reply.structures; }) StructureExt::FillFrom(reply.structures, player.Structures());
    if constexpr (requires { reply.skills; }) reply.skills = SkillExt::SkillsToTransport(player);
    if constexpr (requires { reply.army_unit_skills; })
        reply.army_unit_skills = ArmyUnitSkillExt::ArmyUnitSkillsToTransport(player);
    if constexpr (requires { reply.armies; }) ArmyExt::ArmiesToTransportFull(reply.armies, player.Armies());
    return reply;
}

}  // namespace Views

}  // namespace Korrin::LocalServer

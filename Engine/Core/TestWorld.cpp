/*
 * Builds a fixed game world for tests: a map cleared of the mines it begins with, two guilds,
 * three players with bases, and one mine at a known place. The constructor runs NewState first and
 * then hands the half-built TestWorld to AddPlayer and AddMine, which read its Config, Map and
 * State. Root holds the GameState that the reference members lead into.
 */
#include "Engine/Core/TestWorld.h"

#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/GuildColorSelector.h"
#include "Engine/Core/world/GuildOps.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/MapOps.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core {
namespace {

std::shared_ptr<GameState> NewState(const Config& config) {
    const auto map = std::make_shared<Map>(1);
    MapOps::Initialize(*map, config, "map_0", TestWorld::Now);
    // Must come after Initialize, and before AddMine puts the one mine that tests may count on.
    for (const auto [hexPos, poi] : map->POIs())
        if (poi.Type() == POI::POIType::MiningSpot) map->POIs().Remove(HexPos(hexPos));

    auto state = std::make_shared<GameState>(map);
    GuildColorSelector colors;
    const std::int64_t guildIds[] = {TestWorld::FirstGuild, TestWorld::SecondGuild};
    for (const auto& guild : GuildOps::CreateGuilds(colors, guildIds)) state->Guilds().Add(guild->Id(), guild);
    return state;
}

Player& AddPlayer(TestWorld& world, std::int64_t id, const char* name, std::int64_t guildId, HexPos base) {
    const auto player = PlayerOps::CreatePlayer(world.Config, world.Map, id, guildId, {name, 1}, TestWorld::NowSeconds);
    // The base is placed before the player joins the state, so the position is a given one.
    MapOps::TeleportPlayer(world.Map, *player, base, TestWorld::Now);
    return world.State.Players().Add(id, player);
}

POI& AddMine(TestWorld& world) {
    const auto& mine = world.Config.GetMine("m_rss_a.1");
    return world.Map.PutPOI(std::make_shared<POI>(POI::Values{.Type = POI::POIType::MiningSpot,
                                                              .ConfigID = mine->ID,
                                                              .HexPos = TestWorld::MinePos,
                                                              .CreationTime = TestWorld::Now,
                                                              .Reserves = mine->Reserves,
                                                              .ReservesTime = TestWorld::Now}));
}

}  // namespace

// Members are initialized in the order of their declaration in the header, whatever the order
// here. Config comes first there because NewState reads it, and State and Map come before the
// players and the mine because the helpers use them.
TestWorld::TestWorld()
    : Root(NewState(Config)),
      State(*Root),
      Map(*State.Map()),
      Ann(AddPlayer(*this, AnnId, "Ann", FirstGuild, AnnsBase)),
      Ben(AddPlayer(*this, BenId, "Ben", SecondGuild, BensBase)),
      Cleo(AddPlayer(*this, CleoId, "Cleo", SecondGuild, CleosBase)),
      Mine(AddMine(*this)) {}
TestWorld::~TestWorld() = default;

}  // namespace Korrin::Engine::Core

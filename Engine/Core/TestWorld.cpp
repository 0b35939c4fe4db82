#include "Engine/Core/TestWorld.h"

#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Structure.h"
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
    for (const auto [hexPos, poi] : map->POIs())
        if (poi.Type() == POI::POIType::MiningSpot) map->POIs().Remove(HexPos(hexPos));

    auto state = std::make_shared<GameState>(map);
    GuildColorSelector colors;
    const std::int64_t guildIds[] = {TestWorld::FirstGuild, TestWorld::SecondGuild};
    for (const auto& guild : GuildOps::CreateGuilds(colors, guildIds)) state->Guilds().Add(guild->Id(), guild);
    return state;
}

Player& AddPlayer(TestWorld& world, std::int64_t id, const char* name, std::int64_t guildId, HexPos base) {
    auto player = std::make_shared<Player>(id, Player::Values{.PlayerName = {name, 1}, .GuildId = guildId});
    player->SetBaseHexPos(MapOps::PutPlayerOnMap(world.Map, *player, TestWorld::Now));
    PlayerArmy& home = player->Armies().Add(PlayerArmy::NewBase(id));
    player->Armies().Add(PlayerArmy::NewHospitalized(id));
    for (const auto& [setupId, setup] : world.Config.PlayerSetup) {
        if (setup->Type == PlayerSetupType::Item) player->Inventory().Add(setup->Key, setup->Amount);
        if (setup->Type == PlayerSetupType::Structure)
            player->Structures().Emplace(Guid::Random(), world.Config.GetStructure(setup->Key),
                                         Structure::Values{.StructureSlot = player->Structures().Count()});
        if (setup->Type == PlayerSetupType::ArmyUnits)
            home.Units().Emplace(world.Config.GetArmyUnit(setup->Key), setup->Amount);
        if (setup->Type == PlayerSetupType::Hero) home.Heroes().Emplace(world.Config.GetHero(setup->Key));
        if (setup->Type == PlayerSetupType::DefenceHero) player->SetDefenceHero(setup->Key);
    }
    MapOps::TeleportPlayer(world.Map, *player, base, TestWorld::Now);
    return world.State.Players().Add(id, std::move(player));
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

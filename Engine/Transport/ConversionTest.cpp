#include "Engine/Transport/Conversion.h"

#include "Base/records/Codec.h"
#include "Engine/Core/TestWorld.h"
#include "Engine/Core/army/ArmyOps.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/army/ScoutReportInfo.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/values/CoreError.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Transport/ArmyExt.h"
#include "Engine/Transport/GuildExt.h"
#include "Engine/Transport/ItemCollectionExt.h"
#include "Engine/Transport/MapExt.h"
#include "Engine/Transport/POIExt.h"
#include "Engine/Transport/PlayerExt.h"
#include "Engine/Transport/UpgradableExt.h"
#include "Engine/Transport/contracts/GameMessages.h"

namespace Korrin::Transport {
namespace {

using Core::Duration;
using Core::GameState;
using Core::OutArmy;
using Core::Player;
using Core::POI;
using Core::TestWorld;
using Core::TimePoint;

// What a server tells a player of its whole state.
ReplyLoad ToMessage(const GameState& state, std::int64_t playerId) {
    const Player& player = state.Players().At(playerId);
    ReplyLoad reply{.player = PlayerExt::ToTransportFull(player),
                    .inventory = InventoryExt::ToTransport(player.Inventory()),
                    .map = MapExt::ToTransport(*state.Map()),
                    .guilds = GuildExt::GuildsToTransport(state),
                    .skills = SkillExt::SkillsToTransport(player),
                    .army_unit_skills = ArmyUnitSkillExt::ArmyUnitSkillsToTransport(player)};
    StructureExt::FillFrom(reply.structures, player.Structures());
    PlayerExt::FillFrom(reply.players, state.Players(), playerId);
    POIExt::FillFrom(reply.pois, state.Map()->POIs());
    ArmyExt::ArmiesToTransportFull(reply.armies, player.Armies());
    for (const auto [id, army] : state.Armies()) reply.armies.push_back(ArmyExt::ArmyToTransportFull(army));
    return reply;
}

// What a client makes of it.
std::shared_ptr<GameState> ToState(const ReplyLoad& reply, const Core::Config& config) {
    auto state = std::make_shared<GameState>(MapExt::FromTransport(reply.map.value(), config));
    for (auto poi : POIExt::FromTransport(reply.pois)) state->Map()->PutPOI(poi);
    for (const auto& guild : GuildExt::GuildsFromTransport(reply.guilds)) state->Guilds().Add(guild->Id(), guild);

    const auto me = PlayerExt::FromTransport(reply.player.value(), config);
    me->Inventory().Update(InventoryExt::FromTransport(reply.inventory.value()));
    for (auto structure : StructureExt::StructuresFromTransport(reply.structures, config))
        me->Structures().Add(structure);
    me->Skills().AddRange(SkillExt::SkillsFromTransport(reply.skills, config));
    me->ArmyUnitSkills().AddRange(ArmyUnitSkillExt::ArmyUnitSkillsFromTransport(reply.army_unit_skills, config));
    state->Players().Add(me->Id(), me);
    for (auto player : PlayerExt::PlayersFromTransport(reply.players, config))
        state->Players().Add(player->Id(), player);

    for (auto army : ArmyExt::ArmiesFromTransport(reply.armies, config)) {
        if (auto out = std::dynamic_pointer_cast<OutArmy>(army))
            state->Armies().Add(out->Id(), out);
        else
            me->Armies().Add(std::dynamic_pointer_cast<Core::PlayerArmy>(army));
    }
    return state;
}

// A world in which something goes on everywhere.
struct BusyWorld : TestWorld {
    BusyWorld() {
        Ann.SetCustomData("{}");
        Ann.Boosts().Emplace(Config.GetBoost("bu_army_speed_3600"), 1, 3600);  // ended long ago
        Ann.ScoutReportInfos().Add({Guid::Random(), Now, BensBase, POI::POIType::PlayerBase, TimePoint(5)});
        Ann.Structures()[0].SetTimes(
            {.UpgradeTime = 11, .UpgradeEffort = 12, .UpgradeStart = 13, .UpgradeFinishedAt = 14});
        Ann.Skills()[0].SetTimes({.UpgradeTime = 21, .UpgradeEffort = 22, .UpgradeStart = 23, .UpgradeFinishedAt = 24});
        Ann.ArmyUnitSkills()[0].SetTimes({.UpgradeFinishedAt = 34});
        Map.SetTerritoryController(0, SecondGuild);

        auto& built = Ann.Armies().Add(Core::PlayerArmy::NewBuilt(AnnId));
        built.Units().Emplace(Config.GetArmyUnit("u_truck.1"), 5);
        built.SetStructureId(Ann.Structures()[0].Id());
        built.SetUpgradeState(Core::UpgradeState{Duration(41), Duration(42), TimePoint(43), TimePoint(44)});

        OutArmy& miners = Send(OutArmy::NewTraveling(AnnId, TimePoint(51), Duration(52)), AnnsBase, MinePos);
        miners.Cargo().Add("t_rss_a", 53);
        miners.SetHasArrivedAtPoi(true);
        miners.SetProjectedRecall(TimePoint(54));
        Mine.SetPlayerAndGuild(AnnId, FirstGuild);
        Mine.SetReservesTime(TimePoint(55));
        Mine.SetMinedPerHour(56);

        OutArmy& attackers = Send(OutArmy::NewTraveling(BenId, TimePoint(61), Duration(62)), BensBase, AnnsBase);
        attackers.SetCombatId(Guid::Random());
        Map.TryGetPOI(AnnsBase)->SetCombat(attackers.CombatId());
        OutArmy& scout = Send(OutArmy::NewScout(CleoId, TimePoint(71), Duration(72)), CleosBase, AnnsBase);
        scout.SetRecalled(TimePoint(73));
        scout.SetSpeedupAmount(2);

        for (auto [position, poi] : Map.POIs()) {
            if (poi.Type() != POI::POIType::Outpost) continue;
            poi.SetGuildId(SecondGuild);
            poi.SetContesterId(FirstGuild);
            poi.SetShieldEndTime(TimePoint(81));
            poi.EnableEffect(POI::POIEffect::Shield);
            poi.UpdateContestProgress(FirstGuild, TimePoint(82), Duration(83));
            poi.UpdateContestProgress({}, {}, Duration(84));
        }
    }

    OutArmy& Send(const std::shared_ptr<OutArmy>& army, Core::HexPos from, Core::HexPos to) {
        army->SetOriginHexPos(from);
        army->SetTargetHexPos(to);
        army->Units().Emplace(Config.GetArmyUnit("u_test.1"), 9);
        army->Heroes().CopyFrom(Ann.GetBaseArmy()->Heroes());
        return State.Armies().Add(army->Id(), army);
    }
};

TEST(Conversion, CarriesAWholeGameState) {
    const BusyWorld world;
    const ReplyLoad message = ToMessage(world.State, TestWorld::AnnId);
    const std::string sent = Records::ToBytes(message);
    const auto state = ToState(Records::FromBytes<ReplyLoad>(sent), world.Config);
    EXPECT_TRUE(Records::ToBytes(ToMessage(*state, TestWorld::AnnId)) == sent);

    // What is swapped on the way there would be swapped back.
    const Objects::Structure& structure = message.structures.at(0);
    EXPECT_EQ(structure.upgrade_time, 11);
    EXPECT_EQ(structure.upgrade_effort, 12);
    EXPECT_EQ(structure.upgrade_start, 13);
    EXPECT_EQ(structure.upgrade_finished_at, 14);
    const Objects::Guild& guild = message.guilds.at(0);
    EXPECT_EQ(guild.guild_name, world.State.Guilds().At(TestWorld::FirstGuild).GuildName());
    EXPECT_EQ(guild.max_members, world.State.Guilds().At(TestWorld::FirstGuild).MaxMembers());

    // What is lost on the way there would not be missed.
    EXPECT_EQ(state->Players().Count(), 3);
    EXPECT_EQ(state->Guilds().At(TestWorld::SecondGuild).GuildShortName(),
              world.State.Guilds().At(TestWorld::SecondGuild).GuildShortName());
    const Player& ann = state->Players().At(TestWorld::AnnId);
    EXPECT_EQ(ann.State(), Core::PlayerState::ACTIVE);
    EXPECT_EQ(ann.PlayerName(), world.Ann.PlayerName());
    EXPECT_EQ(ann.DefenceHero(), world.Ann.DefenceHero());
    EXPECT_EQ(ann.Inventory(), world.Ann.Inventory());
    EXPECT_EQ(ann.ScoutReportInfos()[0], world.Ann.ScoutReportInfos()[0]);
    EXPECT_EQ(ann.Structures()[0].Times(), world.Ann.Structures()[0].Times());
    EXPECT_EQ(ann.Structures()[0].StructureSlot(), world.Ann.Structures()[0].StructureSlot());
    EXPECT_EQ(ann.Skills()[0].Times(), world.Ann.Skills()[0].Times());
    EXPECT_EQ(ann.GetArmyOfType(Core::PlayerArmyType::Built)->UpgradeState(),
              world.Ann.GetArmyOfType(Core::PlayerArmyType::Built)->UpgradeState());

    for (const auto [id, army] : world.State.Armies()) {
        OutArmy::Values values = army.GetValues();
        values.InitialTravelStarted = {};  // what an army's owner isn't told
        EXPECT_EQ(state->Armies().At(id).GetValues(), values) << army.ToString();
    }
    const POI& mine = state->Map()->POIs().At(TestWorld::MinePos);
    EXPECT_EQ(mine.CreationTime(), TestWorld::Now);
    EXPECT_EQ(mine.ReservesTime(), TimePoint(55));
    EXPECT_EQ(mine.MinedPerHour(), 56u);
    EXPECT_EQ(state->Map()->GetTerritoryController(0), TestWorld::SecondGuild);
    const auto outposts = std::ranges::count_if(
        state->Map()->POIs(), [](const auto& entry) { return entry.second.ContesterId() == TestWorld::FirstGuild; });
    EXPECT_EQ(outposts, 1);
}

// A message of a whole state would not show what is never written into it.
TEST(Conversion, EveryMemberComesBack) {
    const Core::Config config = Core::Config::TestConfig();
    const std::string id = "0f8fad5b-d9cb-469f-a165-70867728950e", otherId = "7c9e6679-7425-40de-944b-e07fc1f90ae7";
    const Objects::HexPos here{.x = 1, .y = 3};
    const auto expectSame = [](const auto& back, const auto& sent) {
        EXPECT_EQ(Records::ToBytes(back), Records::ToBytes(sent));
    };

    const Objects::Guild guild{.guild_id = 1,
                               .guild_name = "guild",
                               .guild_short_name = "short",
                               .name_discriminant = 2,
                               .guild_type = 1,
                               .color = -3,
                               .max_members = 4};
    expectSame(GuildExt::ToTransport(*GuildExt::FromTransport(guild)), guild);

    const Objects::Map map{
        .id = 1, .config_id = "map_0", .tier = 2, .territory_controllers = {{.id = 3, .guild_id = 4}}};
    expectSame(MapExt::ToTransport(*MapExt::FromTransport(map, config)), map);

    const Objects::Poi mine{.poi_type = 3,
                            .hex_pos = here,
                            .player_id = 4,
                            .guild_id = 5,
                            .config_id = "mine",
                            .creation_time = 6,
                            .reserves = 7,
                            .combat_id = id,
                            .effects = 1,
                            .prev_combat_id = otherId,
                            .reserves_time = 8,
                            .mined_per_hour = 9};
    expectSame(POIExt::ToTransport(*POIExt::FromTransport(mine)), mine);
    const Objects::Poi outpost{.poi_type = 6,
                               .hex_pos = here,
                               .config_id = "outpost",
                               .contester_id = 4,
                               .shield_end_time = 5,
                               .contest_progress = {{.guild_id = 6, .started_at = 7, .remaining = 8}}};
    expectSame(POIExt::ToTransport(*POIExt::FromTransport(outpost)), outpost);

    const Objects::Player player{
        .player_id = 1,
        .base_hex_pos = here,
        .has_set_name = true,
        .guild_id = 4,
        .tier = 5,
        .boosts = {{.config_id = "bu_army_speed_3600", .start_time = 6, .duration = 7}},
        .scout_report_infos = {{.id = id, .created = 8, .hex_pos = here, .poi_type = 3, .poi_created = 9}},
        .creation_time = 10,
        .settings = {{.setting = 11, .value = 1}},
        .player_name = Objects::PlayerName{.name = "Ann", .discriminant = 12},
        .defence_hero = "u_rambo.1",
        .custom_player_data = "{}"};
    expectSame(PlayerExt::ToTransportFull(*PlayerExt::FromTransport(player, config)), player);

    const Objects::Structure structure{.id = id,
                                       .config_id = "b_town_hall.1",
                                       .upgrade_time = 1,
                                       .upgrade_effort = 2,
                                       .upgrade_start = 3,
                                       .upgrade_finished_at = 4,
                                       .slot_number = 5,
                                       .produced = 6,
                                       .collected_at = 7};
    expectSame(StructureExt::ToTransport(*StructureExt::FromTransport(structure, config)), structure);
}

TEST(Conversion, RefusesWhatMakesNoSense) {
    const Core::Config config = Core::Config::TestConfig();
    const std::string id = "0f8fad5b-d9cb-469f-a165-70867728950e";
    const Objects::HexPos here{.x = 1, .y = 1};
    const auto unknown = [](std::string kind, std::string configId) {
        return "Core failure: No config 'Korrin.Engine.Core.Config" + kind + "' for: '" + configId + "'";
    };
    const struct {
        std::string error;
        std::function<void()> read;
    } cases[] = {
        {"The message has no hex_pos", [&] { POIExt::FromTransport(Objects::Poi{}); }},
        {"POI can not be owned by player without guild",
         [&] { POIExt::FromTransport({.hex_pos = here, .player_id = 7}); }},
        {"Negative duration", [&] { POIExt::FromTransport({.hex_pos = here, .creation_time = -1}); }},
        {"Not an id: \"7\"", [&] { POIExt::FromTransport({.hex_pos = here, .combat_id = "7"}); }},
        {unknown("Map", "map_9"), [&] { MapExt::FromTransport({.config_id = "map_9"}, config); }},
        {"The message has no base_hex_pos", [&] { PlayerExt::FromTransport({}, config); }},
        {unknown("Boost", "bu_x"),
         [&] { PlayerExt::FromTransport({.base_hex_pos = here, .boosts = {{.config_id = "bu_x"}}}, config); }},
        {"Not an id: \"\"", [&] { StructureExt::FromTransport({.config_id = "b_town_hall.1"}, config); }},
        {unknown("Structure", ""), [&] { StructureExt::FromTransport({.id = id}, config); }},
        {unknown("Skill", "sk_x.1"), [&] { SkillExt::SkillsFromTransport({{.config_id = "sk_x.1"}}, config); }},
        {"todo", [&] { ArmyExt::FromTransport({.army_id = id, .army_type = 5}, config); }},
        {"todo", [&] { ArmyExt::FromTransport({.army_id = id, .army_type = 12}, config); }},
        {"The message has no target_hex_pos",
         [&] { ArmyExt::FromTransport({.army_id = id, .origin_hex_pos = here, .army_type = 10}, config); }},
        {unknown("ArmyUnit", "u_x.1"),
         [&] { ArmyExt::FromTransport({.army_id = id, .army_units = {{.config_id = "u_x.1"}}}, config); }},
        {unknown("HeroSkill", "hs_x.1"),
         [&] {
             const Objects::Hero hero{.config_id = "u_rambo.1", .skills = {{.config_id = "hs_x.1"}}};
             ArmyExt::FromTransport({.army_id = id, .heroes = {hero}}, config);
         }},
    };
    for (const auto& [error, read] : cases) {
        try {
            read();
            ADD_FAILURE() << "accepted: " << error;
        } catch (const Failure& failure) {
            EXPECT_EQ(failure.what(), error);
        }
    }
}

TEST(Conversion, SequencesConvertInEachLoopAnew) {
    const Core::Config config = Core::Config::TestConfig();
    const std::vector<Objects::Player> players(2, {.base_hex_pos = Objects::HexPos{}});
    const auto sequence = PlayerExt::PlayersFromTransport(players, config);
    const std::vector first(sequence.begin(), sequence.end());
    const std::vector second(sequence.begin(), sequence.end());
    EXPECT_EQ(std::set(first.begin(), first.end()).size() + std::set(second.begin(), second.end()).size(), 4u);
    EXPECT_NE(first, second);

    const Objects::Structure known{.id = ToText(Guid::Random()), .config_id = "b_town_hall.1"};
    const std::vector<Objects::Structure> structures{known, known, {}, known};
    int converted = 0;
    const auto convertAll = [&] {
        for (const auto structure : StructureExt::StructuresFromTransport(structures, config)) converted += !!structure;
    };
    EXPECT_THROW(convertAll(), Core::CoreError);
    EXPECT_EQ(converted, 2);
}

}  // namespace
}  // namespace Korrin::Transport

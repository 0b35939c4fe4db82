/*
 * Runs the player rules against the small world of TestWorld, with its players Ann, Ben and Cleo.
 * Creation is tested with grants chosen by each test and once with the built-in configuration. The
 * other tests change the world step by step and ask again after each change, so the order of their
 * lines matters. The fixture is made anew for each test, so no change reaches the next one.
 */
#include "Engine/Core/player/PlayerOps.h"

#include "Base/Errors.h"
#include "Engine/Core/TestWorld.h"
#include "Engine/Core/army/ArmyUnits.h"
#include "Engine/Core/army/Hero.h"
#include "Engine/Core/army/OutArmy.h"
#include "Engine/Core/army/PlayerArmy.h"
#include "Engine/Core/config/ConfigMap.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/Skill.h"
#include "Engine/Core/player/Structure.h"
#include "Engine/Core/values/CoreError.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/Map.h"
#include "Engine/Core/world/POI.h"

namespace Korrin::Engine::Core {
namespace {

// Holds a world of its own and a shortcut that creates player 31, "Dan", in the first guild.
struct PlayerOpsTest : testing::Test {
    // With these grants and no others.
    std::shared_ptr<Player> CreatePlayer(std::vector<ConfigPlayerSetup> grants) {
        // A copy, so that the configuration of the world keeps its own setup.
        Config config = world.Config;
        config.PlayerSetup = {};
        for (auto& grant : grants) {
            // Two grants can be equal in type and key, so the id is the number of records so far:
            // "0", "1", "2". This also keeps them apart in the table.
            grant.ID = std::to_string(config.PlayerSetup.Size());
            PutRecord(config.PlayerSetup, std::move(grant));
        }
        return PlayerOps::CreatePlayer(config, world.Map, 31, TestWorld::FirstGuild, {.Name = "Dan"},
                                       TestWorld::NowSeconds);
    }

    TestWorld world;
};

TEST_F(PlayerOpsTest, ANewPlayerStandsOnTheMap) {
    // Without grants, what is left is the work of CreatePlayer itself: the given values, an empty
    // base army and a place on the map.
    const auto player = CreatePlayer({});
    EXPECT_EQ(player->State(), PlayerState::ACTIVE);
    EXPECT_EQ(player->Tier(), world.Map.Tier());
    EXPECT_EQ(player->CreationTime(), TestWorld::NowSeconds);
    EXPECT_EQ(player->PlayerName().Name, "Dan");
    // The name given at creation does not count as one the player has set.
    EXPECT_FALSE(player->HasSetName());
    EXPECT_TRUE(player->Inventory().IsEmpty());
    EXPECT_TRUE(player->GetBaseArmy()->Units().Empty());

    const POI* const base = world.Map.TryGetPOI(player->BaseHexPos());
    // Stops the test here, as the next lines use the pointer.
    ASSERT_TRUE(base);
    EXPECT_TRUE(base->IsBaseOf(31));
    EXPECT_EQ(base->GuildId(), TestWorld::FirstGuild);
}

TEST_F(PlayerOpsTest, ANewPlayerGetsWhatIsGranted) {
    using enum PlayerSetupType;
    // Covers each type of grant. Units appear twice to show that they are added up, and the
    // hospital three times to use up its slots.
    const auto player = CreatePlayer({
        {.Type = ArmyUnits, .Key = "u_test.1", .Amount = 10},
        {.Type = ArmyUnits, .Key = "u_test.1", .Amount = 5},
        {.Type = Hero, .Key = "u_rambo.1", .Amount = 1},
        {.Type = DefenceHero, .Key = "u_rambo.1", .Amount = 1},
        {.Type = ArmyUnitSkill, .Key = "u_rocket.1", .Amount = 1},
        {.Type = Skill, .Key = "sk_mining_speed_1.1", .Amount = 1},
        {.Type = Item, .Key = "t_hc", .Amount = 50},
        {.Type = Setting, .Key = "PNArmyReturn", .Amount = 1},
        {.Type = Boost, .Key = "bu_army_speed_3600", .Amount = 1},
        // There is room for two.
        {.Type = Structure, .Key = "b_hospital.0", .Amount = 1},
        {.Type = Structure, .Key = "b_hospital.0", .Amount = 1},
        {.Type = Structure, .Key = "b_hospital.0", .Amount = 1},
    });
    const PlayerArmy& army = *player->GetBaseArmy();
    ASSERT_EQ(army.Units().Count(), 1);
    EXPECT_EQ(army.Units()[0].Amount(), 15);
    ASSERT_EQ(army.Heroes().Count(), 1);
    // The defence hero is stored by its configuration id and so matches the hero granted one line
    // before it.
    EXPECT_EQ(army.Heroes()[0].ConfigId(), player->DefenceHero());
    EXPECT_TRUE(player->GetArmyUnitSkillWithConfigId("u_rocket.1"));
    EXPECT_TRUE(player->GetSkillWithConfigId("sk_mining_speed_1.1"));
    EXPECT_EQ(player->Inventory(), ItemCollection("(t_hc=50)"));
    EXPECT_TRUE(PlayerSettingsExt::PNEnabled(*player, PlayerSetting::PNArmyReturn));
    ASSERT_EQ(player->Boosts().Count(), 1);
    EXPECT_EQ(player->Boosts()[0].StartTime(), TestWorld::NowSeconds);
    EXPECT_EQ(player->Boosts()[0].Duration(), 3600);

    std::vector<std::int32_t> slots;
    // Core:: is needed because `using enum` above brings in an enumerator that is also called
    // Structure.
    for (const Core::Structure& structure : player->Structures()) {
        slots.push_back(structure.StructureSlot());
        EXPECT_EQ(structure.CollectedAt(), TestWorld::NowSeconds);
    }
    // Two hospitals fill the slots 10 and 11. The third finds none free and is added with −1.
    EXPECT_EQ(slots, (std::vector{10, 11, -1}));
}

TEST_F(PlayerOpsTest, TheBuiltInConfigurationGivesEveryStructureASlot) {
    const auto player =
        PlayerOps::CreatePlayer(world.Config, world.Map, 31, TestWorld::FirstGuild, {}, TestWorld::NowSeconds);
    // Counts the structures granted by the built-in setup, so it changes when a structure is added
    // or removed there.
    EXPECT_EQ(player->Structures().Count(), 24);
    for (const Core::Structure& structure : player->Structures())
        EXPECT_GE(structure.StructureSlot(), 0) << structure.ConfigId();
}

TEST_F(PlayerOpsTest, NoPlayerIsCreatedFromUnknownGrantsOrWithoutRoom) {
    // The unknown setting is refused by Grant, while the unknown hero in the next line is refused
    // by the configuration.
    EXPECT_THROW(CreatePlayer({{.Type = PlayerSetupType::Setting, .Key = "PNNothing", .Amount = 1}}), CoreError);
    EXPECT_THROW(CreatePlayer({{.Type = PlayerSetupType::DefenceHero, .Key = "u_nobody.1", .Amount = 1}}), CoreError);

    // A map of radius 0 has a single hex, and the reserved POI takes it. So no place is found and
    // the position comes back as Bad.
    Map full(2, {}, 1, std::make_shared<const ConfigMap>(ConfigMap{.ID = "full", .Radius = 0}));
    full.PutPOI(std::make_shared<POI>(POI::Values{.Type = POI::POIType::Reserved}));
    EXPECT_THROW(PlayerOps::AddToMapAndGuild(world.Ann, full, TestWorld::SecondGuild, TestWorld::Now),
                 InvalidOperation);
}

TEST_F(PlayerOpsTest, NamesHaveNoBlanksAndNothingForeign) {
    for (const char* name : {"", "Ann_01", "#$%&'()*+,-./0189:;=?@AZ[]^_az{|}~"})
        EXPECT_TRUE(PlayerOps::IsValidPlayerName(name)) << name;
    // Besides the forbidden signs this tries control characters at both ends of ASCII, and a
    // letter whose bytes lie outside it.
    for (const char* name : {"Ann 01", "Ann!", "\"Ann\"", "<b>", "A\\n", "`", "Ann\n", "Ann\x7f", "Änn"})
        EXPECT_FALSE(PlayerOps::IsValidPlayerName(name)) << name;
    // The length is given because a plain C string would end before the zero byte, and "Ann" alone
    // is valid.
    EXPECT_FALSE(PlayerOps::IsValidPlayerName(std::string_view("Ann\0", 4)));
}

TEST_F(PlayerOpsTest, ANewNameCostsAnItemOrItsPrice) {
    const struct {
        const char* inventory;
        const char* name;
        bool purchase;
        Status expected;
    } cases[] = {
        {"(t_set_name=1)", "Dan", false, Status::OK},
        {"(t_hc=1000)", "Dan", false, Status::ITEM_NOT_AVAILABLE},
        {"(t_hc=100)", "Dan", true, Status::OK},
        {"(t_hc=99,t_set_name=1)", "Dan", true, Status::CANT_AFFORD_ITEMS},
        {"", "D an", false, Status::INVALID_PLAYER_NAME},
    };
    // SetTo replaces the whole inventory, so no case sees the items of the one before. The two
    // purchases lie on both sides of the price: 100 is enough, 99 is not, even with the item in
    // hand.
    for (const auto& [inventory, name, purchase, expected] : cases) {
        world.Ann.Inventory().SetTo(ItemCollection(inventory));
        EXPECT_EQ(PlayerOps::TestSetName(world.Config, world.Ann, name, purchase), expected) << inventory;
    }

    // What the shop doesn't sell is not for free.
    Config config = world.Config;
    config.ShopItems = {};
    EXPECT_EQ(PlayerOps::TestSetName(config, world.Ann, "Dan", true), Status::CANT_AFFORD_ITEMS);
}

TEST_F(PlayerOpsTest, TheGuildStandsBeforeTheName) {
    world.State.Guilds().At(TestWorld::FirstGuild).SetGuildShortName("USM");
    EXPECT_EQ(PlayerOps::PlayerNameWithGuild(world.State, world.Ann), "(USM) Ann#1");
    // No guild has this id. The name is then shown as if the player had none.
    world.Ann.SetGuildId(99);
    EXPECT_EQ(PlayerOps::PlayerNameWithGuild(world.State, world.Ann), "Ann#1");
    world.Ann.SetGuildId({});
    EXPECT_EQ(PlayerOps::PlayerNameWithGuild(world.State, world.Ann), "Ann#1");
}

TEST_F(PlayerOpsTest, FriendsAreOfOneGuild) {
    EXPECT_FALSE(PlayerOps::AreFriendlyPlayers(world.Ann, world.Ben));
    // This form looks both players up by id; Ben and Cleo share a guild.
    EXPECT_TRUE(PlayerOps::AreFriendlyPlayers(world.State, TestWorld::BenId, TestWorld::CleoId));
    EXPECT_THROW(PlayerOps::AreFriendlyPlayers(world.State, TestWorld::BenId, 99), KeyNotFound);

    // With both guilds removed the two ids are still equal as optionals, but that makes no
    // friends. A player stays friendly to itself even so.
    world.Ben.SetGuildId({});
    world.Cleo.SetGuildId({});
    EXPECT_FALSE(PlayerOps::AreFriendlyPlayers(world.Ben, world.Cleo));
    EXPECT_TRUE(PlayerOps::AreFriendlyPlayers(world.Ben, world.Ben));
}

TEST_F(PlayerOpsTest, PowerCountsWhatIsBuiltAndAHalfOfTheHospital) {
    // Made by hand, so that each source of power has a digit of its own in the sum and a missing
    // or doubled one shows at once. The number after the dot in the id is the level.
    const auto structure = [](const char* id, std::int32_t power) {
        return std::make_shared<const ConfigStructure>(ConfigStructure{.ID = id, .Power = power});
    };
    const auto unit = std::make_shared<const ConfigArmyUnit>(ConfigArmyUnit{.ID = "u_x.1", .Power = 1});
    auto& dan = world.State.Players().Add(31, std::make_shared<Player>(31));
    dan.Structures().Emplace(Guid::Random(), structure("b_x.0", 1'000'000), Structure::Values());
    dan.Structures().Emplace(Guid::Random(), structure("b_x.1", 200'000), Structure::Values());
    dan.Skills().Emplace(std::make_shared<const ConfigSkill>(ConfigSkill{.ID = "sk_x.1", .Power = 30'000}));
    dan.ArmyUnitSkills().Emplace(std::make_shared<const ConfigArmyUnit>(ConfigArmyUnit{.ID = "u_x.2", .Power = 4'000}));
    dan.Armies().Add(PlayerArmy::NewBase(31)).Units().Emplace(unit, 500);
    dan.Armies().Add(PlayerArmy::NewHospitalized(31)).Units().Emplace(unit, 7);
    // As large as the structure of level 0: neither may show up in the power, but these units are
    // what TotalProducedUnits counts.
    dan.Armies().Add(PlayerArmy::NewBuilt(31)).Units().Emplace(unit, 1'000'000);
    const auto out = OutArmy::NewTraveling(31, TestWorld::Now, Duration(10));
    out->Units().Emplace(unit, 60);
    // An army that is out belongs to the game state; the player is found through the id 31 in it.
    world.State.Armies().Add(out->Id(), out);

    world.Config.Consts.HospitalArmyPowerMultiplier = 0.5f;
    // 200,000 for the structure of level 1, 30,000 and 4,000 for the skills, 500 at the base, 60
    // out, and 7 × 0.5 = 3.5, rounded down to 3, from the hospital.
    EXPECT_EQ(PlayerOps::CalculatePlayerPower(world.State, world.Config, dan), 234'563);
    EXPECT_EQ(PlayerOps::TotalProducedUnits(dan), 1'000'000);
    // Dan has no town hall, so the level falls back to 1.
    EXPECT_EQ(PlayerOps::GetPlayerBaseLevel(world.Config, dan), 1);
}

TEST_F(PlayerOpsTest, LimitsGrowWithTheirStructure) {
    // No structure of Ann's contributes to this effect, so there is no id to give.
    EXPECT_EQ(PlayerOps::GetStructureForCapability(world.Config, world.Ann, CapabilityEffect::ArmySpeed), std::nullopt);
    const auto townHall =
        PlayerOps::GetStructureForCapability(world.Config, world.Ann, CapabilityEffect::MaxArmySize).value();
    // Puts another configuration into the same structure. Its id stays, so the one looked up
    // before remains usable.
    const auto levelUp = [&](const Guid& id, const char* configId) {
        world.Ann.GetStructureWithGuid(id)->SetConfig(configId, world.Config.GetStructure(configId));
    };
    EXPECT_EQ(PlayerOps::MaxArmySize(world.Config, world.Ann), 60);
    EXPECT_EQ(PlayerOps::MaxArmiesOut(world.Config, world.Ann), 2);

    levelUp(townHall, "b_town_hall.4");
    levelUp(world.Ann.GetFirstStructureWithRootId("b_combat_tech")->Id(), "b_combat_tech.3");
    // The same calls as before the upgrades: the size goes from 60 to 90 and the number of armies
    // from 2 to 3, without anything being refreshed in between.
    EXPECT_EQ(PlayerOps::MaxArmySize(world.Config, world.Ann), 90);
    EXPECT_EQ(PlayerOps::MaxArmiesOut(world.Config, world.Ann), 3);
    EXPECT_EQ(PlayerOps::GetPlayerBaseLevel(world.Config, world.Ann), 4);
}

TEST_F(PlayerOpsTest, TheDefenceHeroStaysWhileTheBaseIsAttacked) {
    const auto test = [&](const char* hero) { return PlayerOps::TestSetDefenceHero(world.State, world.Ann, hero); };
    EXPECT_EQ(test("u_rambo.1"), Status::OK);
    // The combat is noted at the POI of the base, not in the player.
    world.Map.TryGetPOI(world.Ann.BaseHexPos())->SetCombat(Guid({1}));
    EXPECT_EQ(test("u_rambo.1"), Status::CANT_CHANGE_DEFENCE_HERO);
    // The hero is looked for first, so a missing one is reported although the base is in combat as
    // well.
    EXPECT_EQ(test("u_pilot.1"), Status::HEROES_NOT_AVAILABLE);
    // Nothing stands on this hex, so the position leads to no base.
    world.Ann.SetBaseHexPos({20, 0});
    EXPECT_EQ(test("u_rambo.1"), Status::INVALID_POI);
}

}  // namespace
}  // namespace Korrin::Engine::Core

#include "Engine/Transport/PlayerExt.h"

#include "Engine/Core/TestWorld.h"
#include "Engine/Core/player/ArmyUnitSkill.h"
#include "Engine/Core/player/Boost.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Transport/ItemCollectionExt.h"
#include "Engine/Transport/UpgradableExt.h"

namespace Korrin::Transport {
namespace {

using Core::TestWorld;

TEST(PlayerExt, OnlyMinusOneMeansNoGuild) {
    const Core::Config config = Core::Config::TestConfig();
    const std::pair<std::int64_t, std::optional<std::int64_t>> cases[] = {{-1, {}}, {0, 0}, {7, 7}};
    for (const auto& [id, guild] : cases) {
        const auto player = PlayerExt::FromTransport({.base_hex_pos = Objects::HexPos{}, .guild_id = id}, config);
        EXPECT_EQ(player->GuildId(), guild);
        EXPECT_EQ(PlayerExt::ToTransportPartial(*player).guild_id, id);
    }
}

TEST(PlayerExt, OthersSeeLessOfAPlayer) {
    const TestWorld world;
    world.Ann.Boosts().Emplace(world.Config.GetBoost("bu_army_speed_3600"), TestWorld::NowSeconds, 3600);
    const Objects::Player full = PlayerExt::ToTransportFull(world.Ann);
    EXPECT_EQ(full.defence_hero, world.Ann.DefenceHero());
    EXPECT_EQ(std::ssize(full.boosts), world.Ann.Boosts().Count());
    EXPECT_EQ(full.custom_player_data, std::nullopt);

    std::vector<Objects::Player> others;
    PlayerExt::FillFrom(others, world.State.Players(), TestWorld::BenId);
    ASSERT_EQ(others.size(), 2u);
    EXPECT_EQ(others[0].player_id, TestWorld::AnnId);
    EXPECT_EQ(others[0].player_name.value().name, "Ann");
    EXPECT_EQ(others[0].defence_hero, std::nullopt);
    EXPECT_TRUE(others[0].boosts.empty());
    EXPECT_TRUE(others[0].settings.empty());
}

TEST(PlayerExt, TheLaterOfTwoSettingsHolds) {
    using enum Core::PlayerSetting;
    const std::vector<Objects::PlayerSetting> contracts{{.setting = 10, .value = 1}, {.setting = 20}, {.setting = 10}};
    EXPECT_EQ(PlayerExt::FromTransport(contracts),
              (OrderedMap<Core::PlayerSetting, std::int32_t>{{PNBaseScout, 0}, {PNArmyArrive, 0}}));
}

TEST(InventoryExt, RepeatedItemsAddUp) {
    const Core::Inventory inventory = InventoryExt::FromTransport(
        {.items = {{.item_id = "a", .amount = 5}, {.item_id = "b"}, {.item_id = "a", .amount = 3}}});
    EXPECT_EQ(inventory.ToString(), "(a=8)");
}

TEST(ArmyUnitSkillExt, LevelZeroTravelsOnlyWhileItIsUpgraded) {
    const TestWorld world;
    world.Ann.ArmyUnitSkills().Clear();
    world.Ann.ArmyUnitSkills().Emplace("u_a.0");
    world.Ann.ArmyUnitSkills().Emplace("u_b.0", Core::UpgradeTimes{.UpgradeFinishedAt = 1});
    world.Ann.ArmyUnitSkills().Emplace("u_c.1");
    std::string sent;
    for (const auto& contract : ArmyUnitSkillExt::ArmyUnitSkillsToTransport(world.Ann)) sent += *contract.config_id;
    EXPECT_EQ(sent, "u_b.0u_c.1");
}

}  // namespace
}  // namespace Korrin::Transport

/*
 * Checks how the starting guilds are made, how a guild's leader and totals follow from its
 * players, and which guild a new player joins. The leader and members are worked out from the
 * players at each question, so a test moves a player and simply asks again. The allocator test
 * builds small game states of its own from a table of limits and member counts.
 */
#include "Engine/Core/world/GuildOps.h"

#include "Engine/Core/TestWorld.h"
#include "Engine/Core/player/Player.h"
#include "Engine/Core/player/PlayerOps.h"
#include "Engine/Core/world/Guild.h"
#include "Engine/Core/world/GuildAllocator.h"
#include "Engine/Core/world/GuildColorSelector.h"

namespace Korrin::Engine::Core {
namespace {

TEST(GuildOpsTest, NamesAndColoursTheFirstGuilds) {
    std::vector<std::int64_t> ids(16);
    std::iota(ids.begin(), ids.end(), 100);
    GuildColorSelector colors;
    const auto guilds = GuildOps::CreateGuilds(colors, ids);
    ASSERT_EQ(guilds.size(), 16);
    for (std::int16_t i = 0; i < 16; ++i) {
        const Guild& guild = *guilds[static_cast<std::size_t>(i)];
        EXPECT_EQ(guild.Id(), 100 + i);
        EXPECT_EQ(guild.Color(), i);
        EXPECT_EQ(guild.MaxMembers(), 25);
    }
    EXPECT_EQ(guilds.front()->GuildShortName(), "USM");
    EXPECT_EQ(guilds.back()->GuildName(), "Batteries Not Included");

    // The seventeenth id has no name left. EXPECT_DEATH runs the call in a child process, so the
    // test itself goes on.
    ids.push_back(0);
    EXPECT_DEATH(GuildOps::CreateGuilds(colors, ids), "Not enough guild names!");
}

TEST(GuildOpsTest, AsksTheMembers) {
    TestWorld world;
    const GameState& state = world.State;
    EXPECT_EQ(GuildOps::GetGuildLeader(state, TestWorld::SecondGuild), &world.Ben);
    EXPECT_THAT(GuildOps::GetGuildMembers(state, TestWorld::SecondGuild),
                testing::ElementsAre(&world.Ben, &world.Cleo));
    EXPECT_EQ(GuildOps::GetGuildMemberCount(state, TestWorld::SecondGuild), 2);
    EXPECT_EQ(GuildOps::GetGuildBaseLevelSum(state, world.Config, TestWorld::SecondGuild),
              2 * PlayerOps::GetPlayerBaseLevel(world.Config, world.Ben));
    EXPECT_EQ(GuildOps::CalculateGuildPower(state, world.Config, TestWorld::SecondGuild),
              2 * PlayerOps::CalculatePlayerPower(state, world.Config, world.Ben));

    // Nobody is stored as leader: once Ben, the first of this guild's players, has left, Cleo is
    // the first.
    world.Ben.SetGuildId(std::nullopt);
    EXPECT_EQ(GuildOps::GetGuildLeader(state, TestWorld::SecondGuild), &world.Cleo);
    EXPECT_EQ(GuildOps::GetGuildLeader(state, 0), nullptr);
}

// `members` of two guilds, and the number of the one that the next player joins.
TEST(GuildAllocatorTest, FillsGuildsEvenly) {
    // The share of places taken decides, not the head count or the places left: 5 of 25 and 2 of
    // 10 are both a fifth, and the tie goes to the first guild, while 1 of 10 beats 5 of 25. A
    // full guild is passed over, and so is one with a limit of 0. A 0 in `joins` means no guild at
    // all.
    const struct {
        std::int32_t limits[2], members[2];
        std::int64_t joins;
    } cases[] = {
        {{25, 10}, {0, 0}, 1}, {{25, 10}, {5, 2}, 1}, {{25, 10}, {5, 1}, 2},
        {{2, 10}, {2, 9}, 2},  {{2, 10}, {2, 10}, 0}, {{0, 10}, {0, 9}, 2},
    };
    for (const auto& [limits, members, joins] : cases) {
        const auto state = std::make_shared<GameState>();
        std::int64_t playerId = 0;
        for (const std::int64_t id : {1, 2}) {
            state->Guilds().Add(id, std::make_shared<Guild>(id, Guild::Values{.MaxMembers = limits[id - 1]}));
            for (std::int32_t i = 0; i < members[id - 1]; ++i) {
                // Runs on through both guilds, since their players share one dictionary and need
                // different ids.
                ++playerId;
                state->Players().Add(playerId, std::make_shared<Player>(playerId, Player::Values{.GuildId = id}));
            }
        }
        const Guild* const joined = GuildAllocator::FindLeastFull(*state);
        EXPECT_EQ(joined ? joined->Id() : 0, joins) << members[0] << " " << members[1];
    }
}

TEST(GuildAllocatorTest, KnowsEveryPlayersGuild) {
    TestWorld world;
    // One player without a guild makes the whole search fail; she is not just left out of the
    // count.
    world.Ann.SetGuildId(std::nullopt);
    EXPECT_THROW(GuildAllocator::FindLeastFull(world.State), InvalidOperation);
}

}  // namespace
}  // namespace Korrin::Engine::Core

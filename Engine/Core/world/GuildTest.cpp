/*
 * Checks that a guild takes over newer values yet keeps its own discriminant, and that colours are
 * handed out from the smallest free one.
 */
#include "Engine/Core/world/Guild.h"

#include "Base/Errors.h"
#include "Engine/Core/world/GuildColorSelector.h"

namespace Korrin::Engine::Core {

TEST(GuildTest, TakesOverANewerCopyButItsDiscriminant) {
    Guild guild(1, {.GuildName = "Old", .NameDiscriminant = 3});
    // From a clean state, the Modified at the end can only come from Update.
    guild.SetClean();
    guild.Update(Guild(1, {.GuildName = "New", .NameDiscriminant = 4, .GuildShortName = "NEW", .Color = 2}));
    EXPECT_EQ(guild.GuildName(), "New");
    EXPECT_EQ(guild.GuildShortName(), "NEW");
    EXPECT_EQ(guild.Color(), 2);
    EXPECT_EQ(guild.NameDiscriminant(), 3);
    EXPECT_EQ(guild.State(), ObjectModel::EntityState::Modified);
}

TEST(GuildColorSelectorTest, HandsOutTheSmallestFreeColour) {
    const std::int16_t used[] = {3, 0};
    GuildColorSelector colors(used);
    for (const std::int16_t expected : {1, 2, 4, 5}) EXPECT_EQ(colors.Next(), expected);

    colors.Free(4);
    colors.Free(2);
    colors.Free(9);  // was never handed out
    // 2 and 4 are free again, but 9 must not come ahead of 6.
    for (const std::int16_t expected : {2, 4, 6}) EXPECT_EQ(colors.Next(), expected);

    EXPECT_EQ(GuildColorSelector().Next(), 0);
    // An empty list is refused, while the default constructor starts with no colour used.
    EXPECT_THROW(GuildColorSelector(std::span<const std::int16_t>()), InvalidOperation);
}

}  // namespace Korrin::Engine::Core

#include "Engine/Core/player/Player.h"

namespace Korrin::Engine::Core {

TEST(PlayerTest, SaysWhoItIs) {
    EXPECT_EQ(Player(7).ToString(), "Korrin.Engine.Core.Player[7:0,1:]");
    EXPECT_EQ(Player(7, {.BaseHexPos = {4, -2}, .GuildId = 12}).ToString(), "Korrin.Engine.Core.Player[7:4,-2:12]");
}

}  // namespace Korrin::Engine::Core

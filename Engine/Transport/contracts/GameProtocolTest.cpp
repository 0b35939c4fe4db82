#include "Engine/Transport/contracts/GameProtocol.h"

namespace Korrin::Transport {

// That none of their messages is missing is for SchemaTest.cpp.
TEST(GameProtocol, HoldsTheMessagesOfEachService) {
    const auto& protocol = GameProtocol();
    EXPECT_EQ(protocol.at(0)->FullName(), "Korrin.Transport.CmdLoad");
    EXPECT_EQ(protocol.at(999)->FullName(), "Korrin.Transport.Error");
    EXPECT_EQ(protocol.at(2003)->FullName(), "Korrin.Transport.CmdHackKickMe");
    EXPECT_EQ(protocol.at(4001)->FullName(), "Korrin.Transport.CmdSendChat");
    EXPECT_EQ(protocol.at(3023)->FullName(), "Korrin.Transport.Sys.MapCreated");
    EXPECT_FALSE(protocol.contains(3013));

    EXPECT_EQ(ServerFramework::CreateProtocol(GameMessages(), "Korrin.Transport.Sys").size(), 22u);
}

}  // namespace Korrin::Transport

#include "ServerFramework/Base/QueryId.h"

namespace ServerFramework {

TEST(QueryId, HoldsWhoAskedAndItsNumber) {
    QueryID32 id{0x80000011};
    EXPECT_EQ(ToText(id), "S17");
    EXPECT_EQ(ToText(QueryID32{5}), "C5");
    id.SetSequence(0xFFFFFFFF);
    EXPECT_EQ(id.Sequence(), 0x7FFFFFFFu);
    EXPECT_EQ(id.Entity(), ConnectionEntity::SERVER);
    id.SetEntity(ConnectionEntity::CLIENT);
    EXPECT_EQ(id.wire, 0x7FFFFFFFu);

    QueryID64 wide{0xABCD00000003};
    wide.SetSequence(4);
    EXPECT_EQ(wide.wire, 0xABCD00000004u);
    wide.SetEntity(ConnectionEntity::SERVER);
    EXPECT_EQ(wide.wire, 0x80000004u);
}

}  // namespace ServerFramework

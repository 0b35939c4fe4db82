#include "Base/Output.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <array>
#include <csignal>

namespace Korrin {

TEST(Output, MayGoUnread) {
    std::signal(SIGPIPE, SIG_DFL);  // whoever started this may have ignored it already
    OutliveReaders();
    std::array<int, 2> ends{};
    ASSERT_EQ(pipe(ends.data()), 0);
    close(ends[0]);
    EXPECT_EQ(write(ends[1], "heard?", 6), -1);
    close(ends[1]);
}

}  // namespace Korrin

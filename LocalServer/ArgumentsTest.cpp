#include "LocalServer/Arguments.h"

#include <gtest/gtest.h>

namespace Korrin::LocalServer {
namespace {

TEST(ArgumentsTest, AnOptionIsNoValueOfAnother) {
    char program[] = "Korrin", login[] = "--login", debug[] = "--debug", seed[] = "--seed", number[] = "-1";
    char* given[]{program, login, debug, seed, number, nullptr};
    Arguments arguments(given);
    EXPECT_THROW(arguments.TakeText("--login"), ArgumentError);
    EXPECT_EQ(arguments.TakeNumber<int>("--seed"), -1);
}

}  // namespace
}  // namespace Korrin::LocalServer

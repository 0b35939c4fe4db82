#include "Client/account/LoginSetup.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace Korrin::Client {
namespace {

TEST(LoginSetupTest, NamesOfOthersBecomeOurs) {
    const std::pair<std::string_view, Login::Text> cases[]{
        {"Ada_1", "Ada_1"}, {"A. L!", "AL"}, {"Zoë – Łódź 9", "ZoëŁódź9"}, {"\U0001F600é", "é"}, {"  \t", {}},
        {"", {}},           {"!!", ""}};
    for (const auto& [given, expected] : cases) EXPECT_EQ(SanitizeUserName(given), expected) << given;
}

}  // namespace
}  // namespace Korrin::Client

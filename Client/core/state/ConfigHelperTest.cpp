/*
 * Checks that a bad colour is logged and skipped while its neighbours are kept, and that a missing
 * list comes out empty.
 */
#include "Client/core/state/ConfigHelper.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Base/Log.h"
#include "Engine/Core/config/ConfigMap.h"

namespace Korrin::Client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(ConfigHelperTest, LeavesOutWhatIsNoColor) {
    std::vector<std::string> errors;
    const LogHook hook = HookLog([&](const LogRecord& record) { errors.emplace_back(record.text); });
    // The fourth pair of digits is the opacity: 80 is 128 of 255. Six digits alone give full
    // opacity.
    const auto colors = ConfigHelper::GetGuildColors({.GuildColors = R"({"colors": ["FF0000", "red?", "00FF0080"]})"});
    EXPECT_THAT(colors.colors, ElementsAre(Platform::Color(1, 0, 0, 1), Platform::Color::FromBytes(0, 255, 0, 128)));
    EXPECT_THAT(colors.secondary, IsEmpty());
    EXPECT_THAT(errors, ElementsAre("Invalid guild color: red?"));
}

}  // namespace
}  // namespace Korrin::Client

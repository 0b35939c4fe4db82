#include "Client/account/CloudSession.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <limits>

#include "Engine/Transport/contracts/LoginMessages.h"

namespace Korrin::Client::CloudSession {
namespace {

TEST(CloudSessionTest, AccessIsRenewedInTimeAndNeverWithoutAPause) {
    const DateTime now = DateTime::FromUnix(1'700'000'000);
    const std::pair<std::int64_t, std::int64_t> cases[]{{3600, 2880}, {604'801, 483'840}, {0, 30}, {-5, 30}, {1, 30}};
    for (const auto& [expiresIn, seconds] : cases)
        EXPECT_EQ(ComputeNextRefresh({.expires_in = expiresIn}, now).UnixSeconds() - now.UnixSeconds(), seconds);
    EXPECT_GT(ComputeNextRefresh({.expires_in = std::numeric_limits<std::int64_t>::max()}, now), now);
}

}  // namespace
}  // namespace Korrin::Client::CloudSession

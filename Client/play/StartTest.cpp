// The start, and all that can keep a player from it.
#include "Client/play/Journey.h"

namespace Korrin::Client {
namespace {

using Protobuf::Shared::SessionStatus;

int CountRequests(PlayedGame& game, std::string_view path) {
    return static_cast<int>(std::ranges::count_if(game.server->Http().Requests(),
                                                  [&](const auto& request) { return request.path.starts_with(path); }));
}

TEST_F(Journey, StandsInTheBaseASecondTimeWithoutADownload) {
    Start();
    See("Base");
    const std::int64_t player = Core::Player().Id();
    EXPECT_EQ(CountRequests(*this, "/config/"), 1);

    Start();
    EXPECT_EQ(Core::Player().Id(), player);
    EXPECT_EQ(CountRequests(*this, "/config/"), 1);
}

}  // namespace
}  // namespace Korrin::Client

#include "LocalServer/Accounts.h"

#include <gmock/gmock.h>

#include "Base/TestClock.h"
#include "Engine/Core/player/Player.h"
#include "LocalServer/GameConfig.h"
#include "LocalServer/world/World.h"

namespace Korrin::LocalServer {
namespace {

using namespace Protobuf::Login;
using Protobuf::Shared::SessionStatus;

struct AccountsTest : testing::Test {
    static Identifier Device(const std::string& secret) { return {.verification = secret}; }
    static Identifier Facebook(const std::string& id, const std::string& token = {}) {
        Identifier identifier{.provider_type = ProviderType::Facebook, .auth_id = id, .auth_token = token};
        if (token.empty()) identifier.verification = FacebookRequest{.access_token = "proof"};
        return identifier;
    }
    LoginResponse LogIn(std::vector<Identifier> identifiers, std::optional<std::uint64_t> preferred = {}) {
        return accounts.Login({.identifiers = std::move(identifiers), .preferred_user_id = preferred});
    }
    static std::uint64_t PlayerOf(const LoginResponse& response) {
        return static_cast<std::uint64_t>(response.user_id.value());
    }

    TestClock time;
    World world{GameConfig(), time, 1};
    Accounts accounts{world};
};

TEST_F(AccountsTest, KnowsPlayersByTheirIdentities) {
    const LoginResponse ann = LogIn({Device("a")});
    EXPECT_EQ(PlayerOf(LogIn({Device("a")})), PlayerOf(ann));
    EXPECT_NE(PlayerOf(LogIn({Device("b")})), PlayerOf(ann));

    for (const std::string& name : {std::string("two words\n"), std::string(31, 'x')}) {
        const auto named = accounts.Login({.identifiers = {Device(name)}, .initial_user_name = name});
        EXPECT_EQ(world.FindPlayer(*named.user_id)->PlayerName().Name, "Player");
    }

    EXPECT_EQ(LogIn({}).status, SessionStatus::NoValidIdentifiers);
    EXPECT_EQ(LogIn({Device("")}).status, SessionStatus::NoValidIdentifiers);
    EXPECT_EQ(LogIn({Facebook("ann", "a token that nobody gave")}).status, SessionStatus::NoValidIdentifiers);
    EXPECT_EQ(accounts.Login({.identifiers = {Device("c")}, .disable_create = true}).status,
              SessionStatus::NoAccountFound);
}

TEST_F(AccountsTest, TakesNoMorePlayersThanAClientCanLoad) {
    Accounts small(world, 1);
    const LoginRequest ann{.identifiers = {Device("a")}}, ben{.identifiers = {Device("b")}};
    EXPECT_EQ(small.Login(ann).status, SessionStatus::Success);
    EXPECT_EQ(small.Login(ben).status, SessionStatus::NoCapacity);
    EXPECT_EQ(small.Login(ann).status, SessionStatus::Success);
}

TEST_F(AccountsTest, LinksIdentitiesAndAsksWhereTheyDisagree) {
    const std::uint64_t ann = PlayerOf(LogIn({Device("a")})), ben = PlayerOf(LogIn({Device("b"), Facebook("ben")}));
    const auto link = [&](std::uint64_t player, const char* device, const char* id) {
        return accounts.Link(
            {.player_id = player, .existing_identifiers = {Device(device)}, .new_identifier = Facebook(id)});
    };
    EXPECT_EQ(link(ann, "b", "ann").status, LinkStatus::BadIdentifier) << "that is not Ann's device";
    const LinkResponse linked = link(ann, "a", "ann");
    EXPECT_EQ(linked.status, LinkStatus::Success);
    EXPECT_EQ(PlayerOf(LogIn({Facebook("ann", linked.auth_token.value())})), ann);
    EXPECT_EQ(LogIn({Facebook("ann", "another token")}).status, SessionStatus::NoValidIdentifiers);
    const LinkResponse conflict = link(ann, "a", "ben");
    EXPECT_EQ(conflict.status, LinkStatus::Conflict);
    EXPECT_EQ(conflict.conflicting_accounts.size(), 2u);

    const LoginResponse both = LogIn({Device("a"), Facebook("ben")});
    EXPECT_EQ(both.status, SessionStatus::AccountConflict);
    ASSERT_EQ(both.conflicting_accounts.size(), 2u);
    EXPECT_FALSE(both.user_id);
    EXPECT_EQ(PlayerOf(LogIn({Device("a"), Facebook("ben")}, ben)), ben);
    EXPECT_EQ(PlayerOf(LogIn({Device("a")})), ben) << "the device has changed hands";
}

TEST_F(AccountsTest, TakesIdentitiesOffButNotTheLastOne) {
    const std::uint64_t ann = PlayerOf(LogIn({Device("a"), Facebook("ann")})), ben = PlayerOf(LogIn({Device("b")}));
    EXPECT_FALSE(accounts.Unlink({.player_id = ben, .identifier = Facebook("ann")}));
    EXPECT_TRUE(accounts.Unlink({.player_id = ann, .identifier = Facebook("ann")}));
    EXPECT_FALSE(accounts.Unlink({.player_id = ann, .identifier = Device("a")}));
    EXPECT_NE(PlayerOf(LogIn({Facebook("ann")})), ann);
}

}  // namespace
}  // namespace Korrin::LocalServer

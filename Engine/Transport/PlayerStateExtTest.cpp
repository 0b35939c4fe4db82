/*
 * Checks which session status each kicked state gives, and which statuses count as a successful
 * login.
 */
#include "Engine/Transport/PlayerStateExt.h"

#include "Base/Errors.h"
#include "Engine/Transport/LoginResponseExt.h"

namespace Korrin::Transport {
namespace {

using Engine::Core::PlayerState;
using Protobuf::Shared::SessionStatus;

TEST(PlayerStateExt, NamesTheKickedStatesByNameNotByNumber) {
    EXPECT_EQ(PlayerStateExt::ToSessionStatus(PlayerState::KICKED_BY_AUTOMATION), SessionStatus::KickedByAutomation);
    EXPECT_EQ(PlayerStateExt::ToSessionStatus(PlayerState::KICKED_BY_PLAYER), SessionStatus::KickedByPlayer);
    EXPECT_EQ(PlayerStateExt::ToSessionStatus(PlayerState::KICKED_BY_ADMIN), SessionStatus::KickedByAdmin);
    try {
        PlayerStateExt::ToSessionStatus(PlayerState::BANNED);
        // Reached only when nothing was thrown. It records the failure without throwing, so the
        // handler below doesn't run for it.
        ADD_FAILURE() << "a banned player has no such status";
    } catch (const ArgumentError& error) {
        // The text holds the state's name, so FormatText has to print the enum by name.
        EXPECT_STREQ(error.what(), "Don't know how to convert BANNED");
    }
}

TEST(LoginResponseExt, SucceedsWithTheStatusesThatConnect) {
    std::string successful;
    // Walks the whole enum, so a new status that counts as successful changes the string and fails
    // the test.
    for (const EnumMember& status : EnumMembers<SessionStatus>())
        if (LoginResponseExt::IsSuccessful({.status = static_cast<SessionStatus>(status.number)}))
            successful += std::string(status.name) + " ";
    // Each name is followed by a space, also the last one, and the order is that of EnumMembers.
    EXPECT_EQ(successful, "Success KickedByAutomation KickedByAdmin KickedByPlayer ");
    EXPECT_TRUE(LoginResponseExt::IsSuccessful({}));
}

}  // namespace
}  // namespace Korrin::Transport

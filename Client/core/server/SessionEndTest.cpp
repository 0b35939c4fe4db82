/*
 * Checks what the player is told when a session ends, at login and in the running game, by the
 * title and button of the popup on the screen. The fixture starts each test with a reload. The
 * first test calls TellAtLogin and TellInGame directly, row by row. The other two let the local
 * server kick the player, so that the end of the session comes in over the network and has to lead
 * to the right popup, whatever is shown already.
 */
#include "Client/core/server/SessionEnd.h"

#include "Base/Log.h"
#include "Client/core/Components.h"
#include "Client/core/GenericPopup.h"
#include "Client/core/TestGame.h"

namespace Korrin::Client {
namespace {

using SessionEnd::SessionStatus;

struct SessionEndTest : TestGame {
    SessionEndTest() : TestGame(AddCoreComponents) { Core::StartReload(); }

    // Looks at the topmost screen alone: a popup that lies beneath another screen doesn't count as
    // told.
    bool IsTold() { return BLWScreenManager::TopmostID() == ScreenID::GenericPopup; }
};

TEST_F(SessionEndTest, EachReasonCanBeReadAndAnswered) {
    struct Told {
        std::string_view title, button;  // none: nothing is told
    };
    const Told nothing{}, error{"That doesn't work", "Reload"}, maintenance{"Under Maintenance", "Reload"},
        banned{"You have been banned", "Contact us"}, update{"Update Required", "Go to store"},
        other{"Different device connected", "Reload"}, kicked{"You have been kicked", "Reload"},
        kickedBefore{"You have been kicked", "Continue"};
    // The same status may be told differently in the two places: KickedByAdmin offers "Continue"
    // at login, but "Reload" in the game, and AccountConflict is silent at login and an error in
    // the game.
    struct Row {
        SessionStatus status;
        Told atLogin, inGame;
    };
    const Row rows[]{
        {SessionStatus::Success, nothing, error},
        {SessionStatus::KickedByAutomation, kickedBefore, kicked},
        {SessionStatus::KickedByAdmin, kickedBefore, kicked},
        {SessionStatus::KickedByPlayer, kickedBefore, kicked},
        {SessionStatus::Banned, banned, banned},
        {SessionStatus::Maintenance, maintenance, maintenance},
        {SessionStatus::UpdateRequired, update, update},
        {SessionStatus::SimultaneousLogin, other, other},
        {SessionStatus::NoValidIdentifiers, error, error},
        {SessionStatus::NoAccountFound, error, error},
        {SessionStatus::AccountConflict, nothing, error},
        {SessionStatus::ClientTooNew, maintenance, error},
        {SessionStatus::NoCapacity, error, error},
        {SessionStatus::LoginPending, error, error},
        {SessionStatus::OstrelFailure, error, nothing},
        {SessionStatus::UnrecognizedResponse, error, nothing},
        {SessionStatus::BenchmarkBoundary, error, error},
        {SessionStatus::UnknownError, error, maintenance},
        {static_cast<SessionStatus>(99), error, error},
    };
    // A failed ASSERT leaves only this lambda, so the loop goes on with the next case.
    const auto expect = [&](const Told& told) {
        Step();
        ASSERT_EQ(IsTold(), !told.title.empty());
        if (!IsTold()) return;
        EXPECT_TRUE(hand.Sees(told.title)) << told.title;
        EXPECT_TRUE(hand.Sees(told.button)) << told.button;
        // Without this the popup would still be on top in the next case, and one that expects
        // silence, such as AccountConflict at login, would fail.
        BLWScreenManager::HideAllScreens();
    };
    for (const Row& row : rows) {
        SCOPED_TRACE(static_cast<int>(row.status));
        SessionEnd::TellAtLogin(row.status);
        expect(row.atLogin);
        SessionEnd::TellInGame(row.status);
        expect(row.inGame);
    }
}

// Nobody hears why, as while the terms are shown. What the popup says already is nothing that leads on.
TEST_F(SessionEndTest, ASessionThatEndsWithoutAWordIsTold) {
    // What may be on the screen when the kick arrives: nothing new, a question about something
    // else, or a reason that was told at login.
    const std::function<void()> before[]{[] {}, [] { GenericPopup::Ask("Leave the game?", "", [] {}); },
                                         [] { SessionEnd::TellAtLogin(SessionStatus::KickedByAdmin); }};
    for (const auto& show : before) {
        Core::StartReload();
        LogIn();
        EXPECT_TRUE(Until([&] { return network.IsConnected(); }));
        show();
        // The kick carries SimultaneousLogin, yet the text awaited is the general one and not
        // "Different device connected".
        server.Kick(Core::Player().Id(), SessionStatus::SimultaneousLogin);
        EXPECT_TRUE(Until([&] { return hand.Sees("Something went wrong. Reload to play on."); }));
        hand.Tap("Reload");
    }
}

// Also when both come at once, and nobody may hear anything before.
TEST_F(SessionEndTest, WhatSaysMoreStays) {
    const LogHook listening = HookLog([](const LogRecord& record) {
        EXPECT_LT(record.level, LogLevel::Warning) << record.text;  // an end is no fault
    });
    // While dispatching is paused, the end of the session is known to the network but nothing is
    // told. Once it goes on, a single Step has to handle whatever has piled up, and the popup with
    // the reason must be the one that is seen.
    network.SetPauseDispatching(true);
    server.Kick(Core::Player().Id(), SessionStatus::Maintenance);
    EXPECT_TRUE(Until([&] { return network.IsSessionEnded(); }));
    EXPECT_FALSE(IsTold());
    network.SetPauseDispatching(false);
    Step();
    EXPECT_TRUE(hand.Sees("Under Maintenance"));
}

}  // namespace
}  // namespace Korrin::Client

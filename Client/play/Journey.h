// A player's way through the whole game, from the finger to the server and back. It reads as the player would tell it:
//
//     TEST_F(Journey, RaisesTheEmbassy) {
//         Start();
//         Tap("b_embassy");
//         hand.Tap("Upgrade");
//         See("Popup");                  // build/pictures/RaisesTheEmbassy/1-Popup.png
//         Pass(60s);
//         EXPECT_EQ(...Me()...);
//     }
//
// At its end nothing has been logged as an error but what it expects.
#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "Base/Log.h"
#include "Client/core/Core.h"
#include "Client/play/PlayedGame.h"
#include "Engine/Core/player/Player.h"

namespace Korrin::Client {

using namespace std::chrono_literals;

class Journey : public testing::Test, public PlayedGame {
protected:
    explicit Journey(const LocalServer::GameServer::Settings& world = {.HasComputerPlayers = false})
        : PlayedGame(std::string("build/pictures/") + testing::UnitTest::GetInstance()->current_test_info()->name(),
                     world) {}
    void TearDown() override {
        if (HasFailure() && IsOpen()) See("Failed");
        Close();
        m_hook.reset();
        EXPECT_THAT(m_errors, testing::Each(testing::AnyOfArray(m_expected)));
    }

    // An error whose text has this in it belongs to the journey.
    void ExpectError(const std::string& part) { m_expected.push_back(testing::HasSubstr(part)); }

private:
    std::vector<std::string> m_errors;
    std::vector<testing::Matcher<std::string>> m_expected{testing::Eq("")};
    LogHook m_hook = HookLog([this](const LogRecord& record) {
        if (record.level >= LogLevel::Error) m_errors.emplace_back(record.text);
    });
};

}  // namespace Korrin::Client

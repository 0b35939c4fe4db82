// For tests: the real library with a new account in an empty folder, and what was logged on both sides of it.
#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <vector>

#include "Base/Log.h"
#include "Base/TestFolder.h"
#include "CloudSdk/Application.h"
#include "CloudSdk/session/Session.h"

namespace Nimbo {

class CloudTest : public testing::Test {
protected:
    CloudTest() {
        Application::InitializeWithPath(folder.Path());
        Application::SetLogger([this](const std::string& line) { logged.push_back(line); });
        Application::DisableInternalLogger();
        Korrin::SetLogLevel(Korrin::LogLevel::Critical);
    }
    ~CloudTest() override {
        Korrin::SetLogLevel(Korrin::LogLevel::Warning);
        Application::SetLogger(nullptr);
        Application::Update();  // what is still to be answered doesn't reach the next test
    }

    // One that belongs to the account's player.
    std::shared_ptr<Session> OpenSession() {
        const IdentitySessionParameters parameters;
        const auto session = Session::New(parameters);
        session->Attach([] { return "login data"; }, [](Session::ErrorCode error) { FAIL() << ToText(error); });
        Application::Update();
        return session;
    }

    Korrin::TestFolder folder;
    std::vector<std::string> logged;

private:
    Korrin::LogHook m_hook =
        Korrin::HookLog([this](const Korrin::LogRecord& record) { logged.emplace_back(record.text); });
};

// Raises an Error of this kind, with this text in it.
#define EXPECT_CLOUD_ERROR(statement, expectedKind, part)                                   \
    try {                                                                                   \
        statement;                                                                          \
        ADD_FAILURE() << #statement " raised nothing";                                      \
    } catch (const Nimbo::Error& error) {                                                   \
        EXPECT_EQ(static_cast<int>(error.kind), static_cast<int>(ErrorKind::expectedKind)); \
        EXPECT_THAT(error.what(), testing::HasSubstr(part));                                \
    }

}  // namespace Nimbo

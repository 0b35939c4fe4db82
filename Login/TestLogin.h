// For the tests of this room: a device, a login service on this machine, and a log that is searched for secrets.
#pragma once
#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "Base/Log.h"
#include "Base/records/Codec.h"
#include "LocalServer/LoginService.h"
#include "Platform/device/FakeDevice.h"

namespace Korrin::Login {

// Every token and key of a test contains this.
inline constexpr std::string_view Secret = "secret";

class LoginTest : public testing::Test {
protected:
    void TearDown() override {
        m_hook.reset();
        for (int number = 0; number < 5; ++number) AddHidden("korrin.login.installation_id_" + std::to_string(number));
        AddHidden("korrin.identities");
        for (const std::string& line : log)
            for (const std::string& text : hidden) EXPECT_THAT(line, testing::Not(testing::HasSubstr(text)));
    }

    std::string Preference(const std::string& key) const { return device.preferences->GetText(key, ""); }

    Platform::TestDevice device;
    LocalServer::LoginService service;
    std::vector<std::string> log;
    std::vector<std::string> hidden{std::string(Secret)};  // what must not stand in the log

private:
    void AddHidden(const std::string& key) {
        if (const std::string text = Preference(key); !Trim(text).empty()) hidden.push_back(text);
    }

    LogHook m_hook = HookLog([this](const LogRecord& record) { log.emplace_back(record.text); });
};

}  // namespace Korrin::Login

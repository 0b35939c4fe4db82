// For tests of every room: a Device whose sign-ins follow a script.
//
//     TestDevice device;
//     device.playGames->user = {"g-1", "Ada"};
//     device.playGames->answers = {{false, "no consent"}, {true, ""}};
//
// Preferences and the HTTP client are the real ones: the file goes with the test, the network is that of this machine.
#pragma once
#include <deque>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "Base/TestFolder.h"
#include "Platform/device/Device.h"
#include "Platform/device/FilePreferences.h"
#include "Platform/device/HttpClient.h"

namespace Korrin::Platform {

struct FakePlayGames : IPlayGames {
    struct Outcome {
        bool succeeded;
        std::string message;
    };
    std::deque<Outcome>
        answers;  // one for each sign-in; without any left it stays unanswered until `waiting` is called
    std::optional<PlayGamesUser> user;
    std::string authCode = "auth-code";

    std::vector<bool> signIns;  // what was asked: silent or not
    Answer waiting;
    int signOuts = 0;

    void Authenticate(bool silent, Answer answer) override {
        signIns.push_back(silent);
        if (answers.empty()) {
            waiting = std::move(answer);
            return;
        }
        const Outcome outcome = std::move(answers.front());
        answers.pop_front();
        answer(outcome.succeeded, outcome.message);
    }
    std::string ServerAuthCode() const override { return authCode; }
    std::optional<PlayGamesUser> LocalUser() const override { return user; }
    void SignOut() override { ++signOuts; }
};

struct FakeFacebook : IFacebook {
    std::string appId = "facebook-app";
    bool canInitialise = true;
    FacebookLogin login;  // how a login ends
    std::optional<FacebookToken> current;

    bool isInitialised = false;
    std::function<void(bool)> hide;                // as it was given
    std::vector<std::vector<std::string>> logins;  // the permissions of each
    int logOuts = 0;

    std::string AppId() const override { return appId; }
    bool IsInitialised() const override { return isInitialised; }
    void Initialise(const std::string&, std::function<void(bool)> onHide, std::function<void()> done) override {
        hide = std::move(onHide);
        isInitialised = canInitialise;
        done();
    }
    bool IsLoggedIn() const override { return current.has_value(); }
    std::optional<FacebookToken> CurrentToken() const override { return current; }
    void LogIn(const std::vector<std::string>& permissions, std::function<void(const FacebookLogin&)> answer) override {
        logins.push_back(permissions);
        current = login.token;
        answer(login);
    }
    void LogOut() override {
        current.reset();
        ++logOuts;
    }
};

struct FakeApplication : IApplication {
    explicit FakeApplication(std::string folder) : dataFolder(std::move(folder)) {}

    std::string identifier = "korrin.test";
    std::string version = "1.2.3";
    std::string dataFolder;
    DeviceFacts facts{.model = "Test model", .name = "Test device", .system = "Test system", .locale = "en_GB"};
    std::vector<std::string> opened;
    bool hasBrowser = true;

    const std::string& Identifier() const override { return identifier; }
    const std::string& Version() const override { return version; }
    const std::string& DataFolder() const override { return dataFolder; }
    DeviceFacts& Device() override { return facts; }
    bool OpenAddress(const std::string& url) override {
        opened.push_back(url);
        return hasBrowser;
    }
};

struct TestDevice {
    TestFolder folder;
    std::shared_ptr<FilePreferences> preferences = std::make_shared<FilePreferences>(folder / "preferences.json");
    std::shared_ptr<HttpClient> http = std::make_shared<HttpClient>();
    std::shared_ptr<FakePlayGames> playGames = std::make_shared<FakePlayGames>();
    std::shared_ptr<FakeFacebook> facebook = std::make_shared<FakeFacebook>();
    std::shared_ptr<FakeApplication> application = std::make_shared<FakeApplication>(folder.Path());
    Device device{{preferences, http, playGames, facebook, application}};
};

}  // namespace Korrin::Platform

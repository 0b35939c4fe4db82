#include "Platform/device/Device.h"
#include "Platform/device/FilePreferences.h"
#include "Platform/device/HttpClient.h"
#include "Platform/device/MachineApplication.h"

namespace Korrin::Platform {
namespace {

// This machine has neither of the two sign-ins: a login goes by the installation alone.
class NoPlayGames : public IPlayGames {
    void Authenticate(bool, Answer answer) override { answer(false, "not available"); }
    std::string ServerAuthCode() const override { return {}; }
    std::optional<PlayGamesUser> LocalUser() const override { return {}; }
    void SignOut() override {}
};

class NoFacebook : public IFacebook {
    std::string AppId() const override { return {}; }
    bool IsInitialised() const override { return false; }
    void Initialise(const std::string&, std::function<void(bool)>, std::function<void()> done) override { done(); }
    bool IsLoggedIn() const override { return false; }
    std::optional<FacebookToken> CurrentToken() const override { return {}; }
    void LogIn(const std::vector<std::string>&, std::function<void(const FacebookLogin&)> answer) override {
        answer({.error = "not available"});
    }
    void LogOut() override {}
};

}  // namespace

DeviceParts RealDevice() {
    auto application = std::make_shared<MachineApplication>();
    auto preferences = std::make_shared<FilePreferences>(application->DataFolder() + "/preferences.json");
    return {preferences, std::make_shared<HttpClient>(), std::make_shared<NoPlayGames>(),
            std::make_shared<NoFacebook>(), application};
}

}  // namespace Korrin::Platform

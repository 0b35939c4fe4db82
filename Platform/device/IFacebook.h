// The login of Facebook, as the phone would supply it. Main thread only.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace Korrin::Platform {

struct FacebookToken {
    std::string userId{};
    std::string text{};
};

struct FacebookLogin {
    std::optional<FacebookToken> token{};  // none when the login did not succeed
    bool isCancelled = false;              // by the player
    std::string error{};
};

class IFacebook {
public:
    virtual ~IFacebook() = default;

    // Empty where there is no such login: then the other operations must not be called.
    virtual std::string AppId() const = 0;

    virtual bool IsInitialised() const = 0;
    // `hide` is called with false when a dialog takes the focus from the game, and with true when the game has it back;
    // `done` is called once. IsInitialised() then tells whether it worked.
    virtual void Initialise(const std::string& appId, std::function<void(bool isGameShown)> hide,
                            std::function<void()> done) = 0;

    virtual bool IsLoggedIn() const = 0;
    virtual std::optional<FacebookToken> CurrentToken() const = 0;
    // `answer` is called once.
    virtual void LogIn(const std::vector<std::string>& permissions,
                       std::function<void(const FacebookLogin&)> answer) = 0;
    virtual void LogOut() = 0;
};

}  // namespace Korrin::Platform

// The sign-in of Google Play Games, as the phone would supply it. Main thread only.
#pragma once
#include <functional>
#include <optional>
#include <string>

namespace Korrin::Platform {

struct PlayGamesUser {
    std::string id{};
    std::string name{};
};

class IPlayGames {
public:
    virtual ~IPlayGames() = default;

    // `answer` is called exactly once, perhaps before this returns. The message says what went wrong. A silent sign-in
    // asks the player nothing.
    using Answer = std::function<void(bool succeeded, const std::string& message)>;
    virtual void Authenticate(bool silent, Answer answer) = 0;

    // After a success.
    virtual std::string ServerAuthCode() const = 0;
    virtual std::optional<PlayGamesUser> LocalUser() const = 0;

    virtual void SignOut() = 0;
};

}  // namespace Korrin::Platform

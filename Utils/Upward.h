// The only ways in which the kit calls the application above it. The application fills the slots when it starts; a test
// fills those that it needs.
#pragma once
#include <functional>
#include <span>
#include <string>
#include <string_view>

#include "Base/Text.h"

namespace Brellow::Utils::Upward {

struct Slots {
    // The text behind a key in the player's language. At first the key itself.
    std::function<std::string(std::string_view key)> text = [](std::string_view key) { return std::string(key); };
    // The same, with its "{0}", "{1}" filled. At first the key and the arguments, with blanks between.
    std::function<std::string(std::string_view key, std::span<const Korrin::TextArgument> arguments)> formattedText =
        [](std::string_view key, std::span<const Korrin::TextArgument> arguments) {
            std::string text(key);
            for (const auto& argument : arguments) argument.AppendTo(text += ' ');
            return text;
        };
    // Hears of each screen that is shown: "BaseScreen/BuildingInfoScreen".
    std::function<void(const std::string& windowStack)> screenView = [](const std::string&) {};
    // Whether the player's game is there: signed in, with its configuration.
    std::function<bool()> isReady = [] { return false; };
};

Slots& Current();

inline std::string Text(std::string_view key) { return Current().text(key); }
template <class... Args>
std::string FormattedText(std::string_view key, const Args&... args) {
    return Current().formattedText(key, std::array<Korrin::TextArgument, sizeof...(Args)>{args...});
}

}  // namespace Brellow::Utils::Upward

// The languages of the game: a code such as "de", which players and devices have, and a name, which the configuration's
// text tables have.
#pragma once
#include <string_view>

namespace Korrin::Engine::Core::Language {

inline constexpr std::string_view DEFAULT_CODE = "en";
inline constexpr std::string_view DEFAULT_NAME = "English";

// "German" for "de". Codes are in lower case; every other text is English.
std::string_view GetName(std::string_view code);

}  // namespace Korrin::Engine::Core::Language

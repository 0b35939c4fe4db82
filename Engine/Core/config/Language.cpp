/*
 * Looks a code up in a short list by exact comparison, so "DE" is not found, and gives the default
 * name for all others, including "en".
 */
#include "Engine/Core/config/Language.h"

#include <array>
#include <utility>

namespace Korrin::Engine::Core::Language {

std::string_view GetName(std::string_view code) {
    constexpr std::array<std::pair<std::string_view, std::string_view>, 6> names{{
        {"es", "Spanish"},
        {"it", "Italian"},
        {"ru", "Russian"},
        {"fr", "French"},
        {"de", "German"},
        {"pt", "Portuguese"},
    }};
    for (const auto& [known, name] : names)
        if (known == code) return name;
    return DEFAULT_NAME;
}

}  // namespace Korrin::Engine::Core::Language

/*
 * Reads a version from text and writes it back. TryParse splits at the points and gives none for a
 * bad text, Parse throws in that case, and ToText writes the stated parts.
 */
#include "Base/Version.h"

#include <array>

#include "Base/Errors.h"
#include "Base/Text.h"

namespace Korrin {

std::optional<Version> Version::TryParse(std::string_view text) {
    Version version;
    // Fields in the order of the text; those without a part keep their defaults, -1 for Build and
    // Revision.
    const std::array<std::int32_t*, 4> parts{&version.Major, &version.Minor, &version.Build, &version.Revision};
    const auto texts = Split(text, '.');
    if (texts.size() < 2 || texts.size() > parts.size()) return std::nullopt;
    for (std::size_t i = 0; i < texts.size(); ++i) {
        const auto number = ParseNumber<std::int32_t>(texts[i]);
        // A negative number would pass for a part not stated.
        if (!number || *number < 0) return std::nullopt;
        *parts[i] = *number;
    }
    return version;
}

Version Version::Parse(std::string_view text) {
    if (const auto version = TryParse(text)) return *version;
    throw FormatError("Not a version: \"" + std::string(text) + '"');
}

std::string ToText(const Version& version) {
    std::string text = NumberToText(version.Major) + '.' + NumberToText(version.Minor);
    if (version.Build < 0) return text;
    text += '.' + NumberToText(version.Build);
    if (version.Revision < 0) return text;
    return text += '.' + NumberToText(version.Revision);
}

}  // namespace Korrin

// How people of one language and region write: letters, dates, numbers, and the names of both. The rules and every
// stored or sent text stay away from it: Base/Text.h knows no culture.
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "Base/DateTime.h"

namespace Korrin::Platform {

class Culture {
public:
    explicit Culture(std::string_view locale);  // "de_AT", also with an encoding behind it. "C" and "" are no region's
    ~Culture();
    Culture(const Culture&) = delete;

    // The device's, unless another was chosen. Main thread only.
    static const Culture& Current();
    static void SetCurrent(std::string_view locale);

    const std::string& Language() const { return m_language; }          // "de"; "iv" when it is no language's
    const std::string& LanguageName() const { return m_languageName; }  // in English: "German"
    const std::string& RegionName() const { return m_regionName; }      // in English: "Austria"; empty without one

    // The text without all that is neither a letter of any script nor a digit nor one of the others.
    static std::string OnlyLetters(std::string_view text, std::string_view others);

    std::string ToUpper(std::string_view text) const;            // "straße" → "STRASSE"; Turkish i → İ
    std::string FormatDateTime(DateTime time) const;             // the short date and the time of day, in UTC
    std::string FormatNumber(double value, int decimals) const;  // with the separators of the region

private:
    struct Formats;
    std::string m_language, m_languageName, m_regionName;
    std::unique_ptr<Formats> m_formats;
};

}  // namespace Korrin::Platform

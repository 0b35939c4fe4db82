/*
 * Wraps ICU so that dates, numbers, capitals and display names come out as one locale writes them.
 * The constructor resolves the locale's name and builds both formatters once; the methods reuse
 * them and turn ICU's UTF-16 results into UTF-8. One process-wide Culture lives behind Chosen():
 * Current() makes it from ICU's default locale if none was set, and SetCurrent() replaces it.
 */
#include "Platform/scene/Culture.h"

#include <unicode/datefmt.h>
#include <unicode/locid.h>
#include <unicode/numfmt.h>
#include <unicode/timezone.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>

namespace Korrin::Platform {

namespace {

std::string ToUtf8(const icu::UnicodeString& text) {
    std::string utf8;
    return text.toUTF8String(utf8);
}

icu::Locale LocaleOf(std::string_view name) {
    // Without "." or "@" the npos keeps the whole name. The copy gives createCanonical() the
    // terminating null that a string_view lacks.
    const std::string plain(name.substr(0, name.find_first_of(".@")));  // "de_AT.UTF-8"
    if (plain.empty() || plain == "C" || plain == "POSIX") return icu::Locale::getRoot();
    return icu::Locale::createCanonical(plain.c_str());
}

std::unique_ptr<Culture>& Chosen() {
    static std::unique_ptr<Culture> chosen;
    return chosen;
}

}  // namespace

struct Culture::Formats {
    icu::Locale locale;
    std::unique_ptr<icu::DateFormat> date;
    std::unique_ptr<icu::NumberFormat> number;
};

Culture::Culture(std::string_view locale) : m_formats(std::make_unique<Formats>()) {
    const icu::Locale known = m_formats->locale = LocaleOf(locale);
    // The root locale has an empty language code; both display names then stay empty too.
    m_language = *known.getLanguage() ? known.getLanguage() : "iv";
    icu::UnicodeString name;
    if (*known.getLanguage()) m_languageName = ToUtf8(known.getDisplayLanguage(icu::Locale::getEnglish(), name));
    if (*known.getCountry()) m_regionName = ToUtf8(known.getDisplayCountry(icu::Locale::getEnglish(), name));

    m_formats->date.reset(
        icu::DateFormat::createDateTimeInstance(icu::DateFormat::kShort, icu::DateFormat::kMedium, known));
    // adoptTimeZone() takes ownership, while getGMT() returns ICU's shared zone, hence the clone.
    if (m_formats->date) m_formats->date->adoptTimeZone(icu::TimeZone::getGMT()->clone());
    UErrorCode status = U_ZERO_ERROR;
    m_formats->number.reset(icu::NumberFormat::createInstance(known, status));
}

Culture::~Culture() = default;

const Culture& Culture::Current() {
    if (!Chosen()) SetCurrent(icu::Locale::getDefault().getName());
    return *Chosen();
}

// The new Culture is complete before the old one is destroyed, so the argument may point into the
// old one. References taken from Current() end here.
void Culture::SetCurrent(std::string_view locale) { Chosen() = std::make_unique<Culture>(locale); }

std::string Culture::OnlyLetters(std::string_view text, std::string_view others) {
    icu::UnicodeString kept;
    const auto all = icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), static_cast<int>(text.size())));
    // Steps by code point, so that a surrogate pair stays whole.
    for (int i = 0; i < all.length(); i = all.moveIndex32(i, 1)) {
        const UChar32 c = all.char32At(i);
        // The ASCII check must precede the cast: U+012E cut to a char would be 0x2E and pass as
        // ".".
        if (u_isalpha(c) || u_isdigit(c) || (c < 0x80 && others.find(static_cast<char>(c)) != others.npos))
            kept.append(c);
    }
    return ToUtf8(kept);
}

std::string Culture::ToUpper(std::string_view text) const {
    return ToUtf8(icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), static_cast<std::int32_t>(text.size())))
                      .toUpper(m_formats->locale));
}

std::string Culture::FormatDateTime(DateTime time) const {
    if (!m_formats->date) return ToText(time);
    icu::UnicodeString text;
    // UDate counts milliseconds.
    return ToUtf8(m_formats->date->format(static_cast<UDate>(time.UnixSeconds()) * 1000, text));
}

std::string Culture::FormatNumber(double value, int decimals) const {
    if (!m_formats->number) return {};
    // Equal limits pad as well as round: with two decimals, 2 gives "2.00" in English.
    m_formats->number->setMinimumFractionDigits(decimals);
    m_formats->number->setMaximumFractionDigits(decimals);
    icu::UnicodeString text;
    return ToUtf8(m_formats->number->format(value, text));
}

}  // namespace Korrin::Platform

/*
 * Turns numbers into text and back, cuts and joins texts, and fills "{0}" patterns. Floating-point
 * numbers pass through Digits, a row of digits with a place for the point: ShortestText takes them
 * from std::to_chars, RoundToDigits from exact integer arithmetic, or from std::to_chars where
 * that does not reach. Reading relies on std::from_chars and accepts a number only if it used up
 * the whole text. TryFormatText reads a field, lets its argument append itself to the output and
 * pads it there.
 */
#include "Base/Text.h"

#include <algorithm>
#include <bit>
#include <charconv>
#include <cmath>
#include <cstring>

namespace Korrin {

namespace {

constexpr std::string_view WhiteSpace = " \t\n\v\f\r";

// Compares plain ASCII ranges, so no locale has a say and the bytes of longer UTF-8 characters
// stay as they are.
bool IsUpper(char c) { return c >= 'A' && c <= 'Z'; }
char Lowered(char c) { return IsUpper(c) ? static_cast<char>(c - 'A' + 'a') : c; }

template <class T>
void AppendInteger(std::string& out, T value) {
    // 20 is the longest case: "-9223372036854775808" and "18446744073709551615" both fill it.
    // std::to_chars adds no terminating zero.
    char text[20];
    out.append(text, std::to_chars(text, std::end(text), value).ptr);
}
template <class T>
std::string IntegerToText(T value) {
    std::string out;
    AppendInteger(out, value);
    return out;
}

// ---- floating point ----

std::string_view NameOfSpecial(double value) {
    // NaN has to go first: it is not above 0 and would come out as "-Infinity".
    if (std::isnan(value)) return "NaN";
    return value > 0 ? "Infinity" : "-Infinity";
}

// The digits of a number above 0, and how many of them stand before the point: below 0 or beyond the last one, zeros
// fill the gap.
struct Digits {
    char text[20];
    int count;
    int point;

    // Leaves point alone, so the value stays the same: "100" with point 3 becomes "1" with point
    // 3, and AppendTo puts the two zeros back. One digit always remains.
    void DropZeros() {
        while (count > 1 && text[count - 1] == '0') --count;
    }
    void AppendTo(std::string& out) const {
        // "15" with point -5 gives "0.", five zeros and "15": 0.0000015.
        if (point <= 0) {
            out += "0.";
            out.append(static_cast<std::size_t>(-point), '0');
            out.append(text, static_cast<std::size_t>(count));
        } else if (point >= count) {
            out.append(text, static_cast<std::size_t>(count));
            out.append(static_cast<std::size_t>(point - count), '0');
        } else {
            out.append(text, static_cast<std::size_t>(point));
            out += '.';
            out.append(text + point, static_cast<std::size_t>(count - point));
        }
    }
};

// Reads "1.25e+07", as std::to_chars writes it.
Digits ReadScientific(const char* text, const char* end) {
    // "1.25e+07" gives the digits "125" and point 8. The text must have no sign.
    const char* const e = std::find(text, end, 'e');
    Digits digits{};
    digits.text[digits.count++] = *text;
    // Starts behind the point. In "1e+20" there is none, and the loop does not run because text +
    // 2 is already past the "e".
    for (const char* next = text + 2; next < e; ++next) digits.text[digits.count++] = *next;
    // std::from_chars refuses a "+", so that is stepped over; a "-" is left for it to read.
    std::from_chars(e + (e[1] == '+' ? 2 : 1), end, digits.point);
    // The exponent counts from behind the first digit, point from before it.
    ++digits.point;
    return digits;
}

template <class T>
std::string ShortestText(T value, int plainDigits) {
    if (!std::isfinite(value)) return std::string(NameOfSpecial(value));
    char text[32];
    char* const end = std::to_chars(text, std::end(text), value, std::chars_format::scientific).ptr;
    const bool negative = text[0] == '-';
    const Digits digits = ReadScientific(text + negative, end);
    // 0.0001 has point -3 and stays plain, 0.00001 has -4 and gets an exponent. 1e15 has one digit
    // and point 16, above 15, so zeros would have to fill it; 1234567890123456 has 16 digits of
    // its own and stays plain.
    if (digits.point < -3 || digits.point > std::max(plainDigits, digits.count)) {
        std::replace(text, end, 'e', 'E');
        return std::string(text, end);
    }
    std::string out(negative ? "-" : "");
    digits.AppendTo(out);
    return out;
}

template <std::size_t Count>
constexpr std::array<std::uint64_t, Count> PowersOf(std::uint64_t base) {
    std::array<std::uint64_t, Count> powers{1};
    for (std::size_t i = 1; i < Count; ++i) powers[i] = powers[i - 1] * base;
    return powers;
}
// 5^27 is the last power of five that fits 64 bits, as 10^19 is the last of ten. A larger table
// would wrap around.
constexpr auto PowersOfFive = PowersOf<28>(5);
constexpr auto PowersOfTen = PowersOf<20>(10);

constexpr int MantissaBits = 52;
// Of a value above 0; that of the tiniest, which have no full mantissa, does not matter here.
int BinaryExponent(double value) {
    // The shift drops the mantissa and leaves the sign and the exponent, so a set sign bit would
    // spoil the result.
    return static_cast<int>(std::bit_cast<std::uint64_t>(value) >> MantissaBits) - 1023;
}

// value · 10^decimals as the nearest integer, halves rounded up. It is computed exactly; none where that would take
// more than 128 bits.
std::optional<std::uint64_t> ScaleExactly(double value, int decimals) {
    if (decimals < 0) {
        // Below 2^63 the cast is defined and adding half a unit cannot overflow.
        if (value >= 0x1p63 || decimals < -18) return std::nullopt;
        const std::uint64_t unit = PowersOfTen[static_cast<std::size_t>(-decimals)];
        // The cast cuts off the fraction, which changes nothing: half a unit is a whole number.
        // 16777216 with -1 decimals gives (16777216 + 5) / 10 = 1677722.
        return (static_cast<std::uint64_t>(value) + unit / 2) / unit;
    }
    // value = mantissa · 2^exponent, and 10^decimals = 5^decimals · 2^decimals
    const auto bits = std::bit_cast<std::uint64_t>(value);
    // The leading 1 of a normal number is not stored and has to be put back.
    const std::uint64_t implied = std::uint64_t{1} << MantissaBits;
    const std::uint64_t mantissa = (bits & (implied - 1)) | implied;
    const int exponent = BinaryExponent(value) - MantissaBits;
    // The powers of two from the exponent and from 10^decimals are joined into a single shift to
    // the right.
    const int shift = -(exponent + decimals);
    // The shift must leave a bit to round by and stay below the width of Wide. The tiniest values
    // arrive with more than 300 decimals and are turned away by the table's size.
    if (decimals >= static_cast<int>(PowersOfFive.size()) || shift < 1 || shift > 127) return std::nullopt;
    using Wide = unsigned __int128;
    // 53 bits times at most 63 bits: the product fits with room for the half added below.
    const Wide product = Wide{mantissa} * PowersOfFive[static_cast<std::size_t>(decimals)];
    // Adding half of the last place before the shift rounds halves up: 2.5 with 0 decimals gives
    // 3.
    return static_cast<std::uint64_t>((product + (Wide{1} << (shift - 1))) >> shift);
}

// The `count` leading digits of a finite number above 0.
Digits RoundToDigits(double value, int count) {
    // The decimal exponent of the power of two below the value: the value's own one, or one less.
    const int exponent = (BinaryExponent(value) * 78913) >> 18;
    // With the value's own exponent this leaves count digits before the point; with one less it
    // leaves a digit too many.
    int decimals = count - 1 - exponent;
    auto number = ScaleExactly(value, decimals);
    // More than 10^count shows that the exponent was one too low. The value is scaled again, since
    // rounding the rounded number could go wrong: 14.5 to one digit first gives 15, which would
    // become 20, while the second scaling gives 1 and so 10. Exactly 10^count may stay, as its
    // zeros are dropped.
    if (number && *number > PowersOfTen[static_cast<std::size_t>(count)]) number = ScaleExactly(value, --decimals);

    Digits digits{};
    if (number) {
        const char* const end = std::to_chars(digits.text, std::end(digits.text), *number).ptr;
        digits.count = static_cast<int>(end - digits.text);
        // Counted from the digits really written, so a carry is included: 9.9999999 to 7 digits
        // gives 10000000 with 6 decimals, hence point 2 and "10".
        digits.point = digits.count - decimals;
    } else {
        char text[32];
        // The precision counts digits behind the point, and one more stands before it.
        const char* const end =
            std::to_chars(text, std::end(text), value, std::chars_format::scientific, count - 1).ptr;
        digits = ReadScientific(text, end);
    }
    digits.DropZeros();
    return digits;
}

}  // namespace

std::string NumberToText(std::int64_t value) { return IntegerToText(value); }
std::string NumberToText(std::uint64_t value) { return IntegerToText(value); }
std::string NumberToText(float value) { return ShortestText(value, 7); }
std::string NumberToText(double value) { return ShortestText(value, 15); }

std::string PlainDecimal(double value, int digits) {
    std::string out;
    AppendPlainDecimal(out, value, digits);
    return out;
}

void AppendPlainDecimal(std::string& out, double value, int digits) {
    if (!std::isfinite(value)) {
        out += NameOfSpecial(value);
        return;
    }
    // Keeps the index into PowersOfTen and the length of Digits within bounds.
    digits = std::clamp(digits, 1, 17);
    // Negative zero is not below 0, so it is written as "0".
    if (value < 0) out += '-';
    value = std::abs(value);
    const auto limit = static_cast<double>(PowersOfTen[static_cast<std::size_t>(digits)]);
    // Capped before the cast, which is undefined for a double beyond 64 bits.
    const auto whole = static_cast<std::uint64_t>(std::min(value, limit));
    // A whole number up to 10^digits needs no rounding. Zero also ends here, so RoundToDigits sees
    // only values above 0.
    if (static_cast<double>(whole) == value)
        AppendInteger(out, whole);  // most figures of the game
    else
        RoundToDigits(value, digits).AppendTo(out);
}

template <Arithmetic T>
std::optional<T> ParseNumber(std::string_view text) {
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    const bool whole = error == std::errc() && end == text.data() + text.size();
    if constexpr (std::is_floating_point_v<T>) {
        // from_chars knows these by other names, which are refused.
        using Limits = std::numeric_limits<T>;
        // Compared by exact spelling, before the check below turns away whatever else
        // std::from_chars reads as infinite or NaN, such as "inf".
        if (text == "Infinity") return Limits::infinity();
        if (text == "-Infinity") return -Limits::infinity();
        if (text == "NaN") return Limits::quiet_NaN();
        if (!std::isfinite(value)) return std::nullopt;
    }
    return whole ? std::optional<T>(value) : std::nullopt;
}

template <Arithmetic T>
std::optional<T> ParseLooseNumber(std::string_view text) {
    text = Trim(text);
    // "+-1" keeps its plus so that ParseNumber refuses it; without it, it would read as -1.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    return ParseNumber<T>(text);
}

// The templates are defined here and not in the header, so other files can link only the types
// listed below.
#define KORRIN_PARSED(T)                                        \
    template std::optional<T> ParseNumber<T>(std::string_view); \
    template std::optional<T> ParseLooseNumber<T>(std::string_view);
KORRIN_PARSED(std::uint8_t)
KORRIN_PARSED(std::uint16_t)
KORRIN_PARSED(std::int32_t)
KORRIN_PARSED(std::uint32_t)
KORRIN_PARSED(std::int64_t)
KORRIN_PARSED(std::uint64_t)
KORRIN_PARSED(float)
KORRIN_PARSED(double)
#undef KORRIN_PARSED

// ---- texts ----

bool EqualsIgnoreCase(std::string_view a, std::string_view b) { return std::ranges::equal(a, b, {}, Lowered, Lowered); }

std::string ToLower(std::string_view text) {
    std::string out(text);
    std::ranges::transform(out, out.begin(), Lowered);
    return out;
}

// The result is a view into the given text and lives no longer than that.
std::string_view Trim(std::string_view text) {
    const std::size_t first = text.find_first_not_of(WhiteSpace);
    // Without this, substr would get npos as its start and throw.
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(WhiteSpace) + 1 - first);
}

std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    for (std::size_t end; (end = text.find(separator)) != std::string_view::npos; text.remove_prefix(end + 1))
        parts.emplace_back(text.substr(0, end));
    // What follows the last separator is a part even when empty: "a," gives "a" and "", and ""
    // gives one empty part.
    parts.emplace_back(text);
    return parts;
}

std::string Join(std::span<const std::string> parts, std::string_view separator) {
    std::string out;
    for (const std::string& part : parts) {
        // Asks for the first part by address, not whether out is empty, so an empty first part
        // still gets its separator.
        if (&part != parts.data()) out += separator;
        out += part;
    }
    return out;
}

std::string ReplaceAll(std::string_view text, std::string_view from, std::string_view to) {
    // An empty text is found everywhere and removes nothing: the loop would not end.
    if (from.empty()) return std::string(text);
    std::string out;
    // The search goes on behind the match in the source, so text from `to` is not replaced again.
    for (std::size_t at; (at = text.find(from)) != std::string_view::npos; text.remove_prefix(at + from.size())) {
        out += text.substr(0, at);
        out += to;
    }
    out += text;
    return out;
}

// ---- "{0}" ----

void TextArgument::AppendTo(std::string& out) const {
    std::visit(
        [&out]<class T>(const T& value) {
            // bool has to come before the integers, as it is an integral type too.
            if constexpr (std::is_same_v<T, bool>)
                out += value ? "true" : "false";
            else if constexpr (std::is_integral_v<T>)
                AppendInteger(out, value);
            else if constexpr (std::is_floating_point_v<T>)
                out += NumberToText(value);
            else
                out += value;
        },
        m_value);
}

namespace {

constexpr int WidestField = 1000;

// What stands between two braces: "0", "1,8" or "1,-8", each maybe with a format behind a colon.
struct Field {
    std::size_t index = 0;
    int width = 0;  // below 0: aligned to the left
};

std::optional<Field> ReadField(std::string_view text) {
    text = text.substr(0, text.find(':'));
    // Without a comma, npos becomes the length, and the whole text is the index.
    const std::size_t comma = std::min(text.find(','), text.size());
    // Not trimmed, unlike the width: "{ 0}" is refused. The unsigned type rules out "-1".
    const auto index = ParseNumber<std::uint32_t>(text.substr(0, comma));
    if (!index) return std::nullopt;
    if (comma == text.size()) return Field{*index};
    const auto width = ParseNumber<std::int32_t>(Trim(text.substr(comma + 1)));
    // Both limits are compared without std::abs, which overflows for the lowest int32;
    // AppendAligned may then use it. The limit also bounds the memory that a pattern can ask for.
    if (!width || *width > WidestField || *width < -WidestField) return std::nullopt;
    return Field{*index, *width};
}

std::size_t CountCharacters(std::string_view utf8) {
    // Bytes of the form 10xxxxxx continue a character; counting the others counts characters.
    return static_cast<std::size_t>(std::ranges::count_if(utf8, [](char c) { return (c & 0xC0) != 0x80; }));
}

void AppendAligned(std::string& out, const TextArgument& argument, int width) {
    const std::size_t start = out.size();
    argument.AppendTo(out);
    const std::size_t wanted = static_cast<std::size_t>(std::abs(width));
    const std::size_t length = width == 0 ? 0 : CountCharacters(std::string_view(out).substr(start));
    // Blanks go before the value for a positive width and behind it for a negative one. A longer
    // value is not cut.
    if (length < wanted) out.insert(width > 0 ? start : out.size(), wanted - length, ' ');
}

}  // namespace

std::optional<std::string> TryFormatText(std::string_view pattern, std::span<const TextArgument> arguments) {
    std::string out;
    out.reserve(pattern.size() + 16 * arguments.size());
    while (true) {
        const auto brace = std::ranges::find_if(pattern, [](char c) { return c == '{' || c == '}'; });
        out.append(pattern.begin(), brace);
        pattern.remove_prefix(static_cast<std::size_t>(brace - pattern.begin()));
        if (pattern.empty()) return out;

        // Doubled braces are taken first, from the left: "{{{0}}}" is "{{", the field "{0}" and
        // "}}".
        if (pattern.size() > 1 && pattern[0] == pattern[1]) {
            out += pattern[0];
            pattern.remove_prefix(2);
            continue;
        }
        const std::size_t end = pattern.find('}');
        // 0 means a lone "}", npos a "{" that is not closed.
        if (end == 0 || end == std::string_view::npos) return std::nullopt;
        const auto field = ReadField(pattern.substr(1, end - 1));
        if (!field || field->index >= arguments.size()) return std::nullopt;
        // The value goes to out and is not searched for braces, so an argument "{1}" stays as it
        // is.
        AppendAligned(out, arguments[field->index], field->width);
        pattern.remove_prefix(end + 1);
    }
}

}  // namespace Korrin

// Texts and numbers without a locale: the same bytes on every machine.
#pragma once
#include <array>
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

namespace Korrin {

// Found by argument-dependent lookup for each enumeration of Base/Enum.h and for value types that print themselves.
template <class T>
concept HasToText = requires(const T& value) {
    { ToText(value) } -> std::convertible_to<std::string>;
};

// ---- numbers to text ----
std::string NumberToText(std::int64_t value);
std::string NumberToText(std::uint64_t value);
template <std::integral T>
std::string NumberToText(T value) {
    if constexpr (std::is_signed_v<T>)
        return NumberToText(static_cast<std::int64_t>(value));
    else
        return NumberToText(static_cast<std::uint64_t>(value));
}
// The shortest text that reads back as the same value: "1.7", "1E+20", "1E-05", "Infinity", "-Infinity", "NaN". An
// exponent stands below 0.0001, and where zeros would have to fill a number of more than 7 (float) or 15 digits
// (double).
std::string NumberToText(float value);
std::string NumberToText(double value);
// At most `digits` significant digits (1 to 17), always as a plain decimal: 12000000, 0.0000015. 7 digits suit a float,
// 15 a double. Infinity and NaN as above.
std::string PlainDecimal(double value, int digits);
void AppendPlainDecimal(std::string& out, double value, int digits);

// ---- text to numbers ----
template <class T>
concept Arithmetic = std::is_arithmetic_v<T>;

// The whole text must be the number: no blanks around it, no sign "+", nothing left over. Numbers beyond the type's
// range are refused. Floating-point texts may have an exponent, and may be "Infinity", "-Infinity" or "NaN".
template <Arithmetic T>
std::optional<T> ParseNumber(std::string_view text);  // for int32, uint32, int64, uint64, uint16, uint8, float, double

// The same for texts that people write: white space around the number and a sign "+" are allowed.
template <Arithmetic T>
std::optional<T> ParseLooseNumber(std::string_view text);

// ---- texts ----
bool EqualsIgnoreCase(std::string_view a, std::string_view b);          // ASCII letters only
std::string ToLower(std::string_view text);                             // ASCII letters only
std::string_view Trim(std::string_view text);                           // ASCII white space at both ends
std::vector<std::string> Split(std::string_view text, char separator);  // n separators give n + 1 parts
std::string Join(std::span<const std::string> parts, std::string_view separator);
std::string ReplaceAll(std::string_view text, std::string_view from, std::string_view to);

// ---- "{0}" ----
// One value for a pattern: anything that is a text or a number or has a ToText. It borrows a text that it is given, so
// use it within the call only.
class TextArgument {
public:
    template <class T>
    TextArgument(const T& value) : m_value(Hold(value)) {}

    void AppendTo(std::string& out) const;

private:
    using Value = std::variant<std::string_view, std::string, std::int64_t, std::uint64_t, float, double, bool>;
    template <class T>
    static Value Hold(const T& value) {
        if constexpr (std::is_same_v<T, bool> || std::is_same_v<T, float> || std::is_same_v<T, double>)
            return value;
        else if constexpr (std::is_convertible_v<const T&, std::string_view>)
            return std::string_view(value);
        else if constexpr (std::is_same_v<T, char>)
            return std::string(1, value);
        else if constexpr (HasToText<T>)
            return std::string(ToText(value));
        else if constexpr (std::is_enum_v<T>)
            return static_cast<std::int64_t>(value);
        else if constexpr (std::is_signed_v<T>)
            return static_cast<std::int64_t>(value);
        else
            return static_cast<std::uint64_t>(value);
    }
    Value m_value;
};

// Fills "{0}", "{1,8}" (right-aligned to 8 characters), "{1,-8}" (left-aligned); "{{" and "}}" are braces. A format, as
// in "{0:N0}", is passed over: numbers come as they are to be read. None when the pattern does not fit its arguments or
// has a width above 1000: patterns also come from outside.
std::optional<std::string> TryFormatText(std::string_view pattern, std::span<const TextArgument> arguments);
template <class... Args>
std::optional<std::string> TryFormatText(std::string_view pattern, const Args&... args) {
    const std::array<TextArgument, sizeof...(Args)> arguments{TextArgument(args)...};
    return TryFormatText(pattern, std::span<const TextArgument>(arguments));
}
// For patterns of our own: one that does not fit comes back as it stands, so that the fault is seen and nothing stops.
template <class... Args>
std::string FormatText(std::string_view pattern, const Args&... args) {
    auto text = TryFormatText(pattern, args...);
    return text ? *std::move(text) : std::string(pattern);
}

}  // namespace Korrin

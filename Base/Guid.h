// The 128-bit ids of armies, structures, combats and reports.
//
// There is one order of the bytes: that of the text. "01020304-0506-0708-090a-0b0c0d0e0f10" holds the bytes 1 to 16,
// and its first group is the number 0x01020304. Every message carries an id as text, in the 36-character lower-case
// form.
#pragma once
#include <array>
#include <compare>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace Korrin {

class Guid {
public:
    using Bytes = std::array<std::uint8_t, 16>;

    constexpr Guid() = default;  // all bytes 0: the id of nothing
    explicit constexpr Guid(const Bytes& bytes) : m_bytes(bytes) {}

    // A new random id (version 4). Nobody can guess it from others.
    static Guid Random();

    // 32 hexadecimal digits of either case: in groups of 8, 4, 4, 4 and 12 joined by hyphens, and these groups in
    // braces or in parentheses; or without any hyphen. Nothing else, no blanks.
    static std::optional<Guid> TryParse(std::string_view text);
    static Guid Parse(std::string_view text);  // raises FormatError

    constexpr const Bytes& InTextOrder() const { return m_bytes; }
    constexpr std::uint8_t Byte(std::size_t index) const { return m_bytes[index]; }

    // The first three groups of the text as numbers.
    constexpr std::uint32_t FirstGroup() const { return std::uint32_t{Pair(0)} << 16 | Pair(2); }
    constexpr std::uint16_t SecondGroup() const { return Pair(4); }
    constexpr std::uint16_t ThirdGroup() const { return Pair(6); }

    friend constexpr auto operator<=>(const Guid&, const Guid&) = default;  // the order of the texts

private:
    constexpr std::uint16_t Pair(std::size_t index) const {
        return static_cast<std::uint16_t>(m_bytes[index] << 8 | m_bytes[index + 1]);
    }
    Bytes m_bytes{};
};

// The 36-character form in lower case.
std::string ToText(const Guid& id);

}  // namespace Korrin

template <>
struct std::hash<Korrin::Guid> {
    std::size_t operator()(const Korrin::Guid& id) const noexcept;
};

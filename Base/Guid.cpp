#include "Base/Guid.h"

#include <sys/random.h>

#include <cerrno>
#include <cstring>

#include "Base/Errors.h"

namespace Korrin {

namespace {

// Where each byte's two digits stand in the form with hyphens.
constexpr std::array<std::uint8_t, 16> HyphenedPlaces{0, 2, 4, 6, 9, 11, 14, 16, 19, 21, 24, 26, 28, 30, 32, 34};
constexpr std::size_t HyphenedLength = 36;
constexpr std::size_t PlainLength = 32;

bool HasItsHyphens(std::string_view text) {
    return text.size() == HyphenedLength && text[8] == '-' && text[13] == '-' && text[18] == '-' && text[23] == '-';
}

int DigitValue(char digit) {
    if (digit >= '0' && digit <= '9') return digit - '0';
    if (digit >= 'a' && digit <= 'f') return digit - 'a' + 10;
    if (digit >= 'A' && digit <= 'F') return digit - 'A' + 10;
    return -1;
}

}  // namespace

Guid Guid::Random() {
    Bytes bytes;
    // Up to 256 bytes come whole once the system has gathered enough randomness; until then the call may be
    // interrupted.
    while (getrandom(bytes.data(), bytes.size(), 0) != static_cast<ssize_t>(bytes.size()))
        if (errno != EINTR) throw IoError("The system gives no random numbers");
    bytes[6] = static_cast<std::uint8_t>((bytes[6] & 0x0F) | 0x40);  // version 4
    bytes[8] = static_cast<std::uint8_t>((bytes[8] & 0x3F) | 0x80);  // the usual variant
    return Guid(bytes);
}

std::optional<Guid> Guid::TryParse(std::string_view text) {
    const bool enclosed = text.size() == HyphenedLength + 2 &&
                          ((text.front() == '{' && text.back() == '}') || (text.front() == '(' && text.back() == ')'));
    if (enclosed) text = text.substr(1, HyphenedLength);
    const bool hyphened = HasItsHyphens(text);
    if (!hyphened && text.size() != PlainLength) return std::nullopt;

    Bytes bytes;
    for (std::size_t i = 0; i < bytes.size(); ++i) {
        const std::size_t place = hyphened ? HyphenedPlaces[i] : 2 * i;
        const int high = DigitValue(text[place]);
        const int low = DigitValue(text[place + 1]);
        if (high < 0 || low < 0) return std::nullopt;
        bytes[i] = static_cast<std::uint8_t>(high << 4 | low);
    }
    return Guid(bytes);
}

Guid Guid::Parse(std::string_view text) {
    if (const auto id = TryParse(text)) return *id;
    throw FormatError("Not an id: \"" + std::string(text) + '"');
}

std::string ToText(const Guid& id) {
    constexpr std::string_view digits = "0123456789abcdef";
    std::string text(HyphenedLength, '-');
    for (std::size_t i = 0; i < HyphenedPlaces.size(); ++i) {
        text[HyphenedPlaces[i]] = digits[id.Byte(i) >> 4];
        text[HyphenedPlaces[i] + 1u] = digits[id.Byte(i) & 0x0F];
    }
    return text;
}

}  // namespace Korrin

std::size_t std::hash<Korrin::Guid>::operator()(const Korrin::Guid& id) const noexcept {
    std::uint64_t halves[2];
    std::memcpy(halves, id.InTextOrder().data(), sizeof halves);
    // Not a plain exclusive or: ids made by counting must not meet.
    return halves[0] * 0x9E3779B97F4A7C15u ^ halves[1];
}

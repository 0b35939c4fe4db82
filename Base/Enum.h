// Enumerations whose members are written once and known by name.
//
//     KORRIN_ENUM(Status, OK = 0, UNITS_NOT_AVAILABLE = 1, ARMIES_OUT = 2)
//
//     struct ConfigBundle {
//         KORRIN_MEMBER_ENUM(BundleType, IAP, EventReward, Other)  // the form inside a class
//     };
//
//     ToText(Status::ARMIES_OUT)                       "ARMIES_OUT"
//     ToText(static_cast<Status>(77))                  "77"
//     Parse<Status>("ARMIES_OUT")                      Status::ARMIES_OUT
//     Parse<Status>("armies_out")                      none
//     Parse<Status>("armies_out", {.anyCase = true})   Status::ARMIES_OUT
//     Parse<Status>("77", {.numbers = true})           static_cast<Status>(77)
//
// The enumerations are open: a number without a name is kept, and a `switch` over one has to expect it. The type below
// is std::int32_t. A member's value is left out or a plain decimal number; comments may stand in the list.
#pragma once
#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Korrin {

struct EnumMember {
    std::string_view name;
    std::int32_t number;
};

// What Parse accepts besides a member's exact name.
struct EnumParsing {
    bool anyCase = false;  // ASCII letters in either case
    bool numbers = false;  // a decimal number, whether or not it has a name
};

// The names of one enumeration. Where two members share a number, the first one names it.
class EnumNames {
public:
    explicit EnumNames(std::string_view list);  // a text that lasts: the members as they stand in the source

    std::span<const EnumMember> Members() const { return m_members; }
    std::string_view NameOf(std::int32_t number) const;  // empty when it has none
    std::string ToText(std::int32_t number) const;
    std::optional<std::int32_t> Parse(std::string_view text, EnumParsing accepted) const;

private:
    std::vector<EnumMember> m_members;
};

template <class E>
concept NamedEnum = requires(E value) {
    { EnumNamesOf(value) } -> std::same_as<const EnumNames&>;
};

template <NamedEnum E>
std::optional<E> Parse(std::string_view text, EnumParsing accepted = {}) {
    const auto number = EnumNamesOf(E{}).Parse(text, accepted);
    return number ? std::optional<E>(static_cast<E>(*number)) : std::nullopt;
}

// All members in the order of the list.
template <NamedEnum E>
std::span<const EnumMember> EnumMembers() {
    return EnumNamesOf(E{}).Members();
}

// Whether the values in a list are such that EnumNames reads them as the compiler does.
consteval bool HasPlainValues(std::string_view list) {
    bool inValue = false;
    char previous = ',';
    for (const char c : list) {
        if (c == ' ') continue;
        if (c == ',' || c == '=')
            inValue = c == '=';
        else if (inValue && !(c >= '0' && c <= '9') && !(c == '-' && previous == '='))
            return false;
        previous = c;
    }
    return true;
}

}  // namespace Korrin

#define KORRIN_ENUM(Name, ...)                      \
    enum class Name : std::int32_t { __VA_ARGS__ }; \
    KORRIN_ENUM_TEXTS(inline, Name, #__VA_ARGS__)

#define KORRIN_MEMBER_ENUM(Name, ...)               \
    enum class Name : std::int32_t { __VA_ARGS__ }; \
    KORRIN_ENUM_TEXTS(friend, Name, #__VA_ARGS__)

#define KORRIN_ENUM_TEXTS(Linkage, Name, List)                                                               \
    static_assert(::Korrin::HasPlainValues(List), "the value of a member has to be a plain decimal number"); \
    Linkage const ::Korrin::EnumNames& EnumNamesOf(Name) {                                                   \
        static const ::Korrin::EnumNames names(List);                                                        \
        return names;                                                                                        \
    }                                                                                                        \
    Linkage std::string ToText(Name value) { return EnumNamesOf(value).ToText(static_cast<std::int32_t>(value)); }

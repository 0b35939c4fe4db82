#include "Base/Enum.h"

#include <algorithm>

#include "Base/Text.h"

namespace Korrin {

EnumNames::EnumNames(std::string_view list) {
    std::int32_t number = 0;
    while (!list.empty()) {
        const std::size_t end = std::min(list.find(','), list.size());
        const std::string_view member = list.substr(0, end);
        list.remove_prefix(std::min(end + 1, list.size()));

        const std::size_t equals = std::min(member.find('='), member.size());
        const std::string_view name = Trim(member.substr(0, equals));
        if (name.empty()) continue;  // behind a last comma
        if (equals < member.size()) number = ParseNumber<std::int32_t>(Trim(member.substr(equals + 1))).value();
        m_members.push_back({name, number++});
    }
}

std::string_view EnumNames::NameOf(std::int32_t number) const {
    const auto found = std::ranges::find(m_members, number, &EnumMember::number);
    return found != m_members.end() ? found->name : std::string_view();
}

std::string EnumNames::ToText(std::int32_t number) const {
    const std::string_view name = NameOf(number);
    return name.empty() ? NumberToText(number) : std::string(name);
}

std::optional<std::int32_t> EnumNames::Parse(std::string_view text, EnumParsing accepted) const {
    const auto matches = [&](const EnumMember& member) {
        return accepted.anyCase ? EqualsIgnoreCase(member.name, text) : member.name == text;
    };
    const auto found = std::ranges::find_if(m_members, matches);
    if (found != m_members.end()) return found->number;
    return accepted.numbers ? ParseNumber<std::int32_t>(text) : std::nullopt;
}

}  // namespace Korrin

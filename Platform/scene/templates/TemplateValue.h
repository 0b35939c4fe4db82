// The content of a template's file as a tree that keeps the order of its keys. For Platform/scene only: fields see it
// through FieldValue.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace Korrin::Platform {

struct TemplateValue {
    using List = std::vector<TemplateValue>;
    using Members = std::vector<std::pair<std::string, TemplateValue>>;

    std::variant<std::monostate, bool, double, std::string, List, Members> value;
    // How many levels above the object that it stands in "#" lies: the root of the file that it came from. So it stays
    // right when that file's tree becomes a part of another one.
    int rootDistance = 0;

    TemplateValue() = default;
    template <class Kind>
    TemplateValue(Kind content) : value(std::move(content)) {}

    const TemplateValue* Find(std::string_view name) const {
        if (const auto* members = std::get_if<Members>(&value))
            for (const auto& [key, member] : *members)
                if (key == name) return &member;
        return nullptr;
    }
    TemplateValue* Find(std::string_view name) { return const_cast<TemplateValue*>(std::as_const(*this).Find(name)); }
    // The member, made when it is missing. What was no record becomes one.
    TemplateValue& Member(std::string_view name) {
        if (TemplateValue* found = Find(name)) return *found;
        if (!std::holds_alternative<Members>(value)) value = Members();
        return std::get<Members>(value).emplace_back(name, TemplateValue()).second;
    }
    // Empty when it is something else.
    std::string_view Text() const {
        const auto* const text = std::get_if<std::string>(&value);
        return text ? std::string_view(*text) : std::string_view();
    }
    const List& Items() const {
        static const List none;
        const auto* const list = std::get_if<List>(&value);
        return list ? *list : none;
    }
};

}  // namespace Korrin::Platform

// The options behind a program's name. Each is taken once; what nobody knows is refused.
//
//     Arguments arguments(argv);
//     const bool debug = arguments.Take("--debug");
//     const auto seed = arguments.TakeNumber<std::uint32_t>("--seed").value_or(1);
//     arguments.RefuseRest();
#pragma once
#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Base/Errors.h"
#include "Base/Text.h"

namespace Korrin::LocalServer {

class Arguments {
public:
    explicit Arguments(char** arguments) {
        while (*++arguments) m_rest.emplace_back(*arguments);
    }

    bool Take(std::string_view name) { return std::erase(m_rest, name) > 0; }
    std::optional<std::string> TakeText(std::string_view name) {
        const auto option = std::ranges::find(m_rest, name);
        if (option == m_rest.end()) return {};
        if (option + 1 == m_rest.end() || option[1].starts_with("--"))
            throw ArgumentError(std::string(name) + " needs a value");
        std::string value = option[1];
        m_rest.erase(option, option + 2);
        return value;
    }
    template <class T>
    std::optional<T> TakeNumber(std::string_view name) {
        const auto text = TakeText(name);
        const auto number = text ? ParseNumber<T>(*text) : std::nullopt;
        if (text && !number) throw ArgumentError(std::string(name) + " needs a number");
        return number;
    }
    void RefuseRest() const {
        if (!m_rest.empty()) throw ArgumentError("There is no option " + m_rest.front());
    }

private:
    std::vector<std::string> m_rest;
};

}  // namespace Korrin::LocalServer

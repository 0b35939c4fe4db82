// The ids in a text such as "sk_attack.1,sk_health.2", one after the other and without a copy:
//
//     for (const std::string_view id : IdList(hero.InitialSkills)) ...
//
// Nothing is trimmed. An empty text has no ids. The text has to outlive the list.
#pragma once
#include <algorithm>
#include <cstddef>
#include <iterator>
#include <string_view>

namespace Korrin::Engine::Core {

class IdList {
public:
    explicit IdList(std::string_view text) : m_text(text) {}

    class Iterator {
    public:
        using iterator_category = std::forward_iterator_tag;
        using value_type = std::string_view;
        using difference_type = std::ptrdiff_t;
        using reference = std::string_view;
        using pointer = const std::string_view*;

        Iterator() = default;  // the end of every list
        explicit Iterator(std::string_view rest) : m_rest(rest) { FindEnd(); }

        std::string_view operator*() const { return m_rest.substr(0, m_length); }
        Iterator& operator++() {
            if (m_length == m_rest.size()) return *this = {};
            m_rest.remove_prefix(m_length + 1);
            FindEnd();
            return *this;
        }
        Iterator operator++(int) {
            const Iterator before = *this;
            ++*this;
            return before;
        }
        bool operator==(const Iterator& other) const { return m_rest.data() == other.m_rest.data(); }

    private:
        void FindEnd() { m_length = std::min(m_rest.find(','), m_rest.size()); }

        std::string_view m_rest;
        std::size_t m_length = 0;
    };

    Iterator begin() const { return m_text.empty() ? Iterator() : Iterator(m_text); }
    Iterator end() const { return {}; }

    bool Contains(std::string_view id) const { return std::find(begin(), end(), id) != end(); }

private:
    std::string_view m_text;
};

}  // namespace Korrin::Engine::Core

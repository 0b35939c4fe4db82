// The values of the formulas used last. A full cache forgets the one that was not asked for the longest.
#pragma once
#include <cstddef>
#include <list>
#include <string>
#include <string_view>
#include <unordered_map>

namespace Korrin::Engine::Core {

class ExpressionCache {
public:
    explicit ExpressionCache(std::size_t capacity) : m_capacity(capacity) {}

    void Add(std::string_view text, double value);  // a text that it does not hold
    const double* Find(std::string_view text);      // null when it is not held; makes it the newest
    bool ContainsKey(std::string_view text) const { return m_index.contains(text); }

private:
    struct Entry {
        std::string text;
        double value;
    };
    std::size_t m_capacity;
    std::list<Entry> m_entries;  // the newest first
    std::unordered_map<std::string_view, std::list<Entry>::iterator> m_index;
};

}  // namespace Korrin::Engine::Core

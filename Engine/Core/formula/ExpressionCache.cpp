/*
 * A list holds the entries by last use, and an index of iterators into it spares searching the
 * list.
 */
#include "Engine/Core/formula/ExpressionCache.h"

namespace Korrin::Engine::Core {

void ExpressionCache::Add(std::string_view text, double value) {
    if (m_entries.size() == m_capacity) {
        // The key views the entry's own text, so it must go first.
        m_index.erase(m_entries.back().text);
        m_entries.pop_back();
    }
    m_entries.push_front({std::string(text), value});
    m_index.emplace(m_entries.front().text, m_entries.begin());
}

const double* ExpressionCache::Find(std::string_view text) {
    const auto found = m_index.find(text);
    if (found == m_index.end()) return nullptr;
    m_entries.splice(m_entries.begin(), m_entries, found->second);
    return &found->second->value;
}

}  // namespace Korrin::Engine::Core

// A dictionary that keeps its keys in the order in which they came. A new value for a key leaves it in its place.
#pragma once
#include <algorithm>
#include <unordered_map>
#include <utility>
#include <vector>

#include "Base/Errors.h"

namespace Brellow::Utils {

template <class TKey, class TValue>
class DictionaryList {
public:
    int Count() const { return static_cast<int>(m_list.size()); }
    const std::vector<TKey>& Keys() const { return m_list; }  // a live list
    bool ContainsKey(const TKey& key) const { return m_dictionary.contains(key); }

    // Raises KeyNotFound.
    TValue& At(const TKey& key) {
        const auto found = m_dictionary.find(key);
        if (found == m_dictionary.end()) throw Korrin::KeyNotFound("The given key is not in the list");
        return found->second;
    }
    const TValue& At(const TKey& key) const { return const_cast<DictionaryList&>(*this).At(key); }
    void Set(const TKey& key, TValue value) {
        if (m_dictionary.insert_or_assign(key, std::move(value)).second) m_list.push_back(key);
    }

    void Remove(const TKey& key) {
        if (!m_dictionary.erase(key)) return;
        m_list.erase(std::ranges::find(m_list, key));
    }
    // Raises OutOfRange, and then nothing was removed.
    void RemoveAt(int index) {
        if (index < 0 || index >= Count()) throw Korrin::OutOfRange("The list has no such place", "index");
        m_dictionary.erase(m_list[static_cast<std::size_t>(index)]);
        m_list.erase(m_list.begin() + index);
    }
    void Clear() {
        m_list.clear();
        m_dictionary.clear();
    }

private:
    std::vector<TKey> m_list;
    std::unordered_map<TKey, TValue> m_dictionary;
};

}  // namespace Brellow::Utils

// Plain values within an entity's own record: every change marks the entity as changed, also one to an equal value.
#pragma once
#include <algorithm>
#include <cstddef>
#include <utility>
#include <vector>

#include "Base/OrderedMap.h"
#include "ObjectModel/Entity.h"
#include "ObjectModel/ListPlace.h"

namespace Korrin::ObjectModel {

template <class Key, class Value>
class EmbeddedValueDictionary final : public Child {
    using Map = OrderedMap<Key, Value>;
    using KeyView = typename Map::KeyView;

public:
    explicit EmbeddedValueDictionary(Entity* owner = nullptr) : Child(owner, ChildKind::EmbeddedField) {}
    // A copy of the contents. The owner stays.
    EmbeddedValueDictionary(const EmbeddedValueDictionary&) = default;
    EmbeddedValueDictionary& operator=(const EmbeddedValueDictionary& other) {
        if (this != &other) Assign(other.m_values);
        return *this;
    }
    void Assign(Map values) {
        m_values = std::move(values);
        NotifyModification();
    }

    const Map& Values() const { return m_values; }
    std::int32_t Count() const { return static_cast<std::int32_t>(m_values.Size()); }
    bool Empty() const { return m_values.Empty(); }
    bool Contains(KeyView key) const { return m_values.Contains(key); }
    const Value* Find(KeyView key) const { return m_values.Find(key); }  // null when absent
    const Value& At(KeyView key) const { return m_values.At(key); }      // raises KeyNotFound
    auto begin() const { return m_values.begin(); }
    auto end() const { return m_values.end(); }

    void Add(Key key, Value value) {  // raises ArgumentError when the key is present
        m_values.Add(std::move(key), std::move(value));
        NotifyModification();
    }
    void Set(Key key, Value value) {
        m_values.Set(std::move(key), std::move(value));
        NotifyModification();
    }
    bool Remove(KeyView key) {
        if (!m_values.Remove(key)) return false;
        NotifyModification();
        return true;
    }
    void Clear() { Assign({}); }

    void Persist(Database&) override {}
    void SetClean() override {}

private:
    void Renew() override {}

    Map m_values;
};

template <class Value>
class EmbeddedValueList final : public Child {
public:
    explicit EmbeddedValueList(Entity* owner = nullptr) : Child(owner, ChildKind::EmbeddedField) {}
    // A copy of the contents. The owner stays.
    EmbeddedValueList(const EmbeddedValueList&) = default;
    EmbeddedValueList& operator=(const EmbeddedValueList& other) {
        if (this != &other) Assign(other.m_values);
        return *this;
    }
    void Assign(std::vector<Value> values) {
        m_values = std::move(values);
        NotifyModification();
    }

    const std::vector<Value>& Values() const { return m_values; }
    std::int32_t Count() const { return static_cast<std::int32_t>(m_values.size()); }
    bool Empty() const { return m_values.empty(); }
    const Value& operator[](std::int32_t index) const { return m_values[PlaceIn(m_values.size(), index)]; }
    ListWalker<const EmbeddedValueList> begin() const { return {this, 0}; }
    ListWalker<const EmbeddedValueList> end() const { return {this, Count()}; }
    std::int32_t IndexOf(const Value& value) const {  // −1 when absent
        const auto found = std::ranges::find(m_values, value);
        return found == m_values.end() ? -1 : static_cast<std::int32_t>(found - m_values.begin());
    }
    bool Contains(const Value& value) const { return IndexOf(value) >= 0; }
    void Reserve(std::size_t count) { m_values.reserve(count); }

    void Add(Value value) {
        m_values.push_back(std::move(value));
        NotifyModification();
    }
    void Insert(std::int32_t index, Value value) {
        const auto place = static_cast<std::ptrdiff_t>(PlaceToInsert(m_values.size(), index));
        m_values.insert(m_values.begin() + place, std::move(value));
        NotifyModification();
    }
    void Set(std::int32_t index, Value value) {
        m_values[PlaceIn(m_values.size(), index)] = std::move(value);
        NotifyModification();
    }
    void RemoveAt(std::int32_t index) {
        m_values.erase(m_values.begin() + static_cast<std::ptrdiff_t>(PlaceIn(m_values.size(), index)));
        NotifyModification();
    }
    // Removes the first that is equal. Answers whether there was one.
    bool Remove(const Value& value) {
        const std::int32_t index = IndexOf(value);
        if (index >= 0) RemoveAt(index);
        return index >= 0;
    }
    void Clear() { Assign({}); }

    void Persist(Database&) override {}
    void SetClean() override {}

private:
    void Renew() override {}

    std::vector<Value> m_values;
};

}  // namespace Korrin::ObjectModel

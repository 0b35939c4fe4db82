// Plain values with rows of their own: each value knows whether its row is to be created, updated or left alone, and
// the rows of removed values are deleted by the next write.
//
// A copy is free and all its values are new; assigning keeps the owner and replaces the contents.
#pragma once
#include <algorithm>
#include <cstddef>
#include <iterator>
#include <list>
#include <utility>
#include <vector>

#include "Base/OrderedMap.h"
#include "ObjectModel/Entity.h"
#include "ObjectModel/ListPlace.h"

namespace Korrin::ObjectModel {

// A value and the state of its row: New, Clean or Modified.
template <class Value>
struct ValueCell {
    Value value;
    EntityState state = EntityState::New;
};

// Writes the row of a changed value and marks it clean.
template <class Row, class Value>
void PersistCell(Repository<Row>& repository, const Row& row, ValueCell<Value>& cell) {
    if (cell.state == EntityState::New) repository.Create(row);
    if (cell.state == EntityState::Modified) repository.Update(row);
    cell.state = EntityState::Clean;
}

template <class Value>
class ChildValueList final : public Child {
    using Row = ListRow<ChildValueList, Value>;

public:
    explicit ChildValueList(Entity* owner = nullptr) : Child(owner, ChildKind::Plain) {}
    ~ChildValueList() override {}  // written out, so that a header may hold a list whose values it doesn't know
    ChildValueList(const ChildValueList& other) : Child(other) { AddRange(other); }
    ChildValueList& operator=(const ChildValueList& other) {
        if (this == &other) return *this;
        Clear();
        AddRange(other);
        return *this;
    }

    std::int32_t Count() const { return static_cast<std::int32_t>(m_cells.size()); }
    bool Empty() const { return m_cells.empty(); }
    const Value& operator[](std::int32_t index) const { return m_cells[PlaceIn(m_cells.size(), index)].value; }

    std::int32_t IndexOf(const Value& value) const {  // −1 when absent
        const auto found = std::find(begin(), end(), value);
        return found == end() ? -1 : static_cast<std::int32_t>(std::distance(begin(), found));
    }
    bool Contains(const Value& value) const { return IndexOf(value) >= 0; }

    using Iterator = ListWalker<const ChildValueList>;
    Iterator begin() const { return {this, 0}; }
    Iterator end() const { return {this, Count()}; }

    void Add(Value value) { Insert(Count(), std::move(value)); }
    void AddRange(const ChildValueList& values) {
        const std::size_t count = values.m_cells.size();  // the list may be this one
        for (std::size_t i = 0; i < count; ++i) Add(values.m_cells[i].value);
    }
    void Insert(std::int32_t index, Value value) {
        const auto place = static_cast<std::ptrdiff_t>(PlaceToInsert(m_cells.size(), index));
        m_cells.insert(m_cells.begin() + place, {std::move(value)});
        NotifyModification();
    }
    void Set(std::int32_t index, Value value) {
        ValueCell<Value>& cell = m_cells[PlaceIn(m_cells.size(), index)];
        Dismiss(cell);
        cell = {std::move(value)};
        NotifyModification();
    }
    void RemoveAt(std::int32_t index) {
        const auto at = m_cells.begin() + static_cast<std::ptrdiff_t>(PlaceIn(m_cells.size(), index));
        Dismiss(*at);
        m_cells.erase(at);
        NotifyModification();
    }
    // Removes the first that is equal. Answers whether there was one.
    bool Remove(const Value& value) {
        const std::int32_t index = IndexOf(value);
        if (index >= 0) RemoveAt(index);
        return index >= 0;
    }
    void Clear() {
        if (Empty()) return;
        for (auto& cell : m_cells) Dismiss(cell);
        m_cells.clear();
        NotifyModification();
    }

    void Persist(Database& database) override {
        auto& repository = database.GetRepository<Row>();
        for (; !m_deleting.empty(); m_deleting.pop_front()) repository.Delete(Row{*this, m_deleting.front()});
        for (auto& cell : m_cells) PersistCell(repository, Row{*this, cell.value}, cell);
    }
    void SetClean() override {
        m_deleting.clear();
        for (auto& cell : m_cells) cell.state = EntityState::Clean;
    }

private:
    void Dismiss(ValueCell<Value>& cell) {
        if (cell.state != EntityState::New) m_deleting.push_back(std::move(cell.value));
    }
    void Renew() override {
        m_deleting.clear();
        for (auto& cell : m_cells) cell.state = EntityState::New;
    }

    std::vector<ValueCell<Value>> m_cells;
    std::list<Value> m_deleting;
};

// Values by key, in the order of Base/OrderedMap.h.
//
//     for (const auto& [id, amount] : inventory) ...
template <class Key, class Value>
class ChildValueDictionary : public Child {
    using Map = OrderedMap<Key, ValueCell<Value>>;

public:
    using KeyView = typename Map::KeyView;

    explicit ChildValueDictionary(Entity* owner = nullptr, ChildKind kind = ChildKind::Plain) : Child(owner, kind) {}
    ChildValueDictionary(const ChildValueDictionary& other) : Child(other) { CopyValues(other); }
    // Takes the contents; one that has an owner is copied instead, so that its owner misses no change.
    ChildValueDictionary(ChildValueDictionary&& other) noexcept : Child(other) { TakeValues(other); }
    ChildValueDictionary& operator=(const ChildValueDictionary& other) {
        if (this == &other) return *this;
        Clear();
        CopyValues(other);
        NotifyModification();
        return *this;
    }
    ChildValueDictionary& operator=(ChildValueDictionary&& other) noexcept {
        if (this == &other) return *this;
        Clear();
        TakeValues(other);
        NotifyModification();
        return *this;
    }

    std::int32_t Count() const { return static_cast<std::int32_t>(m_values.Size()); }
    bool Contains(KeyView key) const { return m_values.Contains(key); }
    const Value* Find(KeyView key) const {  // null when absent
        const auto* cell = m_values.Find(key);
        return cell ? &cell->value : nullptr;
    }
    const Value& At(KeyView key) const { return m_values.At(key).value; }  // raises KeyNotFound

    class Iterator {
    public:
        using iterator_category = std::input_iterator_tag;
        using value_type = std::pair<Key, Value>;  // not within the dictionary, which the loop may change
        using difference_type = std::ptrdiff_t;
        using reference = value_type;
        using pointer = void;

        Iterator() = default;
        explicit Iterator(typename Map::const_iterator at) : m_at(at) {}
        reference operator*() const { return {m_at->Key(), m_at->Value().value}; }
        Iterator& operator++() { return ++m_at, *this; }
        Iterator operator++(int) { return Iterator(m_at++); }
        bool operator==(const Iterator&) const = default;

    private:
        typename Map::const_iterator m_at;
    };
    Iterator begin() const { return Iterator(m_values.begin()); }
    Iterator end() const { return Iterator(m_values.end()); }

    void Add(Key key, Value value) {  // raises ArgumentError when the key is present
        m_values.Add(std::move(key), {std::move(value)});
        NotifyModification();
    }
    void Set(Key key, Value value) {
        if (auto* cell = m_values.Find(key))
            Change(*cell, std::move(value));
        else
            Add(std::move(key), std::move(value));
    }
    bool Remove(KeyView key) {
        const auto slot = m_values.SlotOf(key);
        if (slot == Map::NoSlot) return false;
        Dismiss(*m_values.EntryAt(slot));
        m_values.RemoveAt(slot);
        NotifyModification();
        return true;
    }
    void Clear() {
        if (m_values.Empty()) return;
        for (auto& entry : m_values) Dismiss(entry);
        m_values.Clear();
        NotifyModification();
    }

    void Persist(Database& database) override { PersistRows(database, *this); }
    void SetClean() override {
        m_deleting.clear();
        for (auto& [key, cell] : m_values) cell.state = EntityState::Clean;
    }

protected:
    // Rows are written under the class that derives from this one: `self` is *this as that class.
    template <class Self>
    void PersistRows(Database& database, const Self& self) {
        using Row = DictionaryRow<Self, Key, Value>;
        auto& repository = database.GetRepository<Row>();
        for (; !m_deleting.empty(); m_deleting.pop_front())
            repository.Delete(Row{self, m_deleting.front().first, m_deleting.front().second});
        for (auto& [key, cell] : m_values) PersistCell(repository, Row{self, key, cell.value}, cell);
    }

private:
    void Change(ValueCell<Value>& cell, Value value) {
        cell.value = std::move(value);
        if (cell.state == EntityState::Clean) cell.state = EntityState::Modified;
        NotifyModification();
    }
    void Dismiss(const MapEntry<Key, ValueCell<Value>>& entry) {
        if (entry.Value().state != EntityState::New) m_deleting.emplace_back(entry.Key(), entry.Value().value);
    }
    // Fills this dictionary, which is empty. So is the other one afterwards, unless it has an owner.
    void TakeValues(ChildValueDictionary& other) {
        if (other.Owner()) {
            CopyValues(other);
        } else {
            m_values.Swap(other.m_values);
            RenewCells();
        }
    }
    // Fills this dictionary, which is empty, in the same order, without the free places between them: what is added
    // later comes last.
    void CopyValues(const ChildValueDictionary& other) {
        if (other.m_values.SlotEnd() == other.m_values.Size()) {
            m_values = other.m_values;
            RenewCells();
        } else {
            for (const auto& [key, cell] : other.m_values) m_values.Add(key, {cell.value});
        }
    }
    void RenewCells() {
        for (auto& [key, cell] : m_values) cell.state = EntityState::New;
    }
    void Renew() override {
        m_deleting.clear();
        RenewCells();
    }

    Map m_values;
    std::list<std::pair<Key, Value>> m_deleting;
};

}  // namespace Korrin::ObjectModel

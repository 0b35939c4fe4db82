// Entities in order, held by their owner. An element's token is its position.
//
//     for (Structure& structure : player.Structures()) ...
//
// A loop survives changes of the list, but may then skip an element or see it twice. Elements are looked up by their
// own ==, where their type has one, else by identity.
#pragma once
#include <concepts>
#include <cstddef>
#include <iterator>
#include <memory>
#include <span>
#include <vector>

#include "ObjectModel/BitSet.h"
#include "ObjectModel/EntityHolder.h"
#include "ObjectModel/ListPlace.h"

namespace Korrin::ObjectModel {

// The part that doesn't depend on the element's type.
class EntityListBase : public EntityHolder {
public:
    // A free list with the contents of the other one, which is empty afterwards: functions answer lists by value.
    EntityListBase(EntityListBase&& other) noexcept : EntityHolder(nullptr, other.Kind()) { TakeValues(other); }
    ~EntityListBase() override;

    std::int32_t Count() const { return static_cast<std::int32_t>(m_values.size()); }
    bool Empty() const { return m_values.empty(); }
    void Reserve(std::size_t count) { m_values.reserve(count); }

    void RemoveAt(std::int32_t index);  // raises OutOfRange
    void Clear();

    void Persist(Database& database) override;
    void SetClean() override;

protected:
    using EntityHolder::EntityHolder;

    // Raises OutOfRange.
    Entity& ValueAt(std::int32_t index) const { return *m_values[PlaceIn(m_values.size(), index)]; }
    void InsertValue(std::int32_t index, std::shared_ptr<Entity> value);
    void ReplaceValue(std::int32_t index, const std::shared_ptr<Entity>& value);
    void RemoveValues(std::vector<std::int32_t> positions);  // ascending
    std::vector<std::shared_ptr<Entity>> DetachValues();
    void TakeValues(EntityListBase& other);

    void ElementChanged(std::int32_t token) override;
    void Renew() override;

private:
    void Renumber(std::int32_t from);

    std::vector<std::shared_ptr<Entity>> m_values;
    BitSet m_dirty;  // by position
};

template <class T>
class EntityList : public EntityListBase {
public:
    using value_type = T;
    using iterator = ListWalker<EntityList>;
    using const_iterator = ListWalker<const EntityList>;

    T& operator[](std::int32_t index) { return static_cast<T&>(ValueAt(index)); }
    const T& operator[](std::int32_t index) const { return static_cast<const T&>(ValueAt(index)); }
    iterator begin() { return {this, 0}; }
    iterator end() { return {this, Count()}; }
    const_iterator begin() const { return {this, 0}; }
    const_iterator end() const { return {this, Count()}; }

    // Raises ArgumentError for none, and InvalidOperation for an entity that belongs elsewhere.
    T& Add(std::shared_ptr<T> item) { return Insert(Count(), std::move(item)); }
    template <class... Args>
    T& Emplace(Args&&... args) {
        return Add(std::make_shared<T>(std::forward<Args>(args)...));
    }
    void AddRange(std::span<const std::shared_ptr<T>> items) {
        for (const auto& item : items) Add(item);
    }
    T& Insert(std::int32_t index, std::shared_ptr<T> item) {
        T* const added = item.get();
        InsertValue(index, std::move(item));
        return *added;
    }
    // The element there is removed; one that is written to its own place is marked as changed.
    void Set(std::int32_t index, const std::shared_ptr<T>& item) { ReplaceValue(index, item); }

    bool Remove(const T& item) {
        const std::int32_t index = IndexOf(item);
        if (index >= 0) RemoveAt(index);
        return index >= 0;
    }
    // Answers how many went.
    template <std::predicate<const T&> Predicate>
    std::int32_t RemoveAll(Predicate predicate) {
        std::vector<std::int32_t> matches;
        for (std::int32_t i = 0; i < Count(); ++i)
            if (predicate(std::as_const(*this)[i])) matches.push_back(i);
        const auto removed = static_cast<std::int32_t>(matches.size());
        RemoveValues(std::move(matches));
        return removed;
    }
    // Gives away all elements, which then belong to nobody. Raises InvalidOperation unless all of them are new.
    std::vector<std::shared_ptr<T>> DetachAll() {
        std::vector<std::shared_ptr<T>> detached;
        for (auto& value : DetachValues()) detached.push_back(std::static_pointer_cast<T>(std::move(value)));
        return detached;
    }
    // Replaces the contents by those of the other list, which is empty afterwards.
    void TakeFrom(EntityList& other) { TakeValues(other); }
    // Replaces the contents by copies.
    void CopyFrom(const EntityList& other) {
        if (this == &other) return;
        Clear();
        for (const T& item : other) Add(item.DeepClone());
    }

    // The first that fits, or null.
    template <std::predicate<const T&> Predicate>
    T* Find(Predicate predicate) {
        return const_cast<T*>(std::as_const(*this).Find(predicate));
    }
    template <std::predicate<const T&> Predicate>
    const T* Find(Predicate predicate) const {
        for (const T& item : *this)
            if (predicate(item)) return &item;
        return nullptr;
    }
    std::int32_t IndexOf(const T& item) const {  // −1 when absent
        for (std::int32_t i = 0; i < Count(); ++i)
            if (Same((*this)[i], item)) return i;
        return -1;
    }
    bool Contains(const T& item) const { return IndexOf(item) >= 0; }

protected:
    using EntityListBase::EntityListBase;

private:
    static bool Same(const T& a, const T& b) {
        if constexpr (std::equality_comparable<T>)
            return a == b;
        else
            return &a == &b;
    }
};

// Elements with records of their own.
template <class T>
class ChildEntityList final : public EntityList<T> {
public:
    explicit ChildEntityList(Entity* owner = nullptr) : EntityList<T>(owner, ChildKind::Plain) {}
};

// Elements that are stored within their owner's record.
template <class T>
class EmbeddedEntityList final : public EntityList<T> {
public:
    explicit EmbeddedEntityList(Entity* owner = nullptr) : EntityList<T>(owner, ChildKind::EmbeddedEntity) {}
};

}  // namespace Korrin::ObjectModel

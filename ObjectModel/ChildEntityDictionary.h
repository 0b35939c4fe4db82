// Entities by key, held by their owner. Their order is that of Base/OrderedMap.h; an element's token is its slot there.
//
//     for (auto [id, player] : state.Players()) ...       // player is a Player&
//
// A loop survives changes of the dictionary.
#pragma once
#include <cstddef>
#include <iterator>
#include <memory>
#include <type_traits>
#include <utility>

#include "Base/OrderedMap.h"
#include "ObjectModel/BitSet.h"
#include "ObjectModel/EntityHolder.h"

namespace Korrin::ObjectModel {

template <class Key, class T>
class ChildEntityDictionary final : public EntityHolder {
    using Map = OrderedMap<Key, std::shared_ptr<Entity>>;
    using KeyView = typename Map::KeyView;
    template <class Element>
    class Walker;

public:
    using iterator = Walker<T>;
    using const_iterator = Walker<const T>;

    explicit ChildEntityDictionary(Entity* owner = nullptr) : EntityHolder(owner, ChildKind::Plain) {}
    ~ChildEntityDictionary() override {
        for (const auto& [key, value] : m_values) Orphan(*value);
    }

    std::int32_t Count() const { return static_cast<std::int32_t>(m_values.Size()); }
    bool Empty() const { return m_values.Empty(); }
    void Reserve(std::size_t count) { m_values.Reserve(count); }

    bool Contains(KeyView key) const { return m_values.Contains(key); }
    // Null when absent.
    T* Find(KeyView key) { return const_cast<T*>(std::as_const(*this).Find(key)); }
    const T* Find(KeyView key) const {
        const auto* value = m_values.Find(key);
        return value ? static_cast<const T*>(value->get()) : nullptr;
    }
    // Raises KeyNotFound when absent.
    T& At(KeyView key) { return static_cast<T&>(*m_values.At(key)); }
    const T& At(KeyView key) const { return static_cast<const T&>(*m_values.At(key)); }

    iterator begin() { return iterator(m_values.begin()); }
    iterator end() { return {}; }
    const_iterator begin() const { return const_iterator(m_values.begin()); }
    const_iterator end() const { return {}; }

    // Raises ArgumentError for none or a key that is present, InvalidOperation for an entity that belongs elsewhere.
    T& Add(Key key, std::shared_ptr<T> item) {
        if (!item) throw ArgumentError(NoNull, "item");
        VerifyIsDetached(*item);
        T& added = *item;
        const auto slot = static_cast<std::int32_t>(m_values.Add(std::move(key), std::move(item)));
        if (slot >= m_dirty.Count()) m_dirty.Resize(slot + 1);
        m_dirty.Set(slot);
        Adopt(added, slot);
        NotifyModification();
        return added;
    }
    // Removes what the key held; an entity that is written to its own place is marked as changed.
    T& Set(Key key, std::shared_ptr<T> item) {
        if (!item) throw ArgumentError(NoNull, "value");
        if (T* held = Find(key); held == item.get()) {
            held->Modify();
            return *held;
        }
        VerifyIsDetached(*item);
        Remove(key);
        return Add(std::move(key), std::move(item));
    }
    // Answers whether the key was there.
    bool Remove(KeyView key) {
        const std::shared_ptr<Entity> removed = Take(key);
        if (!removed) return false;
        Dismiss(removed);
        NotifyModification();
        return true;
    }
    void Clear() {
        if (Empty()) return;
        Map removed;
        removed.Swap(m_values);
        m_dirty.Clear();
        for (const auto& [key, value] : removed) Dismiss(value);
        NotifyModification();
    }

    // Replaces the contents by those of the other dictionary, which is empty afterwards.
    void TakeFrom(ChildEntityDictionary& other) {
        if (this == &other) return;
        Clear();
        if (other.Empty()) return;
        TakeValues(other);
        other.NotifyModification();
        NotifyModification();
    }
    // The same for what a store or a server says is there: it counts as clean, no owner learns of it, and nothing that
    // was here is deleted from a store.
    void TakeUnmarked(ChildEntityDictionary& other) {
        if (this == &other) return;
        for (const auto& [key, value] : m_values) Orphan(*value);
        m_values.Clear();
        TakeValues(other);
        SetClean();
    }
    // Hands an entity out as if it had never been here: unmarked, free for any owner. Null when the key is absent.
    std::shared_ptr<T> Release(KeyView key) {
        const std::shared_ptr<Entity> released = Take(key);
        if (released) Orphan(*released);
        return std::static_pointer_cast<T>(released);
    }

    void Persist(Database& database) override {
        DeleteQueued(database);
        m_dirty.ForEachSet([&](std::int32_t slot) { AtSlot(slot).Persist(database); });
        m_dirty.SetZero();
    }
    void SetClean() override {
        ForgetQueued();
        m_dirty.ForEachSet([&](std::int32_t slot) { AtSlot(slot).SetClean(); });
        m_dirty.SetZero();
    }

private:
    static constexpr const char* NoNull = "ChildEntityDictionary does not support null values";

    // This dictionary is empty.
    void TakeValues(ChildEntityDictionary& other) {
        m_values.Swap(other.m_values);
        other.m_dirty.Clear();
        m_dirty = BitSet(static_cast<std::int32_t>(m_values.SlotEnd()));
        for (auto at = m_values.begin(); at != m_values.end(); ++at) {
            const auto slot = static_cast<std::int32_t>(at.CurrentSlot());
            Orphan(*at->Value());
            Adopt(*at->Value(), slot);
            m_dirty.Set(slot);
        }
    }
    Entity& AtSlot(std::int32_t slot) const {
        return *m_values.EntryAt(static_cast<typename Map::Slot>(slot))->Value();
    }
    std::shared_ptr<Entity> Take(KeyView key) {
        const auto slot = m_values.SlotOf(key);
        if (slot == Map::NoSlot) return nullptr;
        std::shared_ptr<Entity> taken = std::move(m_values.EntryAt(slot)->Value());
        m_values.RemoveAt(slot);
        m_dirty.Unset(static_cast<std::int32_t>(slot));
        return taken;
    }
    void ElementChanged(std::int32_t token) override {
        if (m_dirty.IsSet(token)) return;
        m_dirty.Set(token);
        NotifyModification();
    }
    void Renew() override {
        ForgetQueued();
        for (const auto& [key, value] : m_values) {
            RenewEntity(*value);
            m_dirty.Set(value->Token());
        }
    }

    Map m_values;
    BitSet m_dirty;  // by slot
};

template <class Key, class T>
template <class Element>
class ChildEntityDictionary<Key, T>::Walker {
    using Inner = std::conditional_t<std::is_const_v<Element>, typename Map::const_iterator, typename Map::iterator>;

public:
    using iterator_category = std::input_iterator_tag;
    using value_type = std::pair<Key, Element&>;  // the key's place may change when the loop adds one
    using difference_type = std::ptrdiff_t;
    using reference = value_type;
    using pointer = void;

    Walker() = default;
    explicit Walker(Inner at) : m_at(at) {}

    reference operator*() const { return {m_at->Key(), static_cast<Element&>(*m_at->Value())}; }
    Walker& operator++() {
        ++m_at;
        return *this;
    }
    Walker operator++(int) { return Walker(m_at++); }
    friend bool operator==(const Walker& a, const Walker& b) { return a.m_at == b.m_at; }

private:
    Inner m_at;
};

}  // namespace Korrin::ObjectModel

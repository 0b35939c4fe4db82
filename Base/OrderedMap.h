// A map whose order shows: in texts, messages and the results of the rules.
//
// The order is that of insertion, except that a new entry takes the place freed last of those still free. Writing to a
// present key keeps its place. Clear() starts afresh; removing the entries one by one does not. A copy has the same
// places, also the free ones; to close the gaps, fill a new map entry by entry.
//
//     for (auto& [key, value] : map) ...
//
// A place is a slot: a small number that an entry keeps for as long as it is in the map. A container that has marks of
// its own for each entry holds them in an array by slot.
//
// A loop survives every change of the map: a removed entry is not visited any more, an added one may be. Pointers and
// references to entries hold until the next entry is added, or until their own is removed.
//
// Keys need == and std::hash. Text keys are found by std::string_view, without a copy. One thread, or many that only
// read.
#pragma once
#include <algorithm>
#include <bit>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <iterator>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "Base/Errors.h"
#include "Base/Text.h"

namespace Korrin {

template <class K, class V>
class MapEntry {
public:
    MapEntry(K&& key, V&& value) : m_key(std::move(key)), m_value(std::move(value)) {}
    MapEntry(const MapEntry&) = default;
    MapEntry(MapEntry&&) = default;
    MapEntry& operator=(const MapEntry&) = delete;  // the key is how the map finds the entry

    const K& Key() const { return m_key; }
    V& Value() { return m_value; }
    const V& Value() const { return m_value; }

    // For structured bindings.
    template <std::size_t Index>
    auto& get() {
        if constexpr (Index == 0)
            return std::as_const(m_key);
        else
            return m_value;
    }
    template <std::size_t Index>
    const auto& get() const {
        if constexpr (Index == 0)
            return m_key;
        else
            return m_value;
    }

    friend bool operator==(const MapEntry&, const MapEntry&) = default;

private:
    K m_key;
    V m_value;
};

template <class K, class V>
class OrderedMap {
    template <bool Const>
    class Walker;

public:
    using Entry = MapEntry<K, V>;
    using KeyView = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, const K&>;
    using Slot = std::uint32_t;
    static constexpr Slot NoSlot = ~Slot{0};

    using key_type = K;
    using mapped_type = V;
    using value_type = Entry;
    using iterator = Walker<false>;
    using const_iterator = Walker<true>;

    OrderedMap() = default;
    OrderedMap(const OrderedMap&) = default;
    OrderedMap(OrderedMap&& other) noexcept { Swap(other); }
    OrderedMap& operator=(OrderedMap other) noexcept {
        Swap(other);
        return *this;
    }
    OrderedMap(std::initializer_list<std::pair<K, V>> entries) {
        Reserve(entries.size());
        for (const auto& [key, value] : entries) Add(key, value);
    }

    std::size_t Size() const { return m_size; }
    bool Empty() const { return m_size == 0; }
    void Reserve(std::size_t entries) { m_cells.reserve(entries); }

    bool Contains(KeyView key) const { return SlotOf(key) != NoSlot; }
    // Null when absent.
    V* Find(KeyView key) { return ValueIn(*this, SlotOf(key)); }
    const V* Find(KeyView key) const { return ValueIn(*this, SlotOf(key)); }
    // Raises KeyNotFound when absent.
    V& At(KeyView key) { return Present(*this, key); }
    const V& At(KeyView key) const { return Present(*this, key); }
    // Adds the key with an initial value when absent.
    V& operator[](KeyView key) {
        const std::uint32_t hash = HashToFind(key);
        Slot slot = SlotOf(key, hash);
        if (slot == NoSlot) slot = Insert(K(key), V(), hash);
        return m_cells[slot].entry->Value();
    }

    // Raises ArgumentError when the key is present; the map is then unchanged.
    Slot Add(K key, V value) {
        const std::uint32_t hash = HashToFind(key);
        if (SlotOf(key, hash) != NoSlot) throw ArgumentError("The map already has the key " + Describe(key), "key");
        return Insert(std::move(key), std::move(value), hash);
    }
    // Adds the key or replaces its value.
    Slot Set(K key, V value) {
        const std::uint32_t hash = HashToFind(key);
        const Slot slot = SlotOf(key, hash);
        if (slot == NoSlot) return Insert(std::move(key), std::move(value), hash);
        m_cells[slot].entry->Value() = std::move(value);
        return slot;
    }
    // Answers whether the key was there.
    bool Remove(KeyView key) {
        const Slot slot = SlotOf(key);
        if (slot == NoSlot) return false;
        RemoveAt(slot);
        return true;
    }
    void Clear() { OrderedMap().Swap(*this); }
    void Swap(OrderedMap& other) noexcept {
        std::swap(m_cells, other.m_cells);
        std::swap(m_heads, other.m_heads);
        std::swap(m_end, other.m_end);
        std::swap(m_free, other.m_free);
        std::swap(m_size, other.m_size);
    }

    // ---- by slot ----
    // NoSlot when absent.
    Slot SlotOf(KeyView key) const { return SlotOf(key, HashToFind(key)); }
    // Every slot in use is below this one.
    Slot SlotEnd() const { return m_end; }
    // Null when the slot is free.
    Entry* EntryAt(Slot slot) { return EntryIn(*this, slot); }
    const Entry* EntryAt(Slot slot) const { return EntryIn(*this, slot); }
    // The slot is in use.
    void RemoveAt(Slot slot) {
        if (!m_heads.empty()) Unlink(slot);
        Cell& cell = m_cells[slot];
        // It goes last: what its end calls may look at this map.
        [[maybe_unused]] const auto removed = std::exchange(cell.entry, std::nullopt);
        cell.next = std::exchange(m_free, slot);
        --m_size;
    }

    iterator begin() { return iterator(this, 0); }
    iterator end() { return {}; }
    const_iterator begin() const { return const_iterator(this, 0); }
    const_iterator end() const { return {}; }

    // The same entries in the same order.
    friend bool operator==(const OrderedMap& a, const OrderedMap& b) requires std::equality_comparable<V> {
        if (a.m_size != b.m_size) return false;
        auto other = b.begin();
        for (const Entry& entry : a)
            if (!(entry == *other++)) return false;
        return true;
    }

private:
    // A map of so many places or less is searched from end to end: quicker than an index, and quicker to copy.
    static constexpr Slot SmallSize = 4;
    static constexpr Slot FirstCapacity = 4;

    struct Cell {
        std::uint32_t hash = 0;  // 0 while there is no index
        Slot next = NoSlot;      // in use: the next slot with the same head; free: the place freed before this one
        std::optional<Entry> entry;
    };

    static std::uint32_t HashOf(KeyView key) {
        const std::uint64_t hash = std::hash<std::remove_cvref_t<KeyView>>{}(key);
        return static_cast<std::uint32_t>(hash * 0x9E3779B97F4A7C15u >> 32);
    }
    // The highest bits of a hash choose its head: they depend on every bit of the key. There are at least two heads.
    std::size_t HeadOf(std::uint32_t hash) const { return hash >> (32 - std::countr_zero(m_heads.size())); }

    std::uint32_t HashToFind(KeyView key) const { return m_heads.empty() ? 0 : HashOf(key); }
    Slot SlotOf(KeyView key, std::uint32_t hash) const {
        if (m_heads.empty()) {
            for (Slot slot = 0; slot < m_end; ++slot)
                if (const auto& entry = m_cells[slot].entry; entry && entry->Key() == key) return slot;
            return NoSlot;
        }
        for (Slot slot = m_heads[HeadOf(hash)]; slot != NoSlot; slot = m_cells[slot].next)
            if (m_cells[slot].hash == hash && m_cells[slot].entry->Key() == key) return slot;
        return NoSlot;
    }

    // The key is absent, and the hash is that of HashToFind().
    Slot Insert(K&& key, V&& value, std::uint32_t hash) {
        const Slot slot = m_free != NoSlot ? m_free : m_end;
        if (slot == m_end) {
            if (m_end == m_cells.capacity()) m_cells.reserve(std::max(FirstCapacity, 2 * m_end));
            m_cells.emplace_back();
        }
        Cell& cell = m_cells[slot];
        cell.entry.emplace(std::move(key), std::move(value));
        cell.hash = hash;
        if (slot == m_end)
            ++m_end;
        else
            m_free = cell.next;
        ++m_size;

        if (m_end > std::max<std::size_t>(SmallSize, m_heads.size()))
            BuildIndex();
        else if (!m_heads.empty())
            Link(slot);
        return slot;
    }
    void BuildIndex() {
        const bool first = m_heads.empty();
        m_heads.assign(std::bit_ceil(m_cells.capacity()), NoSlot);
        for (Slot slot = 0; slot < m_end; ++slot) {
            Cell& cell = m_cells[slot];
            if (!cell.entry) continue;
            if (first) cell.hash = HashOf(cell.entry->Key());
            Link(slot);
        }
    }
    void Link(Slot slot) {
        Cell& cell = m_cells[slot];
        cell.next = std::exchange(m_heads[HeadOf(cell.hash)], slot);
    }
    void Unlink(Slot slot) {
        Slot* link = &m_heads[HeadOf(m_cells[slot].hash)];
        while (*link != slot) link = &m_cells[*link].next;
        *link = m_cells[slot].next;
    }

    static auto* EntryIn(auto& map, Slot slot) {
        return slot < map.m_end && map.m_cells[slot].entry ? &*map.m_cells[slot].entry : nullptr;
    }
    static auto* ValueIn(auto& map, Slot slot) { return slot == NoSlot ? nullptr : &map.m_cells[slot].entry->Value(); }
    static auto& Present(auto& map, KeyView key) {
        if (auto* value = map.Find(key)) return *value;
        throw KeyNotFound("The map has no key " + Describe(key));
    }
    static std::string Describe(KeyView key) {
        if constexpr (std::is_same_v<K, std::string>)
            return '"' + std::string(key) + '"';
        else if constexpr (HasToText<K>)
            return ToText(key);
        else if constexpr (std::is_arithmetic_v<K>)
            return std::to_string(key);
        else
            return "that was asked for";
    }

    std::vector<Cell> m_cells;
    std::vector<Slot> m_heads;  // by hash: the first slot of a chain; empty while the map is small
    Slot m_end = 0;             // the number of cells: the vector would have to divide for it
    Slot m_free = NoSlot;       // the place freed last
    std::size_t m_size = 0;
};

// Holds a slot, not a pointer, so that the map may change under it.
template <class K, class V>
template <bool Const>
class OrderedMap<K, V>::Walker {
    using Map = std::conditional_t<Const, const OrderedMap, OrderedMap>;

public:
    using iterator_category = std::forward_iterator_tag;
    using value_type = Entry;
    using difference_type = std::ptrdiff_t;
    using reference = std::conditional_t<Const, const Entry&, Entry&>;
    using pointer = std::conditional_t<Const, const Entry*, Entry*>;

    Walker() = default;  // the end of every map
    Walker(Map* map, Slot slot) : m_map(map), m_slot(slot) { SkipFree(); }

    Slot CurrentSlot() const { return m_slot; }
    reference operator*() const { return *m_map->m_cells[m_slot].entry; }
    pointer operator->() const { return &**this; }
    Walker& operator++() {
        ++m_slot;
        SkipFree();
        return *this;
    }
    Walker operator++(int) {
        const Walker before = *this;
        ++*this;
        return before;
    }
    friend bool operator==(const Walker& a, const Walker& b) { return a.m_slot == b.m_slot; }

private:
    void SkipFree() {
        while (m_slot < m_map->m_end && !m_map->m_cells[m_slot].entry) ++m_slot;
        if (m_slot >= m_map->m_end) m_slot = NoSlot;
    }
    Map* m_map = nullptr;
    Slot m_slot = NoSlot;
};

}  // namespace Korrin

template <class K, class V>
struct std::tuple_size<Korrin::MapEntry<K, V>> : std::integral_constant<std::size_t, 2> {};
template <class K, class V>
struct std::tuple_element<0, Korrin::MapEntry<K, V>> {
    using type = const K;
};
template <class K, class V>
struct std::tuple_element<1, Korrin::MapEntry<K, V>> {
    using type = V;
};

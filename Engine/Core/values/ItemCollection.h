// Amounts of items by id: a player's stock, costs, rewards, production, cargo. "(t_hc=10),(t_rss_a=50)" as text.
//
// The operations below keep amounts above 0 only and remove an entry that falls to 0; amounts never leave the range of
// 32 bits. Other amounts enter through texts, lists of pairs, AddRange and the container's own Add and Set.
//
// The order of the entries shows: see Base/OrderedMap.h. Two collections are equal when they hold the same amounts, in
// whatever order.
//
// A collection held by an entity is a member made with {this}; all others are plain values and cheap to copy.
#pragma once
#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <utility>

#include "ObjectModel/ChildValues.h"

namespace Korrin {
class Json;
}

namespace Korrin::Engine::Core {

using ItemAmount = std::pair<std::string, std::int32_t>;

class ItemCollectionBase : public ObjectModel::ChildValueDictionary<std::string, std::int32_t> {
public:
    std::int32_t Num(std::string_view itemId) const;  // 0 when absent
    bool HasItem(std::string_view itemId) const { return Num(itemId) > 0; }
    bool Has(const ItemCollectionBase& items) const;               // at least as much of each
    bool Has(std::string_view itemId, std::int32_t amount) const;  // false when absent, whatever the amount
    bool IsEmpty() const;                                          // no amount above 0
    std::int32_t SumOfAllItems() const;
    std::int32_t Length() const { return Count(); }
    // The first entry, or ("t_none", 0).
    ItemAmount FirstItem() const { return GetItemAt(0); }
    // ("t_none", 0) past the end; raises OutOfRange below 0.
    ItemAmount GetItemAt(std::int32_t index) const;

    std::string ToString() const;
    std::int32_t GetHashCode() const;  // depends on the order
    friend bool operator==(const ItemCollectionBase& a, const ItemCollectionBase& b) {
        return a.Count() == b.Count() && a.SameAmounts(b);
    }

    // New collections of the left operand's kind, without amounts of 0 or less. Copies, even of temporaries: what is
    // gone leaves a gap in the order, which only a copy closes.
    template <std::derived_from<ItemCollectionBase> Items>
    friend Items operator+(const Items& a, const ItemCollectionBase& b) {
        Items sum = a;
        sum.KeepPositive();
        sum.AddPositive(b);
        return sum;
    }
    template <std::derived_from<ItemCollectionBase> Items>
    friend Items operator-(const Items& a, const ItemCollectionBase& b) {
        Items rest = a;
        rest.KeepPositive();
        rest.SubtractAll(b);
        return rest;
    }
    // With a fraction, halves go to the even number.
    template <std::derived_from<ItemCollectionBase> Items, class Factor>
    requires std::same_as<Factor, std::int32_t> || std::same_as<Factor, float>
    friend Items operator*(const Items& a, Factor factor) {
        Items product = a;
        product.KeepPositive();
        product.Scale(factor);
        return product;
    }

    void Persist(ObjectModel::Database& database) override { PersistRows(database, *this); }

protected:
    using ChildValueDictionary::ChildValueDictionary;

    // Raises CoreError for a text that is no list of items, ArgumentError for an id that occurs twice.
    void Parse(std::string_view text);
    void AddPositive(const ItemCollectionBase& items);
    void KeepPositive();
    void AddAmount(std::string_view itemId, std::int32_t amount);
    void SubtractAmount(std::string_view itemId, std::int32_t amount);
    void SubtractAll(const ItemCollectionBase& items);
    void Scale(std::int32_t factor);
    void Scale(float factor);

private:
    bool SameAmounts(const ItemCollectionBase& other) const;
    template <class Function>
    void ChangeAmounts(Function function);
};

class ImmutableItemCollection;

class ItemCollection : public ItemCollectionBase {
public:
    explicit ItemCollection(ObjectModel::Entity* owner = nullptr,
                            ObjectModel::ChildKind kind = ObjectModel::ChildKind::Plain)
        : ItemCollectionBase(owner, kind) {}
    explicit ItemCollection(std::string_view contents) { Parse(contents); }
    explicit ItemCollection(std::span<const ItemAmount> contents) { AddRange(contents); }
    explicit ItemCollection(const ImmutableItemCollection& items);  // amounts above 0

    // Nothing happens for an amount of 0 or less.
    void Add(std::string_view itemId, std::int32_t amount) { AddAmount(itemId, amount); }
    void Add(const ItemCollectionBase& items) { AddPositive(items); }
    // Adds new entries as they are. Raises ArgumentError for an id that is present, and for the collection itself.
    void AddRange(std::span<const ItemAmount> items);
    void AddRange(const ItemCollectionBase& items);

    // Removes the item when the amount is 0 or less.
    void SetTo(std::string_view itemId, std::int32_t amount);
    // Replaces the contents by the amounts above 0.
    void SetTo(const ItemCollectionBase& items);

    // Nothing happens for an absent item. A negative amount raises the stock: test what comes from outside.
    void Subtract(std::string_view itemId, std::int32_t amount) { SubtractAmount(itemId, amount); }
    void Subtract(const ItemCollectionBase& items) { SubtractAll(items); }

    void Persist(ObjectModel::Database& database) override { PersistRows(database, *this); }
};

// A player's stock.
class Inventory final : public ItemCollection {
public:
    explicit Inventory(ObjectModel::Entity* owner = nullptr) : ItemCollection(owner) {}

    void Update(const ItemCollectionBase& newer) { SetTo(newer); }
    void Persist(ObjectModel::Database& database) override { PersistRows(database, *this); }
};

// Costs and configured lists, which nobody changes.
class ImmutableItemCollection final : public ItemCollectionBase {
public:
    static const ImmutableItemCollection Empty;

    explicit ImmutableItemCollection(ObjectModel::Entity* owner = nullptr) : ItemCollectionBase(owner) {}
    explicit ImmutableItemCollection(std::string_view contents) { Parse(contents); }
    explicit ImmutableItemCollection(std::span<const ItemAmount> contents);
    ImmutableItemCollection(const ItemCollection& items) { AddPositive(items); }  // amounts above 0
    static ImmutableItemCollection AsItem(std::string_view itemId);               // one of it

    void Persist(ObjectModel::Database& database) override { PersistRows(database, *this); }

private:
    using ItemCollectionBase::Add;
    using ItemCollectionBase::Clear;
    using ItemCollectionBase::Remove;
    using ItemCollectionBase::Set;
};

inline std::string ToText(const ItemCollectionBase& items) { return items.ToString(); }

// {"t_hc":10,"t_rss_a":50}. Reading adds the amounts above 0; it raises FormatError, or ArgumentError for an id that is
// already there, and then changes nothing.
Json ToJson(const ItemCollectionBase& items);
void FromJson(const Json& json, ItemCollection& items);

}  // namespace Korrin::Engine::Core

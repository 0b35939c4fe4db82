// The maps of the cloud library, for the sources of the bindings. They are read and written through the library, one
// element a call: turn a whole one into a plain map with ToDictionary(), and back with ToSwigDict()
// (SwigTypeExtensions.h).
//
// A value that is a record comes as a view, good while the map keeps it. The map keeps copies of what it is given. What
// the library refuses, such as a key that is not there, raises its error.
#pragma once
#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "Base/OrderedMap.h"
#include "CloudSdk/native/Enumerator.h"
#include "CloudSdk/native/FromNative.h"
#include "CloudSdk/native/NIMBOSDKPINVOKE.h"

namespace Nimbo {

template <class Entries, class Key, class Value>
class NativeMap : public Proxy {
public:
    using Pair = std::pair<Key, Value>;
    using Plain = Korrin::OrderedMap<Key, Value>;

    NativeMap() : Proxy(Entries::ClassName, Entries::New(), Entries::Delete) {}
    explicit NativeMap(const NativeMap& other) : Proxy(Entries::ClassName, Entries::Copy(other), Entries::Delete) {}
    explicit NativeMap(Abi::Object view) : Proxy(Entries::ClassName, view) {}
    NativeMap(NativeMap&&) noexcept = default;

    Value Item(const Key& key) const { return FromNative<Value>(Entries::getitem(*this, key)); }
    void SetItem(const Key& key, const Value& value) { Entries::setitem(*this, key, value); }
    void Add(const Key& key, const Value& value) { Entries::Add(*this, key, value); }
    bool ContainsKey(const Key& key) const { return Entries::ContainsKey(*this, key); }
    bool Remove(const Key& key) { return Entries::Remove(*this, key); }
    std::optional<Value> TryGetValue(const Key& key) const {
        if (!ContainsKey(key)) return std::nullopt;
        return Item(key);
    }

    // For values that can be compared. Like Item(), Contains() raises for a key that is not there.
    bool Contains(const Key& key, const Value& value) const { return Item(key) == value; }
    bool Remove(const Key& key, const Value& value) { return Contains(key, value) && Remove(key); }

    std::int32_t Count() const { return static_cast<std::int32_t>(Entries::size(*this)); }
    bool empty() const { return Entries::empty(*this); }
    void Clear() { Entries::Clear(*this); }

    // In the library's order.
    std::vector<Key> Keys() const {
        std::vector<Key> keys;
        const std::int32_t count = Count();
        if (count == 0) return keys;
        const Abi::Object iterator = Entries::create_iterator_begin(*this);
        while (std::ssize(keys) < count) keys.push_back(FromNative<Key>(Entries::get_next_key(*this, iterator)));
        Entries::destroy_iterator(*this, iterator);
        return keys;
    }
    std::vector<Value> Values() const {
        std::vector<Value> values;
        for (const Key& key : Keys()) values.push_back(Item(key));
        return values;
    }
    void CopyTo(std::span<Pair> array, std::int32_t arrayIndex = 0) const {
        if (arrayIndex < 0) throw Error(ErrorKind::ArgumentOutOfRange, "Value is less than zero", "arrayIndex");
        if (std::int64_t{arrayIndex} + Count() > std::ssize(array))
            throw Error(ErrorKind::Argument, "Number of elements to copy is too large.");
        Pair* target = array.data() + arrayIndex;
        for (const Key& key : Keys()) *target++ = Pair(key, Item(key));
    }

    // The map has to outlive it.
    Enumerator<Pair> GetEnumerator() const {
        return {[this] { return Count(); },
                [this, keys = Keys()](std::int32_t index) { return Pair(keys[index], Item(keys[index])); }};
    }
};

// Defines a class of maps over the library's functions of that name.
#define NIMBO_MAP(Map, Key, Value)                                                                   \
    struct Map##Entries {                                                                            \
        static constexpr const char* ClassName = #Map;                                               \
        static constexpr auto& New = NIMBOSDKPINVOKE::new_##Map##_0;                                 \
        static constexpr auto& Copy = NIMBOSDKPINVOKE::new_##Map##_1;                                \
        static constexpr auto& Delete = NIMBOSDKPINVOKE::delete_##Map;                               \
        static constexpr auto& getitem = NIMBOSDKPINVOKE::Map##_getitem;                             \
        static constexpr auto& setitem = NIMBOSDKPINVOKE::Map##_setitem;                             \
        static constexpr auto& Add = NIMBOSDKPINVOKE::Map##_Add;                                     \
        static constexpr auto& ContainsKey = NIMBOSDKPINVOKE::Map##_ContainsKey;                     \
        static constexpr auto& Remove = NIMBOSDKPINVOKE::Map##_Remove;                               \
        static constexpr auto& size = NIMBOSDKPINVOKE::Map##_size;                                   \
        static constexpr auto& empty = NIMBOSDKPINVOKE::Map##_empty;                                 \
        static constexpr auto& Clear = NIMBOSDKPINVOKE::Map##_Clear;                                 \
        static constexpr auto& create_iterator_begin = NIMBOSDKPINVOKE::Map##_create_iterator_begin; \
        static constexpr auto& get_next_key = NIMBOSDKPINVOKE::Map##_get_next_key;                   \
        static constexpr auto& destroy_iterator = NIMBOSDKPINVOKE::Map##_destroy_iterator;           \
    };                                                                                               \
    using Map = NativeMap<Map##Entries, Key, Value>;                                                 \
    template <>                                                                                      \
    struct NativeFor<Map::Plain> {                                                                   \
        using Type = Map;                                                                            \
    };

}  // namespace Nimbo

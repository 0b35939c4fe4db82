// The lists of the cloud library, for the sources of the bindings. They are read and written through the library, one
// element a call: turn a whole one into a plain list with ToList(), and back with ToSwigList() (SwigTypeExtensions.h).
//
// An element that is a record comes as a view, good while the list is unchanged; getitemcopy() and CopyTo() give copies
// to keep. The list keeps copies of what it is given. What the library refuses, such as an index that is not there,
// raises its error.
#pragma once
#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "CloudSdk/native/Enumerator.h"
#include "CloudSdk/native/FromNative.h"
#include "CloudSdk/native/NIMBOSDKPINVOKE.h"

namespace Nimbo {

// Entries names the library's functions for one kind of list, as NIMBO_LIST defines them. A member
// of a template is compiled only when it is used, so a list whose Entries lack the searching
// functions works as long as nobody calls Contains(), IndexOf(), LastIndexOf() or Remove().
template <class Entries, class Element>
class NativeList : public Proxy {
public:
    using Plain = std::vector<Element>;

    // This and the next two go through the private constructor, which raises what the library
    // reported and makes the list the owner of the new object.
    NativeList() : NativeList(Entries::New()) {}
    // Explicit, since it copies the whole list inside the library: passing a list by value doesn't
    // compile, and a copy has to be spelled out.
    explicit NativeList(const NativeList& other) : NativeList(Entries::Copy(other)) {}
    explicit NativeList(std::int32_t capacity) : NativeList(Entries::NewWithCapacity(capacity)) {}
    // Without a delete function: the end of a view leaves the object alone, and its owner has to
    // outlive it.
    explicit NativeList(Abi::Object view) : Proxy(Entries::ClassName, view) {}
    // Has to be asked for, because the copy constructor above suppresses the implicit one. The
    // source is left disposed, and using it raises. Declaring it also rules out assignment between
    // lists.
    NativeList(NativeList&&) noexcept = default;

    Element Item(std::int32_t index) const { return FromNative<Element>(Entries::getitem(*this, index)); }
    Element getitemcopy(std::int32_t index) const { return FromNative<Element>(Entries::getitemcopy(*this, index)); }
    void SetItem(std::int32_t index, const Element& value) { Entries::setitem(*this, index, value); }

    // The library counts in Abi::Size, while indices here have 32 bits.
    std::int32_t Count() const { return static_cast<std::int32_t>(Entries::size(*this)); }
    std::int32_t Capacity() const { return static_cast<std::int32_t>(Entries::capacity(*this)); }
    void SetCapacity(std::int32_t capacity) {
        // Also keeps a negative capacity from the cast below. With four elements, 3 raises and 4
        // passes.
        if (capacity < Count())
            throw Error(ErrorKind::ArgumentOutOfRange, "Value is less than the number of elements", "Capacity");
        Entries::reserve(*this, static_cast<Abi::Size>(capacity));
    }

    void Add(const Element& value) { Entries::Add(*this, value); }
    // The values may be the list itself: x x becomes x x x x.
    void AddRange(const NativeList& values) { Entries::AddRange(*this, values); }
    // An index equal to Count() appends.
    void Insert(std::int32_t index, const Element& value) { Entries::Insert(*this, index, value); }
    void InsertRange(std::int32_t index, const NativeList& values) { Entries::InsertRange(*this, index, values); }
    // Overwrites from the index on and never grows the list: values that reach past its end raise
    // an error.
    void SetRange(std::int32_t index, const NativeList& values) { Entries::SetRange(*this, index, values); }
    void RemoveAt(std::int32_t index) { Entries::RemoveAt(*this, index); }
    void RemoveRange(std::int32_t index, std::int32_t count) { Entries::RemoveRange(*this, index, count); }
    void Clear() { Entries::Clear(*this); }
    void Reverse() { Entries::Reverse(*this); }
    void Reverse(std::int32_t index, std::int32_t count) { Entries::ReverseRange(*this, index, count); }

    // None when the library gives none.
    std::optional<NativeList> GetRange(std::int32_t index, std::int32_t count) const {
        return Adopt(Entries::GetRange(*this, index, count));
    }
    static std::optional<NativeList> Repeat(const Element& value, std::int32_t count) {
        return Adopt(Entries::Repeat(value, count));
    }

    // Texts and bytes only: records can't be compared.
    bool Contains(const Element& value) const { return Entries::Contains(*this, value); }
    std::int32_t IndexOf(const Element& value) const { return Entries::IndexOf(*this, value); }  // -1 when absent
    std::int32_t LastIndexOf(const Element& value) const { return Entries::LastIndexOf(*this, value); }
    bool Remove(const Element& value) { return Entries::Remove(*this, value); }  // the first one

    // The array needs room for the whole list behind arrayIndex.
    void CopyTo(std::span<Element> array, std::int32_t arrayIndex = 0) const { CopyTo(0, array, arrayIndex, Count()); }
    void CopyTo(std::int32_t index, std::span<Element> array, std::int32_t arrayIndex, std::int32_t count) const {
        // The first negative number in this order is the one the error names. Only the first pair
        // is spelled out; the type of the other two follows from it.
        for (const auto& [name, value] : {std::pair("index", index), {"arrayIndex", arrayIndex}, {"count", count}})
            if (value < 0) throw Error(ErrorKind::ArgumentOutOfRange, "Value is less than zero", name);
        // Added in 64 bits, as two large 32-bit numbers would overflow. With four elements, index
        // 1 and count 4 give 5 and raise. Both ends are checked before the first element is
        // written, so a refused call leaves the array as it was.
        if (std::int64_t{index} + count > Count() || std::int64_t{arrayIndex} + count > std::ssize(array))
            throw Error(ErrorKind::Argument, "Number of elements to copy is too large.");
        // Copies and not Item(), whose views of records would be good only while the list is
        // unchanged.
        for (std::int32_t i = 0; i < count; ++i) array[arrayIndex + i] = getitemcopy(index + i);
    }

    // The list has to outlive it.
    Enumerator<Element> GetEnumerator() const {
        // Both functions hold this list's address and read it anew at each call; no snapshot is
        // taken. Moving the list leaves the enumerator with the emptied source, so it can't follow
        // the elements to their new owner.
        return {[this] { return Count(); }, [this](std::int32_t index) { return Item(index); }};
    }

private:
    // Private, so that an owner comes only from a function here that has just made the object. A
    // null object raises; where null is a valid answer, Adopt() has to look first.
    explicit NativeList(Created created) : Proxy(Entries::ClassName, created, Entries::Delete) {}

    // For functions that may give no list without that being an error.
    static std::optional<NativeList> Adopt(Created created) {
        // An error can be pending even with an object. The constructor then raises it and the
        // object is deleted.
        if (created) return NativeList(created);
        // The entry leaves errors pending when its result is a new object, so they have to be
        // raised here. Otherwise null would pass for a plain absence and the error would come up
        // at a later call.
        SWIGPendingException::Raise();
        return std::nullopt;
    }
};

// Defines a class of lists over the library's functions of that name; texts and bytes add those that search.
#define NIMBO_LIST(List, Element, ...)                                            \
    struct List##Entries {                                                        \
        static constexpr const char* ClassName = #List;                           \
        static constexpr auto& New = NIMBOSDKPINVOKE::new_##List##_0;             \
        static constexpr auto& Copy = NIMBOSDKPINVOKE::new_##List##_1;            \
        static constexpr auto& NewWithCapacity = NIMBOSDKPINVOKE::new_##List##_2; \
        static constexpr auto& Delete = NIMBOSDKPINVOKE::delete_##List;           \
        static constexpr auto& getitem = NIMBOSDKPINVOKE::List##_getitem;         \
        static constexpr auto& getitemcopy = NIMBOSDKPINVOKE::List##_getitemcopy; \
        static constexpr auto& setitem = NIMBOSDKPINVOKE::List##_setitem;         \
        static constexpr auto& size = NIMBOSDKPINVOKE::List##_size;               \
        static constexpr auto& capacity = NIMBOSDKPINVOKE::List##_capacity;       \
        static constexpr auto& reserve = NIMBOSDKPINVOKE::List##_reserve;         \
        static constexpr auto& Add = NIMBOSDKPINVOKE::List##_Add;                 \
        static constexpr auto& AddRange = NIMBOSDKPINVOKE::List##_AddRange;       \
        static constexpr auto& Insert = NIMBOSDKPINVOKE::List##_Insert;           \
        static constexpr auto& InsertRange = NIMBOSDKPINVOKE::List##_InsertRange; \
        static constexpr auto& SetRange = NIMBOSDKPINVOKE::List##_SetRange;       \
        static constexpr auto& RemoveAt = NIMBOSDKPINVOKE::List##_RemoveAt;       \
        static constexpr auto& RemoveRange = NIMBOSDKPINVOKE::List##_RemoveRange; \
        static constexpr auto& Clear = NIMBOSDKPINVOKE::List##_Clear;             \
        static constexpr auto& Reverse = NIMBOSDKPINVOKE::List##_Reverse_0;       \
        static constexpr auto& ReverseRange = NIMBOSDKPINVOKE::List##_Reverse_1;  \
        static constexpr auto& GetRange = NIMBOSDKPINVOKE::List##_GetRange;       \
        static constexpr auto& Repeat = NIMBOSDKPINVOKE::List##_Repeat;           \
        __VA_ARGS__                                                               \
    };                                                                            \
    using List = NativeList<List##Entries, Element>;                              \
    template <>                                                                   \
    struct NativeFor<List::Plain> {                                               \
        using Type = List;                                                        \
    };
// Goes into the last argument of NIMBO_LIST and so becomes part of that list's Entries. The names
// have to match those NativeList calls.
#define NIMBO_LIST_SEARCH(List)                                               \
    static constexpr auto& Contains = NIMBOSDKPINVOKE::List##_Contains;       \
    static constexpr auto& IndexOf = NIMBOSDKPINVOKE::List##_IndexOf;         \
    static constexpr auto& LastIndexOf = NIMBOSDKPINVOKE::List##_LastIndexOf; \
    static constexpr auto& Remove = NIMBOSDKPINVOKE::List##_Remove;

}  // namespace Nimbo

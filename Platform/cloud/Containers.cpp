/*
 * Exports dictionaries and lists to the program as C functions, which three macros stamp out for
 * the container types named below them. Of turns a handle into the container, Keep takes arguments
 * in, Show brings results out, and PlaceIn or RangeIn checks a place before it is touched. Where a
 * check fails within Try, the error is reported and the function returns an empty value. Functions
 * that take a second list copy it first, so a list can be added to or inserted into itself. No
 * lock is taken here, so calls that change a container must not overlap with others on it.
 */
#include <algorithm>
#include <iterator>
#include <type_traits>

#include "Base/Errors.h"
#include "Platform/cloud/Library.h"
#include "Platform/cloud/Records.h"

namespace Nimbo::Abi {

namespace {

// ---- elements, from and to the types that cross ----

template <class Stored, class Native>
Stored Keep(Native value) {
    // Native is deduced from the argument and picks the branch at compile time; the others are
    // discarded, so they need not compile for it. A text is copied into a string, and a null one
    // becomes the empty string. An object is copied out of its handle, which gives the container
    // an element of its own, and a null handle gives a default Stored. What is left is cast, as
    // the Int that becomes a key of NetworkProviderDict.
    if constexpr (std::is_same_v<Native, Text>)
        return Read(value);
    else if constexpr (std::is_same_v<Native, Object>)
        return Of<Stored>(value);
    else
        return static_cast<Stored>(value);
}

// The way back from Keep. Nothing in the argument tells Native, so callers have to name it, and
// with it they settle who owns the result: NewText and NewObject are made anew for the program,
// while an Object still belongs to the container and must not be deleted. The value is taken by
// reference because Lend needs the address of the element itself; with a copy, the handle would
// point to a local that is gone on return.
template <class Native, class Stored>
Native Show(Stored& value) {
    // For ConsentItems, getitem asks for Object and getitemcopy for NewObject, so the same element
    // comes out lent from one and as a separate copy from the other. A lent handle is good just as
    // long as its element stays where it is: Clear and RemoveAt can end it, and a list that
    // outgrows its capacity moves its elements. A copy outlasts the list, and the program has to
    // delete it.
    if constexpr (std::is_same_v<Native, NewText>)
        return GiveText(value);
    else if constexpr (std::is_same_v<Native, NewObject>)
        return Give(std::remove_const_t<Stored>(value));
    else if constexpr (std::is_same_v<Native, Object>)
        return Lend(value);
    else
        return static_cast<Native>(value);
}

// ---- places in a list. Each argument at fault is reported ----

std::size_t CheckSize(Int size, const char* parameter) {
    // This has to stand before the cast: as a 64-bit size, -1 would become 18446744073709551615,
    // and the list would be asked for that many elements. Zero passes and gives an empty list. The
    // parameter is the name that the caller's argument bears in the report, "capacity" or "count".
    if (size < 0) throw Korrin::OutOfRange("A number of elements can't be negative", parameter);
    return static_cast<std::size_t>(size);
}

// Turns an index from the program into an iterator, or throws, so callers stand within Try. Insert
// and InsertRange set orEnd, because a new element may also go behind the last one. The functions
// that read, replace or erase an element leave it out, since there is no element at the end.
auto PlaceIn(auto& list, Int index, bool orEnd = false) {
    // The bool counts as 0 or 1 in the sum. In a list of three, index 3 is refused without orEnd,
    // as 3 >= 3, and accepted with it, as 3 >= 4 is false. An empty list has no valid index except
    // 0 with orEnd. std::ssize is signed, which keeps the comparison free of conversions to
    // unsigned.
    if (index < 0 || index >= std::ssize(list) + orEnd) throw Korrin::OutOfRange("The list has no such index", "index");
    // With orEnd and an index equal to the size this is end(), which can be inserted before but
    // not read.
    return list.begin() + index;
}

// Turns a start and a count into a pair of iterators, the second one behind the last element of
// the range. GetRange, RemoveRange, Reverse_1 and SetRange rely on it to refuse a range before
// anything has changed, so a refused call leaves the list as it was.
auto RangeIn(auto& list, Int index, Int count) {
    // Reported at once instead of thrown, so that count is still looked at. Index -1 with count -1
    // gives two reports of arguments out of range, and then the exception below adds a third about
    // the range as a whole.
    if (index < 0) ReportOutOfRange("An index can't be negative", "index");
    // Zero is no error: it gives an empty range, for which the callers do nothing or return an
    // empty list.
    if (count < 0) ReportOutOfRange("A number of elements can't be negative", "count");
    // The negative cases are tested again because the reports above do not leave the function. The
    // sum is made in 64 bits: index 2147483647 and count 1 give 2147483648, which is larger than
    // the list, where a 32-bit sum would overflow. In a list of three, index 2 with count 2 is
    // refused, as 4 > 3, while index 3 with count 0 passes as an empty range at the end.
    if (index < 0 || count < 0 || std::int64_t{index} + count > std::ssize(list))
        throw Korrin::ArgumentError("The list has no such range");
    // SetRange uses just the first iterator, but the count it passes, the number of its values, is
    // what ensures that they fit. It overwrites elements and does not make the list longer.
    return std::pair(list.begin() + index, list.begin() + index + count);
}

// Finds the first element that is equal by ==, or gives -1, also for an empty list. Contains and
// Remove of the SEARCHES macro build on it, so Remove takes out one element even if the value
// occurs several times.
template <class List>
Int IndexIn(const List& list, const typename List::value_type& element) {
    // Goes through the elements one by one from the front, so the cost grows with the list.
    const auto found = std::ranges::find(list, element);
    // The end has to be told apart first: in {a, b, a}, a is found at distance 0 and b at 1, but a
    // missing c would give 3, which looks like an index.
    return found == list.end() ? -1 : static_cast<Int>(found - list.begin());
}

// Mirrors IndexIn from the back: with duplicates it gives the highest index, and it also gives -1
// for a value that is absent.
template <class List>
Int LastIndexIn(const List& list, const typename List::value_type& element) {
    // Reverse iterators start at the last element, so the first hit is the last equal element and
    // the search can stop there.
    const auto found = std::find(list.rbegin(), list.rend(), element);
    // In {5, 7, 5, 9}, the search for 5 stops one step after rbegin. The distance to rend is then
    // 3, and less 1 gives index 2. For a missing value found is rend itself, so 0 - 1 gives -1
    // without a case of its own.
    return static_cast<Int>(list.rend() - found) - 1;
}

}  // namespace

extern "C" {

// An exception that meets noexcept ends the process, so work whose failure the program should hear
// of belongs within Try, as in getitem and Add. To iterate, create_iterator_begin puts an iterator
// on the heap, get_next_key returns its key and steps on, and destroy_iterator must release it. A
// default iterator marks the end, and a null handle counts as one too. At the end an empty
// KeyResult comes back; with Int keys that is 0, which may also be a key, so callers should count
// with size. Changing the map meanwhile may invalidate the iterator.
#define MAP(Map, GivenKey, KeyResult, Value, ValueResult)                                           \
    NewObject Nimbo_new_##Map##_0() noexcept { return Give(Map()); }                                \
    NewObject Nimbo_new_##Map##_1(Object other) noexcept { return Give(Of<Map>(other)); }           \
    void Nimbo_delete_##Map(Object map) noexcept { Delete<Map>(map); }                              \
    ValueResult Nimbo_##Map##_getitem(Object map, GivenKey key) noexcept {                          \
        return Try([&] { return Show<ValueResult>(Of<Map>(map).At(Keep<Map::key_type>(key))); });   \
    }                                                                                               \
    void Nimbo_##Map##_setitem(Object map, GivenKey key, Value value) noexcept {                    \
        Of<Map>(map).Set(Keep<Map::key_type>(key), Keep<Map::mapped_type>(value));                  \
    }                                                                                               \
    void Nimbo_##Map##_Add(Object map, GivenKey key, Value value) noexcept {                        \
        Try([&] { Of<Map>(map).Add(Keep<Map::key_type>(key), Keep<Map::mapped_type>(value)); });    \
    }                                                                                               \
    Bool Nimbo_##Map##_ContainsKey(Object map, GivenKey key) noexcept {                             \
        return Truth(Of<Map>(map).Contains(Keep<Map::key_type>(key)));                              \
    }                                                                                               \
    Bool Nimbo_##Map##_Remove(Object map, GivenKey key) noexcept {                                  \
        return Truth(Of<Map>(map).Remove(Keep<Map::key_type>(key)));                                \
    }                                                                                               \
    Size Nimbo_##Map##_size(Object map) noexcept { return static_cast<Size>(Of<Map>(map).Size()); } \
    Bool Nimbo_##Map##_empty(Object map) noexcept { return Truth(Of<Map>(map).Empty()); }           \
    void Nimbo_##Map##_Clear(Object map) noexcept { Of<Map>(map).Clear(); }                         \
    Object Nimbo_##Map##_create_iterator_begin(Object map) noexcept {                               \
        return reinterpret_cast<Object>(Give(Of<Map>(map).begin()));                                \
    }                                                                                               \
    KeyResult Nimbo_##Map##_get_next_key(Object, Object iterator) noexcept {                        \
        auto& next = Of<Map::iterator>(iterator);                                                   \
        return next == Map::iterator() ? KeyResult() : Show<KeyResult>((*next++).Key());            \
    }                                                                                               \
    void Nimbo_##Map##_destroy_iterator(Object, Object iterator) noexcept { Delete<Map::iterator>(iterator); }
// The types of a key going in and coming out, then the same for a value. A NewText that comes out
// is a copy for the program, while the dictionaries with Object values lend them, so such a handle
// must not be used once its entry or the map is gone.
MAP(StringDict, Text, NewText, Text, NewText)
MAP(VariantDict, Text, NewText, Object, Object)
MAP(NetworkProviderDict, Int, Int, Text, NewText)
MAP(OtherPlayerDict, Text, NewText, Object, Object)
MAP(AssetsInfoDict, Text, NewText, Object, Object)

#define LIST(List, Element, Item, ItemCopy)                                                                       \
    NewObject Nimbo_new_##List##_0() noexcept { return Give(List()); }                                            \
    NewObject Nimbo_new_##List##_1(Object other) noexcept { return Give(Of<List>(other)); }                       \
    NewObject Nimbo_new_##List##_2(Int capacity) noexcept {                                                       \
        return Try([&] {                                                                                          \
            List list;                                                                                            \
            list.reserve(CheckSize(capacity, "capacity"));                                                        \
            return Give(std::move(list));                                                                         \
        });                                                                                                       \
    }                                                                                                             \
    void Nimbo_delete_##List(Object list) noexcept { Delete<List>(list); }                                        \
    Item Nimbo_##List##_getitem(Object list, Int index) noexcept {                                                \
        return Try([&] { return Show<Item>(*PlaceIn(Of<List>(list), index)); });                                  \
    }                                                                                                             \
    ItemCopy Nimbo_##List##_getitemcopy(Object list, Int index) noexcept {                                        \
        return Try([&] { return Show<ItemCopy>(*PlaceIn(Of<List>(list), index)); });                              \
    }                                                                                                             \
    void Nimbo_##List##_setitem(Object list, Int index, Element value) noexcept {                                 \
        Try([&] { *PlaceIn(Of<List>(list), index) = Keep<List::value_type>(value); });                            \
    }                                                                                                             \
    Size Nimbo_##List##_size(Object list) noexcept { return static_cast<Size>(Of<List>(list).size()); }           \
    Size Nimbo_##List##_capacity(Object list) noexcept { return static_cast<Size>(Of<List>(list).capacity()); }   \
    void Nimbo_##List##_reserve(Object list, Size size) noexcept {                                                \
        Korrin::Guarded("Nimbo_" #List "_reserve", [&] { Of<List>(list).reserve(size); });                        \
    }                                                                                                             \
    void Nimbo_##List##_Add(Object list, Element value) noexcept {                                                \
        Of<List>(list).push_back(Keep<List::value_type>(value));                                                  \
    }                                                                                                             \
    void Nimbo_##List##_Clear(Object list) noexcept { Of<List>(list).clear(); }                                   \
    void Nimbo_##List##_Insert(Object list, Int index, Element value) noexcept {                                  \
        Try([&] { Of<List>(list).insert(PlaceIn(Of<List>(list), index, true), Keep<List::value_type>(value)); }); \
    }                                                                                                             \
    void Nimbo_##List##_RemoveAt(Object list, Int index) noexcept {                                               \
        Try([&] { Of<List>(list).erase(PlaceIn(Of<List>(list), index)); });                                       \
    }                                                                                                             \
    void Nimbo_##List##_AddRange(Object list, Object values) noexcept {                                           \
        const List copy = Of<List>(values);                                                                       \
        Of<List>(list).insert(Of<List>(list).end(), copy.begin(), copy.end());                                    \
    }                                                                                                             \
    NewObject Nimbo_##List##_GetRange(Object list, Int index, Int count) noexcept {                               \
        return Try([&] {                                                                                          \
            const auto [begin, end] = RangeIn(Of<List>(list), index, count);                                      \
            return Give(List(begin, end));                                                                        \
        });                                                                                                       \
    }                                                                                                             \
    void Nimbo_##List##_InsertRange(Object list, Int index, Object values) noexcept {                             \
        Try([&] {                                                                                                 \
            const List copy = Of<List>(values);                                                                   \
            Of<List>(list).insert(PlaceIn(Of<List>(list), index, true), copy.begin(), copy.end());                \
        });                                                                                                       \
    }                                                                                                             \
    void Nimbo_##List##_RemoveRange(Object list, Int index, Int count) noexcept {                                 \
        Try([&] {                                                                                                 \
            const auto [begin, end] = RangeIn(Of<List>(list), index, count);                                      \
            Of<List>(list).erase(begin, end);                                                                     \
        });                                                                                                       \
    }                                                                                                             \
    NewObject Nimbo_##List##_Repeat(Element value, Int count) noexcept {                                          \
        return Try([&] { return Give(List(CheckSize(count, "count"), Keep<List::value_type>(value))); });         \
    }                                                                                                             \
    void Nimbo_##List##_Reverse_0(Object list) noexcept { std::ranges::reverse(Of<List>(list)); }                 \
    void Nimbo_##List##_Reverse_1(Object list, Int index, Int count) noexcept {                                   \
        Try([&] {                                                                                                 \
            const auto [begin, end] = RangeIn(Of<List>(list), index, count);                                      \
            std::reverse(begin, end);                                                                             \
        });                                                                                                       \
    }                                                                                                             \
    void Nimbo_##List##_SetRange(Object list, Int index, Object values) noexcept {                                \
        Try([&] {                                                                                                 \
            const List copy = Of<List>(values);                                                                   \
            std::ranges::copy(copy, RangeIn(Of<List>(list), index, static_cast<Int>(copy.size())).first);         \
        });                                                                                                       \
    }
LIST(StringList, Text, NewText, NewText)
LIST(ByteList, Byte, Byte, Byte)
LIST(ConsentItems, Object, Object, NewObject)
LIST(ConsentSections, Object, Object, NewObject)
LIST(GameLogItems, Object, Object, NewObject)

#define SEARCHES(List, Element)                                               \
    Int Nimbo_##List##_IndexOf(Object list, Element value) noexcept {         \
        return IndexIn(Of<List>(list), Keep<List::value_type>(value));        \
    }                                                                         \
    Int Nimbo_##List##_LastIndexOf(Object list, Element value) noexcept {     \
        return LastIndexIn(Of<List>(list), Keep<List::value_type>(value));    \
    }                                                                         \
    Bool Nimbo_##List##_Contains(Object list, Element value) noexcept {       \
        return Truth(Nimbo_##List##_IndexOf(list, value) >= 0);               \
    }                                                                         \
    Bool Nimbo_##List##_Remove(Object list, Element value) noexcept {         \
        const Int index = Nimbo_##List##_IndexOf(list, value);                \
        if (index >= 0) Of<List>(list).erase(Of<List>(list).begin() + index); \
        return Truth(index >= 0);                                             \
    }
SEARCHES(StringList, Text)
SEARCHES(ByteList, Byte)

}  // extern "C"
}  // namespace Nimbo::Abi

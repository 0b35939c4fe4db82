// How the lists of this room check a position, and how loops walk them. It is written for loops: only the failure is a
// call.
#pragma once
#include <cstddef>
#include <cstdint>
#include <iterator>
#include <type_traits>
#include <utility>

namespace Korrin::ObjectModel {

[[noreturn]] void RaiseOutOfRange(std::int32_t index, std::size_t count);

// Of an element. Raises OutOfRange.
inline std::size_t PlaceIn(std::size_t count, std::int32_t index) {
    const auto place = static_cast<std::size_t>(index);  // huge for an index below 0
    if (place >= count) [[unlikely]]
        RaiseOutOfRange(index, count);
    return place;
}
// Of a new element, which may also come last.
inline std::size_t PlaceToInsert(std::size_t count, std::int32_t index) {
    return static_cast<std::size_t>(index) == count ? count : PlaceIn(count, index);
}

// An iterator that goes by position, so that a loop survives changes of the list. The end moves with it.
template <class List>
class ListWalker {
public:
    using iterator_category = std::forward_iterator_tag;
    using reference = decltype(std::declval<List&>()[0]);
    using value_type = std::remove_cvref_t<reference>;
    using difference_type = std::ptrdiff_t;
    using pointer = std::remove_reference_t<reference>*;

    ListWalker() = default;
    ListWalker(List* list, std::int32_t index) : m_list(list), m_index(index) {}

    reference operator*() const { return (*m_list)[m_index]; }
    pointer operator->() const { return &**this; }
    ListWalker& operator++() {
        ++m_index;
        return *this;
    }
    ListWalker operator++(int) { return {m_list, m_index++}; }
    friend bool operator==(const ListWalker& a, const ListWalker& b) {
        return a.m_index == b.m_index || (a.AtEnd() && b.AtEnd());
    }

private:
    bool AtEnd() const { return !m_list || m_index >= m_list->Count(); }

    List* m_list = nullptr;
    std::int32_t m_index = 0;
};

}  // namespace Korrin::ObjectModel

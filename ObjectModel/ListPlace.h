// How the lists of this room check a position. It is written for loops: only the failure is a call.
#pragma once
#include <cstddef>
#include <cstdint>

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

}  // namespace Korrin::ObjectModel
